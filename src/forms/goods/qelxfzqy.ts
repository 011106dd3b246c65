import { newcommonOpeners } from '../../core/navigation/pickerOpeners'
import {
  textarea,
  date,
  headerChecks,
  number,
  rowPicker,
  product,
  requestForm,
  terminal,
  text,
} from '../engine'
import { targetLines } from './parts/productLines'

/** An administrative area in which the activity takes place. */
const district = <Name extends string>(label: string, control: string, name: Name) =>
  rowPicker(
    label,
    { [name]: 'area_all_name', [`${name}_id`]: 'area_no' } as Record<Name | `${Name}_id`, string>,
    { opener: newcommonOpeners.openareasel, args: ({ employeeStationID }) => [control, employeeStationID] },
    { control, emptyValues: { [`${name}_id`]: '' } },
  )

/** 消费者促销活动: a consumer promotion at a chain is applied for. */
export default requestForm({
  title: '消费者促销活动',
  table: 'oa_xs_xfzcx',
  fields: {
    ...terminal(
      '连锁名称',
      { lsmc: 'unit_name', lsmc_id: 'unit_id' },
      { control: 'zdmc', required: '请填写终端名称!' },
    ),
    mdjs: number('门店家数'),
    ...product('产品', { cp: 'cp_jc', cp_id: 'cp_id' }, { control: 'cppicker2', noKey: '' }),
    hddx: text('活动对象'),
    szhddx: text('活动说明'),
    xchdsj: date('活动开始', { control: 'startdatepicker' }),
    xchdjssj: date('活动结束', { control: 'enddatepicker' }),
    ...district('活动区域一', 'qy1', 'area1'),
    ...district('活动区域二', 'qy2', 'area2'),
    ...district('活动区域三', 'qy3', 'area3'),
    bz: textarea('备注'),
  },
  columns: [
    'lsmc_id',
    'lsmc',
    'mdjs',
    'cp_id',
    'cp',
    'hddx',
    'szhddx',
    'xchdsj',
    'xchdjssj',
    'bz',
    'area1',
    'area1_id',
    'area2',
    'area2_id',
    'area3',
    'area3_id',
  ],
  checks: headerChecks,
  lists: { xsjgwglist: targetLines('oa_xs_xfzcx') },
  lock: { files: 'never' },
  pages: { Apply: {}, Examine: {} },
})
