import { newcommonOpeners } from '../../core/pickeropeners'
import { keptKey, picked } from '../../fields'
import { criteria } from '../engine/criteria'
import { answering, department } from '../parts/criteria'

const { fields, begins } = department(false)

/** A department's daily action plans, of one period or of all. */
export default criteria(
  {
    qelselect: {
      fields: {
        period_name: picked(
          '计划周期',
          {
            opener: newcommonOpeners.openCurPeriodInfo,
            asks: () => ['period_xzbtn'],
            takes: ([{ period_id, period_name }]) => ({ plan_period_id: period_id, period_name }),
          },
          { control: 'period_xz', empties: { plan_period_id: '' } },
        ),
        plan_period_id: keptKey(),
        ...fields,
      },
      begins,
      callback: 'mSearchdepbfCallBack',
      answer: answering(['id_plan_period_id:plan_period_id', 'in_dep_name', 'in_employee_name']),
    },
  },
  ['views'],
)
