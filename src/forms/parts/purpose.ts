import { newcommonOpeners } from '../../core/pickeropeners'
import { keptKey, picked, text } from '../engine'

/** What a line of money is spent on: the customer, who is served there with what, and the product. */
export const purpose = {
  khdw: text('客户单位'),
  khdwlx: picked(
    '单位类型',
    {
      opener: newcommonOpeners.openmCtr020,
      asks: () => [false, '', ''],
      takes: ([{ khdwlx }]) => ({ khdwlx }),
    },
    { control: 'khdwlxselect' },
  ),
  fwdx: text('服务对象'),
  fwnr: text('服务内容'),
  cpid: keptKey(),
  cpmc: picked(
    '产品线',
    { opener: newcommonOpeners.openmCtr019, asks: () => [false, '', ''], takes: ([{ cpmc }]) => ({ cpmc }) },
    { control: 'cpmcselect' },
  ),
}
