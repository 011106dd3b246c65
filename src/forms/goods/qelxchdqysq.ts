/*
 * Declares the form for a promotion agreed with a chain, with target quantities for each product
 * in its list. The form guards the order of its two dates itself in `onChange`, which corrects the
 * record, marks the field and then tells the user. In approval the lines lock once the request is
 * submitted, while attachments stay open.
 */
import { day } from '../../core/utils/dates'
import { reversedPeriod } from '../../fields/formState'
import { alert } from '../../platform/dialogs'
import {
  textarea,
  choice,
  date,
  headerChecks,
  isEmpty,
  number,
  product,
  requestForm,
  terminal,
  text,
  type FormState,
} from '../engine'
import { targetLines } from './parts/productLines'

/**
 * `format` below turns the stored value back into one of these words; it converts to a number
 * first, so the text `1` counts as 是 too.
 */
const yesOrNo = [
  { text: '是', value: 1 },
  { text: '否', value: 0 },
]

/** 消促活动签约: a consumer promotion is agreed with a chain. */
export default requestForm({
  title: '消促活动签约',
  table: 'oa_xchd_qy',
  fields: {
    ...terminal(
      '合作连锁',
      { hzls_unit_name: 'unit_name', hzls_unit_id: 'unit_id' },
      { control: 'zdmc', required: '请填写终端名称!' },
    ),
    zymdjs: number('直营门店家数'),
    ...product('促销产品', { cx_cp_name: 'cp_jc', cx_cp_id: 'cp_id' }, { control: 'cppicker2', noKey: '' }),
    is_stj: {
      ...choice('是否首推', { items: yesOrNo, control: 'stpicker', preselected: () => 0 }),
      // In a saved request an unset value means no.
      format: (value: unknown, { record }: FormState) =>
        Number(value) === 1 ? '是' : isEmpty(value) && !record.buzPKID ? '' : '否',
    },
    last_year_gj: text('去年购进', { keyboard: 'decimal' }),
    month11: text('11月购进', { keyboard: 'decimal' }),
    active_time: date('活动开始', { control: 'startdatepicker' }),
    end_time: date('活动结束', { control: 'enddatepicker' }),
    other_yd: textarea('其他约定'),
  },
  columns: [
    'hzls_unit_id',
    'hzls_unit_name',
    'zymdjs',
    'cx_cp_id',
    'cx_cp_name',
    'is_stj',
    'last_year_gj',
    'month11',
    'active_time',
    'end_time',
    'other_yd',
  ],
  checks: headerChecks,
  // Unlike `periods`, this always clears the end date, so that an activity can be postponed.
  onChange({ record, formState }, field) {
    // Either date can reverse the period, so both are watched.
    if (field !== 'end_time' && field !== 'active_time') return
    // Without an end date there is nothing to compare, and an activity of a single day is allowed.
    // With an end on 8 January, moving the start to the 9th goes on to the lines below.
    if (!record.end_time || day(record.end_time) >= day(record.active_time)) return
    record.end_time = ''
    // `end_time` isn't required, so once emptied it would show no error of its own. This mark
    // doesn't hold up a save, and a successful save removes it.
    formState.validation.errors.end_time = reversedPeriod
    // Nothing waits for the dialog: the record is already corrected when it opens.
    void alert(reversedPeriod)
  },
  lists: { xsjgwglist: targetLines('oa_xchd_qy') },
  lock: { files: 'never' },
  pages: { Apply: {}, Examine: { lock: { rows: 'submitted', files: 'never' } } },
})
