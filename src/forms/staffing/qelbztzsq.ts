import type { Row } from '../../core/api/answers'
import { newcommonOpeners } from '../../core/navigation/pickerOpeners'
import type { PickerFieldOptions } from '../../fields/picker'
import {
  textarea,
  choice,
  date,
  headerChecks,
  group,
  isEmpty,
  hiddenKey,
  rowPicker,
  requestForm,
  display,
} from '../engine'
import type { Field } from '../engine'
import { correctOnStartPage } from '../parts/returned'

const increase = { text: '增加编制', value: '1' }
const adjustment = { text: '调整编制', value: '2' }

/** Whether headcount (编制, bz) is added: the default for a new request. A saved one without a type is an adjustment. */
const isbzadd = ({ lx_id, buzPKID }: Row) => Number(lx_id) === 1 || (!buzPKID && isEmpty(lx_id))
const isAdjustment = (record: Row) => !isbzadd(record)

/** A post with its department, in four columns that differ from another post's by a prefix or a suffix. */
function post<Prefix extends string, Suffix extends string>(
  label: string,
  [prefix, suffix]: [Prefix, Suffix],
  options: PickerFieldOptions,
) {
  const column = (name: string) => `${prefix}_${name}${suffix}`
  const fields = rowPicker(
    label,
    {
      [column('stationname')]: 'dep_station_memo',
      [column('stationid')]: 'dep_station_id',
      [column('depname')]: 'dep_name',
      [column('depid')]: 'dep_id',
    },
    { opener: newcommonOpeners.openmCtr003, args: () => ['bkhr_gwbtn'] },
    options,
  )
  return { ...fields, [column('depname')]: display('所属部门', { visible: options.visible }) } as Record<
    `${Prefix}_${'station' | 'dep'}${'name' | 'id'}${Suffix}`,
    Field<string | number, never>
  >
}

/** 编制调整: more headcount for a post, or headcount that moves between posts. */
export default requestForm({
  title: '编制调整',
  table: 'oa_hr_authorizedchange',
  sets: ['views'],
  fields: {
    lx: choice('申请类型', {
      items: [increase, adjustment],
      storesText: true,
      // The choice sets the type alone. The fields of the other one are sent unchanged.
      toValues: ({ value }) => ({ lx_id: value }),
    }),
    lx_id: hiddenKey(),
    ...group(increase.text, {
      ...post('增编岗位', ['add', ''], { control: 'ryxm', visible: isbzadd }),
      add_active_time: date('生效日期', { visible: isbzadd }),
      add_reason: textarea('增编原因', { visible: isbzadd }),
    }),
    ...group(adjustment.text, {
      ...post('转出岗位', ['change', ''], { visible: isAdjustment }),
      ...post('转入岗位', ['changed', ''], { control: 'ryxm', visible: isAdjustment }),
      ...post('后续岗位', ['changed', '_next'], { visible: isAdjustment }),
    }),
  },
  columns: [
    'lx',
    'lx_id',
    'change_depname',
    'change_depid',
    'change_stationname',
    'change_stationid',
    'changed_stationname',
    'changed_stationid',
    'changed_depname',
    'changed_depid',
    'changed_stationname_next',
    'changed_stationid_next',
    'changed_depname_next',
    'changed_depid_next',
    'add_depname',
    'add_depid',
    'add_stationname',
    'add_stationid',
    'add_active_time',
    'add_reason',
  ],
  // Saved without its type, an increase would be read as an adjustment, with all its fields hidden.
  onChange({ record }) {
    if (isbzadd(record) && isEmpty(record.lx_id))
      Object.assign(record, { lx: increase.text, lx_id: increase.value })
  },
  countersign: 'next',
  pages: {
    Apply: {
      checks: [
        ...headerChecks,
        ['add_stationname', '请选择增编岗位!'],
        ['changed_stationname', '请选择转入岗位!'],
      ],
    },
    Examine: {
      checks: headerChecks,
      // The type follows the posts, which only the applicant picks.
      readonly: [
        'lx',
        'add_stationname',
        'change_stationname',
        'changed_stationname',
        'changed_stationname_next',
      ],
      onLoad: correctOnStartPage,
    },
  },
})
