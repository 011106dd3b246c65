import { newcommonOpeners } from '../../core/navigation/pickerOpeners'
import { hiddenKey, rowPicker, text } from '../engine'

/** What an expense line is for: the customer and its type, who receives which service, and the product line. */
export const purpose = {
  khdw: text('客户单位'),
  ...rowPicker(
    '单位类型',
    { khdwlx: 'khdwlx' },
    { opener: newcommonOpeners.openmCtr020, args: () => [false, '', ''] },
    { control: 'khdwlxselect' },
  ),
  fwdx: text('服务对象'),
  fwnr: text('服务内容'),
  cpid: hiddenKey(),
  ...rowPicker(
    '产品线',
    { cpmc: 'cpmc' },
    { opener: newcommonOpeners.openmCtr019, args: () => [false, '', ''] },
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
