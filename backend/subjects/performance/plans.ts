/*
 * Saves the sheets of a period, tells whether a post already has one, and lists the items of filed
 * plans. Both kinds of sheet go through saveSheet, which derives key and parameter names from the
 * table's name. Chaining happens after the write, when the stored sheet can be compared with the
 * others in its table.
 */
import { serverFunction, type Parameters } from '../../server/functions/function'
import { tableProcedure } from '../../server/functions/tables'
import type { Firm } from '../../server/service'
import { select } from '../../server/tables'

/** Saves a period's sheet. A new one is chained to the latest earlier sheet of its post and type. */
function saveSheet(table: string, own: Parameters = {}) {
  // For 'oa_plan_zj' these are 'oa_plan_zj_id' and 'pre_oa_plan_zj_id'.
  const [key, previous] = [`${table}_id`, `pre_${table}_id`]
  const parameters: Parameters = {
    [`in_${key}`]: 'int',
    in_plan_period_id: 'int',
    in_period_name: 'varchar',
    in_plan_lx: 'varchar',
    in_dep_id: 'int',
    in_dep_name: 'varchar',
    in_dep_code: 'varchar',
    ...own,
    in_employee_no: 'varchar',
    in_employee_name: 'varchar',
    in_dep_station_id: 'int',
    in_dep_station_name: 'varchar',
    in_employee_id: 'int',
  }
  return tableProcedure(table, parameters, {
    afterWrite(sheet, { tables }) {
      // The sheet just written is among these rows too, but the strict comparison of periods keeps
      // it from becoming its own predecessor. Of several matches, the one furthest down the table
      // is taken.
      const earlier = tables
        .rows(table)
        .filter(
          ({ dep_station_id, plan_lx }) =>
            dep_station_id === sheet.dep_station_id && plan_lx === sheet.plan_lx,
        )
        .findLast(({ plan_period_id }) => Number(plan_period_id) < Number(sheet.plan_period_id))
      // The link is set only while it is null or undefined, so saving again keeps the first
      // choice, even a 0 that stands for no earlier sheet.
      return { [`out_${previous}`]: (sheet[previous] ??= earlier?.[key] ?? 0) }
    },
  })
}

/**
 * Check sheets take one parameter more than plans, in_leader_flag.
 */
export const saveCheckSheet = saveSheet('oa_plan_zj', { in_leader_flag: 'int' })
export const savePlan = saveSheet('oa_plan_2021')

/** Returns whether the post has another sheet for the period. */
export const hasOtherSheet = (table: string, keyParameter: string) =>
  serverFunction(
    { [keyParameter]: 'int', in_dep_station_id: 'int', in_period_id: 'int' },
    (asked, { tables }) => {
      // Leaves out the sheet being edited by its key, so saving it again does not count as a
      // duplicate. The parameter's name is declared and read exactly as passed in, including the
      // space at its end.
      const exists = tables
        .rows(table)
        .some(
          (sheet) =>
            sheet[`${table}_id`] !== asked[keyParameter] &&
            sheet.dep_station_id === asked.in_dep_station_id &&
            sheet.plan_period_id === asked.in_period_id,
        )
      // Sends 1 or 0 in place of a boolean.
      return [{ out_is: Number(exists) }]
    },
  )

/** The items of the daily plans that have a flow, as the report lists them. */
export const filedPlanItems = ({ tables }: Firm) =>
  tables.rows('oa_plan_2021_dtl').flatMap((item) => {
    const plan = tables.find('oa_plan_2021', 'oa_plan_2021_id', Number(item.oa_plan_2021_id))
    // Drops items whose plan is missing or has an empty or zero approval status.
    if (!plan?.approvestatus) return []
    // The item is spread after its plan, so its value wins where both have a column of the same
    // name.
    return select(
      [{ ...plan, ...item, employee_deptname: plan.dep_name ?? null, status: 1 }],
      'employee_name employee_deptname plan_period_id period_name plan_lx item_name plan_rq status',
    )
  })
