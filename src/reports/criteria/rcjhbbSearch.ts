/*
 * Puts a work period and the department fields on one criteria page, registered for the `views`
 * set alone. The chosen period reaches the report under another name.
 */
import { workPeriod } from '../../fields/shared'
import { criteria } from '../engine/criteria'
import { resultOf, department } from '../parts/criteria'

/**
 * The fields and their loader come from one call, so the definition takes both.
 */
const { fields, loadInitial } = department(false)

/** A department's daily action plans, of one period or of all. */
export default criteria(
  {
    qelselect: {
      fields: {
        ...workPeriod(
          '计划周期',
          { period_name: 'period_name', plan_period_id: 'period_id' },
          { emptyValues: { plan_period_id: '' } },
        ),
        ...fields,
      },
      loadInitial,
      callback: 'mSearchdepbfCallBack',
      toResult: resultOf(['id_plan_period_id:plan_period_id', 'in_dep_name', 'in_employee_name']),
    },
  },
  ['views'],
)
