import { pickerPage, joinTexts } from '../engine/definition'
import { fromFunction } from '../engine/sources'
import { period } from '../parts/periods'

const goals = fromFunction('funclistquery_url2', 'getmykhbyemployeeno', {
  in_employee_no: ['varchar', 'in_makeman_id'],
})

/** An employee's goals, by their periods, to be assessed (目标评估). */
export default pickerPage({
  ...period,
  rows: { qelselect: goals, select: goals },
  note: ({ plan_lx, mb_class, kh_man }) =>
    joinTexts(plan_lx, mb_class, kh_man && `考核人：${String(kh_man)}`),
})
