import { today } from '../core/utils/dates'
import { proposeTitle } from '../forms/parts/title'
import { toast } from '../platform/dialogs'
import {
  blocked,
  textarea,
  getFlowtitle,
  requireFiles,
  isEmpty,
  isTempSaved,
  qel_select2,
  read_only_after_save,
  select,
  sheet,
} from './engine'

/** The quarters and half years for which a letter can be written today. */
const periods = qel_select2(
  'pub_period',
  () => [
    { FieldName: 'period_lx', OP: 'in', Value: '季度,半年度' },
    { FieldName: 'write_start_date', OP: '<=', Value: today() },
    { FieldName: 'write_end_date', OP: '>=', Value: today() },
  ],
  'period_name',
  'period_id',
)

const noPeriod = '请选择KPI周期'

const requireLetter = requireFiles('请上传至少一个附件')

/** An employee's letter of responsibility for the KPIs of a period. The letter itself is attached. */
export default sheet({
  title: 'KPI考核责任书',
  table: 'oa_plan_ejdkh',
  archive: 103,
  fields: {
    ...select('period_id', 'KPI周期', periods, {
      ...read_only_after_save,
      required: noPeriod,
      // A choice also names the sheet after its applicant.
      dependsOn: ({ record }) => record.employeeName,
    }),
    memo: textarea('备注', { maxLength: 300 }),
  },
  // A message beside the field is not enough for this one.
  checks: [({ period_id }) => isEmpty(period_id) && noPeriod],
  onChange({ record }, name) {
    if (name === 'period_id')
      proposeTitle(record, getFlowtitle(record.employeeName, `${record.period_id_mc}KPI考核责任书`))
  },
  before: {
    async next(form) {
      const isAtStart = isTempSaved(form.record) || form.record.current_actname === '发起流程'
      const error = isAtStart && (await requireLetter(form))
      if (error) toast(error, 'long')
      return !!error && blocked
    },
  },
})
