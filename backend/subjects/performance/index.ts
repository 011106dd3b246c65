/*
 * Declares the kinds of request for performance checks, action plans and meeting rooms, together
 * with the procedures that save their sheets. The check sheets follow one approval chain and the
 * remaining kinds another. For the demo it also writes earlier sheets with their items, so that a
 * new sheet has something to follow on.
 */
import { personNamed } from '../../server/people'
import type { Firm } from '../../server/service'
import type { Subject } from '../../server/subject'
import type { Row } from '../../server/tables'
import { confirmedChain, usualChain } from '../../server/workflow/approvalChains'
import { flowsOf } from '../../server/workflow/versions'
import { hasOtherSheet, saveCheckSheet, savePlan } from './plans'

const pages: [string, string] = ['jhzjApply', 'jhzjExamine']
/**
 * Shared by both kinds of check, which differ only in id, name and folder and store their sheets
 * in the same table.
 */
const checkSheet = { table: 'oa_plan_zj', pages, save: saveCheckSheet }

/**
 * Sample items for each earlier check sheet; their item_qz values add up to 100.
 */
const items = [
  { kh_item_name: '销售回款', item_qz: '60', pre_item_goal: '120万', item_goal: '30万' },
  { kh_item_name: '终端开发', item_qz: '40', pre_item_goal: '8家', item_goal: '2家' },
]
/**
 * Empty review columns, written with every sample item so that the table has them before anyone
 * fills them in.
 */
const unreviewed = {
  fact_jg: '',
  sum_jg: '',
  sum_jd: '',
  fact_jd: '',
  item_df: '',
  cy_analyse: '',
  change_item: '',
}

/** The first demo account has sheets of last period to review. */
function addPreviousSheets({ tables, people }: Firm) {
  // Looks the employee up by name, so the staff list must keep that name and be filled before the
  // demo runs.
  const { station_id: dep_station_id } = personNamed(people, '陈晓雯')
  // Relies on a table's key being its name followed by _id, and returns the new key for use in
  // detail rows.
  const add = (table: string, row: Row) => Number(tables.insert(table, `${table}_id`, row)[`${table}_id`])
  for (const unit of ['周', '月', '季']) {
    // The plan_lx, such as '周绩效检查表', must equal the text that the period look-ups supply, because
    // saveSheet compares it when it searches for the earlier sheet. Period 1 counts as earlier for
    // any sheet with a higher period.
    const sheet = {
      dep_station_id,
      plan_period_id: 1,
      period_name: `上${unit}`,
      plan_lx: `${unit}绩效检查表`,
    }
    // The sheet goes first, as its items and activity need its key.
    const oa_plan_zj_id = add('oa_plan_zj', sheet)
    for (const item of items)
      add('oa_plan_zj_dtl', { oa_plan_zj_id, pub_kh_item_id: 0, ...item, ...unreviewed })
    add('oa_plan_zj_active', {
      oa_plan_zj_id,
      active_memo: '店员培训',
      plan_content: '三家连锁各一场',
      plan_time: '2天',
      plan_ys: '1500',
    })
    // The inner call runs before the outer one, so the plan exists by the time its item is
    // inserted.
    add('oa_plan_2021_dtl', {
      oa_plan_2021_id: add('oa_plan_2021', sheet),
      item_name: '陈列检查',
      item_zrr: '陈晓雯',
      plan_goal: '重点连锁全部达标',
      cur_goal: '检查十家门店',
    })
  }
}

/** Performance checks, action plans and the requests that list terminals as they do. */
export default {
  flows: [
    ...flowsOf('绩效管理', confirmedChain, [
      { id: 2301, name: '绩效检查', folder: 'qeljhzj', ...checkSheet },
      { id: 2302, name: '绩效检查（含活动）', folder: 'qeljhzj1', ...checkSheet },
    ]),
    ...flowsOf('绩效管理', usualChain, [
      {
        id: 2303,
        name: '日常行动计划',
        table: 'oa_plan_2021',
        folder: 'qelrcxdjh',
        onlyIn: 'views',
        save: savePlan,
      },
      { id: 2304, name: '三季度KPI考核', table: 'oa_plan_ejdkh', folder: 'qelejdkh', onlyIn: 'views' },
      { id: 2305, name: '行动计划及跟踪', table: 'oa_hr_xdjhgz', folder: 'qelxdjhgz', onlyIn: 'views' },
    ]),
    ...flowsOf('行政相关', usualChain, [
      { id: 2306, name: '会议室申请', table: 'oa_hxzd_sq', folder: 'qelhyssq', onlyIn: 'views' },
    ]),
  ],
  functions: {
    pro_oa_plan_zj_edit: saveCheckSheet,
    pro_oa_plan_2021_edit: savePlan,
    getishaveplanzj: hasOtherSheet('oa_plan_zj', 'in_plan_zj_id '),
    getishaveplan2021: hasOtherSheet('oa_plan_2021', 'in_plan_sum_id '),
  },
  demo(firm) {
    // Runs before the row of nulls below, but neither depends on the other.
    addPreviousSheets(firm)
    // A table infers its columns from its rows, and three kinds of request query this one.
    const parents = { oa_hxzd_sq_id: null, oa_plan_ejdkh_id: null, oa_hr_xdjhgz_id: null }
    // With all three parent keys null, the row belongs to no request and serves only to make the
    // columns known.
    firm.tables.insert('oa_hxzd_dtl', 'oa_hxzd_dtl_id', parents)
  },
} satisfies Subject
