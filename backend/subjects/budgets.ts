import { serverFunction } from '../server/functions/function'
import { modelService } from '../server/legacy/call'
import type { Person } from '../server/people'
import { id, object, text } from '../server/schema'
import type { Subject } from '../server/subject'
import type { Row, Tables } from '../server/tables'

/**
 * The subjects of a department's budget, by the type of department: code, name, whether travel is paid from it,
 * the yuan for each employee, and how many percent have been spent and applied for.
 */
const subjects: Record<string, [string, string, boolean, number, number, number][]> = {
  XS: [
    ['660101', '差旅费', true, 3000, 40, 10],
    ['660102', '市内交通费', true, 600, 50, 0],
    ['660103', '招待费', false, 800, 90, 10],
    ['660104', '会议费', false, 1500, 0, 40],
    ['660105', '陈列费', false, 2000, 30, 20],
    ['660106', '推广物料费', false, 1000, 25, 0],
  ],
  ZN: [
    ['660201', '差旅费', true, 2000, 20, 10],
    ['660202', '市内交通费', true, 300, 10, 0],
    ['660203', '招待费', false, 400, 50, 0],
    ['660204', '办公费', false, 500, 60, 10],
    ['660205', '培训费', false, 1000, 0, 50],
  ],
}

/** This and the next month are open for applications; of the next one not every budget has been released. */
const periods = [
  { month: 0, isOpen: true, waits: '' },
  { month: 1, isOpen: true, waits: '市场部' },
  { month: -1, isOpen: false, waits: '' },
]

/** Gives each department a budget for each finance period. */
function addBudgets(tables: Tables, people: Person[]): void {
  const today = new Date()
  for (const { month, isOpen, waits } of periods) {
    const first = new Date(today.getFullYear(), today.getMonth() + month, 1)
    const { cw_period_id = null } = tables.insert('cw_period', 'cw_period_id', {
      period_name: `${first.getFullYear()}年${first.getMonth() + 1}月`,
      period_status: Number(isOpen),
    })
    for (const { dep_id = null, dep_name = '', dep_lx } of tables.rows('pub_dep')) {
      const lines = subjects[String(dep_lx)] ?? []
      const heads = people.filter((person) => person.dep_id === dep_id).length
      const { cw_budget_id = null } = tables.insert('getbudgetdepts', 'cw_budget_id', {
        cw_period_id,
        dep_id,
        budget_dep_code: String(dep_id),
        budget_dep_name: dep_name,
        budget_status: Number(dep_name !== waits),
        budgetAmount: lines.reduce((sum, [, , , yuan]) => sum + yuan * heads, 0),
      })
      for (const [km_code, km_name, isTravel, yuan, spent, applied] of lines) {
        const km_je = yuan * heads
        tables.insert('cw_budget_dtl', 'cw_budget_dtl_id', {
          cw_budget_id,
          km_code,
          km_name,
          travel_flag: Number(isTravel),
          km_je,
          fact_use_je: (km_je * spent) / 100,
          apply_no_use_je: (km_je * applied) / 100,
          can_apply_je: (km_je * (100 - spent - applied)) / 100,
        })
      }
    }
  }
}

/** The lines of a department's budget whose subject contains a text. */
const budgetLines = (tables: Tables, cw_budget_id: number, km_name: string): Row[] =>
  tables.select('cw_budget_dtl', [
    { FieldName: 'cw_budget_id', OP: '=', Value: cw_budget_id },
    { FieldName: 'km_name', OP: 'contains', Value: km_name },
  ])

/** The departments' budgets, and what can still be spent of them. */
export default {
  functions: {
    getcwbudgetdtlcanuseinfo: serverFunction(
      { in_cw_budget_id: 'int', in_km_name: 'varchar' },
      ({ in_cw_budget_id, in_km_name }, { tables }) => budgetLines(tables, in_cw_budget_id, in_km_name),
    ),
  },
  legacyServices: {
    'Common/GetCWBM': modelService(
      object({ budget_dep_name: text, cw_period_id: id }),
      ({ budget_dep_name, cw_period_id }, { tables }) =>
        tables.select('getbudgetdepts', [
          { FieldName: 'cw_period_id', OP: '=', Value: cw_period_id },
          { FieldName: 'budget_status', OP: '=', Value: 1 },
          { FieldName: 'budget_dep_name', OP: 'contains', Value: budget_dep_name },
        ]),
    ),
    /** The search text for budget subjects arrives as `budget_dep_name`. */
    'feeCommon/GetKMMX': modelService(
      object({ budget_dep_name: text, cw_budget_id: id }),
      ({ budget_dep_name, cw_budget_id }, { tables }) => budgetLines(tables, cw_budget_id, budget_dep_name),
    ),
  },
  masterData: ({ tables, people }) => addBudgets(tables, people),
} satisfies Subject
