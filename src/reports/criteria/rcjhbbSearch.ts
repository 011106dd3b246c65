import { workPeriod } from '../../fields/shared'
import { criteria } from '../engine/criteria'
import { answering, department } from '../parts/criteria'

const { fields, begins } = department(false)

/** A department's daily action plans, of one period or of all. */
export default criteria(
  {
    qelselect: {
      fields: {
        ...workPeriod(
          '计划周期',
          { period_name: 'period_name', plan_period_id: 'period_id' },
          { empties: { plan_period_id: '' } },
        ),
        ...fields,
      },
      begins,
      callback: 'mSearchdepbfCallBack',
      answer: answering(['id_plan_period_id:plan_period_id', 'in_dep_name', 'in_employee_name']),
    },
  },
  ['views'],
)
