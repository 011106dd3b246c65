import { newcommonOpeners } from '../../core/navigation/pickerOpeners'
import { hiddenKey, picker, text } from '../engine'

/** What an expense line is for: the customer and its type, who receives which service, and the product line. */
export const purpose = {
  khdw: text('客户单位'),
  khdwlx: picker(
    '单位类型',
    {
      opener: newcommonOpeners.openmCtr020,
      args: () => [false, '', ''],
      toValues: ([{ khdwlx }]) => ({ khdwlx }),
    },
    { control: 'khdwlxselect' },
  ),
  fwdx: text('服务对象'),
  fwnr: text('服务内容'),
  cpid: hiddenKey(),
  cpmc: picker(
    '产品线',
    {
      opener: newcommonOpeners.openmCtr019,
      args: () => [false, '', ''],
      toValues: ([{ cpmc }]) => ({ cpmc }),
    },
    { control: 'cpmcselect' },
  ),
}

/** The types of these fields as procedure parameters, in the server's order. */
export const purposeColumns = {
  khdw: 'varchar',
  khdwlx: 'varchar',
  fwdx: 'varchar',
  fwnr: 'varchar',
  cpid: 'int',
  cpmc: 'varchar',
} as const
