/*
 * Keeps goal sheets, the goals on them and the assessments made from them. Starting a sheet's flow
 * copies each indicator into a goal row; `saveGoal` then edits the wording, weight and target, and
 * `saveResult` records the completion rate and adds up the scores. The total goes into `sum_fs` of
 * the sheet and of its assessments, which are joined by `oa_hr_mbzl_id`. An assessment copies its
 * period and post from the sheet when it is saved, so the sheet has to exist first.
 */
import { Big } from 'big.js'
import { serverFunction } from '../../server/functions/function'
import { fractionalInt, withTypeAliases } from '../../server/functions/parameters'
import { columnsOf, tableProcedure } from '../../server/functions/tables'
import type { Subject } from '../../server/subject'
import { select, type Row, type Tables, type Value } from '../../server/tables'
import { confirmedChain } from '../../server/workflow/approvalChains'
import { flowsOf } from '../../server/workflow/versions'
import { addGoals } from './demo'

/**
 * Spread into the flow definition below as well, so the flow and the functions use the same table
 * and key.
 */
const sheets = { table: 'oa_hr_mbzl_2022', key: 'oa_hr_mbzl_id' }

/**
 * The comparison is strict: an id sent as a string would match no goal, which is why the functions
 * declare `in_id` as an `int`.
 */
const goalsOf = (tables: Tables, sheet: Value | undefined) =>
  tables.rows('oa_hr_mbzl_dtl').filter(({ oa_hr_mbzl_id }) => oa_hr_mbzl_id === sheet)

const goalWith = (tables: Tables, key: number) => tables.get('oa_hr_mbzl_dtl', 'oa_hr_mbzl_dtl_id', key)

/**
 * Adding with `Big` avoids binary rounding errors. A null, such as the `wcl` of a goal without a
 * result, counts as 0, but a missing column becomes NaN, which `Big` rejects with an exception.
 */
const total = (rows: Row[], column: string) =>
  rows.reduce((sum, row) => sum.plus(Number(row[column])), new Big(0))

/** A sheet begins with a goal for each indicator. */
const addGoalRows = ({ oa_hr_mbzl_id = null }: Row, tables: Tables) =>
  tables.rows('pub_kh_item_2022').map((item) =>
    tables.insert('oa_hr_mbzl_dtl', 'oa_hr_mbzl_dtl_id', {
      ...select([item], 'kh_item_name item_qz cw_flag')[0],
      oa_hr_mbzl_id,
      kh_item_index: Number(item.kh_item_2022_id),
      kh_item_code: String(item.item_code),
      item_dw: String(item.kh_dw),
      item_order: String(item.item_order),
      pg_bz: String(item.kh_standard),
      item_goal: '',
      pre_fact_jg1: '',
      pre_fact_jg2: '',
      pre_fact_jg3: '',
      cur_fact_jg: '',
      wcl: null,
      avg_wcl: 0,
      item_df: 0,
      df_flag: 0,
      merge_flag: 0,
      tj_cp_id: 0,
      tj_lx: '',
      tj_cp_name: '',
    }),
  )

const saveSheet = tableProcedure(
  sheets.table,
  {
    in_oa_hr_mbzl_id: 'int',
    in_plan_period_id: 'int',
    in_period_name: 'varchar',
    in_plan_lx: 'varchar',
    in_dep_id: 'int',
    in_kh_man: 'varchar',
    in_dep_station_id: 'int',
    in_mb_class: 'varchar',
  },
  {
    key: sheets.key,
    // The page sends only the id of the post, so its name is looked up here after each save. A
    // post that nobody holds gets an empty name.
    afterWrite(sheet, { people }) {
      const holder = people.find(({ station_id }) => station_id === sheet.dep_station_id)
      sheet.dep_station_name = holder?.station_name ?? ''
    },
  },
)

const saveAssessment = tableProcedure(
  'oa_hr_mbzl_kh',
  { in_oa_hr_mbzl_kh_id: 'int', in_oa_hr_mbzl_id: 'int', in_kh_man: 'varchar' },
  {
    // The parameters carry only the sheet's id and the assessor. The period, post and score are
    // copied from the sheet, and `plan_period_id` is also what the check for a second assessment
    // compares.
    afterWrite(assessment, { tables }) {
      const sheet = tables.get(sheets.table, sheets.key, assessment.oa_hr_mbzl_id)
      const columns = 'plan_period_id period_name plan_lx dep_station_id dep_station_name sum_fs kh_status'
      Object.assign(assessment, select([sheet], columns)[0])
    },
  },
)

/** A merged group scores its weight times its average rate. */
function addUpScores(tables: Tables, { oa_hr_mbzl_id, merge_flag }: Row) {
  // With a `merge_flag` of 0 or none the group is empty, so the goals keep their scores and only
  // the totals below are renewed.
  const goals = goalsOf(tables, oa_hr_mbzl_id)
  const group = goals.filter((goal) => merge_flag && goal.merge_flag === merge_flag)
  // Goals of weight 0 neither receive a score nor take part in the average. If no goal is left,
  // the loop does not run, so nothing is divided by zero.
  const rated = group.filter(({ item_qz }) => item_qz)
  for (const goal of rated) {
    // For example, rates of 80 and 95 average 87.5; a weight of 30 then scores 26.25 and a weight
    // of 10 scores 8.75.
    const average = total(rated, 'wcl').div(rated.length).round(2)
    goal.avg_wcl = average.toNumber()
    goal.item_df = average.times(Number(goal.item_qz)).div(100).round(2).toNumber()
  }
  // Runs after the group has been scored, since the total covers all goals of the sheet, merged or
  // not. Both tables carry `oa_hr_mbzl_id`, so one pass updates the sheet and its assessments.
  for (const record of [...tables.rows(sheets.table), ...tables.rows('oa_hr_mbzl_kh')])
    if (record.oa_hr_mbzl_id === oa_hr_mbzl_id) record.sum_fs = total(goals, 'item_df').toNumber()
}

/**
 * Shared by the two functions that save a goal, so that both accept the three earlier results
 * under the same names.
 */
const earlierResults = {
  in_pre_fact_jg3: 'varchar',
  in_pre_fact_jg2: 'varchar',
  in_pre_fact_jg1: 'varchar',
} as const

const saveResult = serverFunction(
  {
    in_oa_hr_mbzl_dtl_id: 'int',
    ...earlierResults,
    in_cur_fact_jg: 'varchar',
    in_wcl: fractionalInt,
    in_item_df: fractionalInt,
    in_sys_makeman: 'varchar',
  },
  (values, call) => {
    const goal = goalWith(call.tables, values.in_oa_hr_mbzl_dtl_id)
    // Rates are stored as percentages. Where the caller's set sends fractions, 0.57 becomes 57;
    // elsewhere 57 is kept as it is.
    const wcl = new Big(values.in_wcl).times(call.set.savesRatesAsFractions ? 100 : 1).toNumber()
    // The last object must come last, because `columnsOf(values)` still holds the rate as it was
    // sent. A rate below 60 sets `df_flag` to 1, and exactly 60 gives 0. An unmerged goal keeps
    // the score that was sent, while a weighted goal in a merged group has it replaced by
    // `addUpScores`.
    addUpScores(call.tables, Object.assign(goal, columnsOf(values), { wcl, df_flag: Number(wcl < 60) }))
    return {}
  },
)

const saveGoal = serverFunction(
  {
    in_oa_hr_mbzl_dtl_id: 'int',
    in_oa_hr_mbzl_id: 'int',
    in_kh_item_name: 'varchar',
    in_item_qz: fractionalInt,
    ...earlierResults,
    in_item_goal: 'varchar',
    in_pg_bz: 'varchar',
    in_cur_fact_jg: 'varchar',
    in_item_df: 'int',
    in_item_dw: 'varchar',
    in_sys_makeman: 'varchar',
    in_tj_cp_id: 'int',
    in_tj_lx: 'varchar',
    in_tj_cp_name: 'varchar',
    in_cw_flag: 'varchar',
    in_kh_item_index: 'int',
    in_item_code: 'varchar',
    in_item_order: 'varchar',
  },
  ({ in_item_code: kh_item_code, ...values }, { tables }) => {
    // The code is taken out and added separately because its parameter is called `in_item_code`
    // but its column `kh_item_code`. Scores are added up in `saveResult`, not here.
    Object.assign(goalWith(tables, values.in_oa_hr_mbzl_dtl_id), columnsOf(values), { kh_item_code })
    return {}
  },
)

/**
 * Both checks for an existing record take these, and `hasOther` reads them by these names. It
 * leaves out the record whose own id is sent, so that editing a record does not report itself as a
 * duplicate.
 */
const postAndPeriod = { in_dep_station_id: 'int', in_period_id: 'int' } as const

/** Returns whether the post in a column has another of these records for the period. */
const hasOther = (rows: Row[], key: string, own: number, asked: Row, post: string) => ({
  out_is: Number(
    rows.some(
      (row) =>
        row[key] !== own &&
        row[post] === asked.in_dep_station_id &&
        row.plan_period_id === asked.in_period_id,
    ),
  ),
})

/**
 * Matched by position to the indicators in the order in which the demo inserts them.
 */
const targets = ['120万', '95%', '8家', '90%', '16课时']

/** Goal sheets and their assessments. */
export default {
  flows: flowsOf('绩效管理', confirmedChain, [
    {
      id: 2401,
      name: '目标制定',
      folder: 'qelmbzd',
      onlyIn: 'views',
      ...sheets,
      save: saveSheet,
      onStart: addGoalRows,
    },
    { id: 2402, name: '目标评估', folder: 'qelmbpg', table: 'oa_hr_mbzl_kh', save: saveAssessment },
  ]),
  functions: {
    pro_oa_hr_mbzl_update: saveSheet,
    pro_oa_hr_mbzl_kh_edit: saveAssessment,
    pro_oa_hr_mbzl_dtl_edit_2022: saveGoal,
    pro_oa_hr_mbzl_dtl_kh_update: saveResult,
    pro_oa_hr_mbzl_dtl_del_2022: serverFunction(
      {
        'oa_hr_mbzl_dtl_id ': 'int',
        in_oa_hr_mbzl_id: 'int',
        in_sys_makeman: withTypeAliases('varchar', 'int'),
      },
      (values, { tables }) => {
        // The parameter's name ends in a space, so the value must be read under exactly the name
        // declared above.
        tables.remove('oa_hr_mbzl_dtl', 'oa_hr_mbzl_dtl_id', values['oa_hr_mbzl_dtl_id '])
        return {}
      },
    ),
    getoambzldtl: serverFunction({ in_id: 'int' }, ({ in_id }, { tables }) => goalsOf(tables, in_id)),
    GetOAHrMbzlKHDtlInfo: serverFunction({ in_id: 'int' }, ({ in_id }, { tables }) =>
      goalsOf(tables, in_id).map((goal) => ({ ...goal, wcl: String(goal.wcl ?? '') })),
    ),
    getishavehrmbzl_2022: serverFunction({ in_hr_mbzl_id: 'int', ...postAndPeriod }, (asked, { tables }) =>
      hasOther(tables.rows(sheets.table), sheets.key, asked.in_hr_mbzl_id, asked, 'dep_station_id'),
    ),
    getishavehrmbzlkh1: serverFunction(
      { in_hr_mbzl_kh_id: 'int', ...postAndPeriod, in_employee_no: 'varchar' },
      (asked, { tables }) =>
        hasOther(
          tables.rows('oa_hr_mbzl_kh'),
          'oa_hr_mbzl_kh_id',
          asked.in_hr_mbzl_kh_id,
          asked,
          'employee_stationid',
        ),
    ),
  },
  /** Everybody's sheet of this quarter has its goals, of which the two about customers count as one. */
  demo({ tables, people }) {
    // Must come first: the loop needs the sheets, and `addGoalRows` makes a goal only for
    // indicators that are already stored.
    addGoals(tables, people)
    for (const sheet of tables.rows(sheets.table)) {
      const goals = addGoalRows(sheet, tables)
      goals.forEach((goal, at) => (goal.item_goal = targets[at] ?? ''))
      // The two goals of the kind 业务 weigh 15 each. The first now gets 30 and the second 0, so the
      // sheet still adds up to 100, and `addUpScores` rates the group by the first alone.
      goals
        .filter(({ cw_flag }) => cw_flag === '业务')
        .forEach((goal, at) => Object.assign(goal, { merge_flag: 1, item_qz: at ? 0 : 30 }))
    }
  },
} satisfies Subject
