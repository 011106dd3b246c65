/*
 * Defines the goal and activity lists of a check sheet, one pair for the previous sheet and one
 * for this one. Both pairs use the same two tables and differ in the parent key: `current` goes by
 * the sheet's own key, `previous` by the one in `pre_oa_plan_zj_id`. Goal captions and some
 * columns depend on the owner's `shownColumns`, so they follow the plan type.
 */
import type { Row } from '../../../core/api/answers'
import { textarea, hidden, hiddenKey, recordRows, rowList, display, text, type FormState } from '../../engine'
import type { Columns } from './columns'
import { previousKey } from './period'

const ofSheet = { parent: 'oa_plan_zj_id', parentType: 'integer' } as const
const current = recordRows(ofSheet)
const previous = recordRows({ ...ofSheet, parentKey: previousKey('pre_oa_plan_zj_id') })

/**
 * Ignores the row and reads the sheet that owns it, so all rows of a list agree. `shownColumns`
 * must be set by then, as `read` takes it apart unchecked.
 */
const byColumns =
  <T>(read: (columns: Columns) => T) =>
  (_: Row, { owner }: FormState) =>
    read(owner.shownColumns as Columns)

/**
 * A quarterly sheet has no `enclosing` title, so its progress columns disappear.
 */
const tracked = { visible: byColumns(({ enclosing }) => !!enclosing) }
const enclosingGoal = { ...tracked, caption: byColumns(({ enclosing }) => enclosing ?? false) }
/**
 * A unit of 月 gives 本月目标, in place of the fixed 本周目标 label below.
 */
const goal = { caption: byColumns(({ unit }) => `本${unit}目标`) }

/** The items planned on the previous sheet. This sheet writes their results into the same rows. */
export const prezjmxList = rowList({
  title: '上期回顾',
  table: 'oa_plan_zj_dtl',
  fields: {
    pub_kh_item_id: hiddenKey(0),
    kh_item_name: display('考核项'),
    item_qz: display('权重'),
    pre_item_goal: display('月度目标', enclosingGoal),
    item_goal: display('本周目标', goal),
    fact_jg: text('本周实绩', { caption: byColumns(({ unit }) => `本${unit}实绩`) }),
    sum_jg: text('累计实绩', tracked),
    sum_jd: text('累计进度', tracked),
    fact_jd: hidden(''),
    item_df: text('得分', { visible: byColumns(({ scored }) => !!scored) }),
    cy_analyse: textarea('差异分析'),
    change_item: textarea('改进事项'),
  },
  store: previous,
  actions: ['update'],
  labels: { none: '上期没有绩效目标' },
})

/**
 * The next sheet shows these same rows in `prezjmxList`, where their results are filled in.
 */
export const curplanmxList = rowList({
  title: '本期目标',
  table: 'oa_plan_zj_dtl',
  fields: {
    pub_kh_item_id: hiddenKey(0),
    kh_item_name: text('考核项'),
    item_qz: text('权重'),
    pre_item_goal: text('月度目标', enclosingGoal),
    item_goal: text('本周目标', goal),
    // Sent back unchanged on update; left out of a new row.
    fact_jg: hidden(undefined),
    plan_sum_jg: text('计划累计'),
    plan_jd: text('计划进度', { visible: (_, { owner }) => owner.plan_lx !== '季绩效检查表' }),
    plan_cl: textarea('策略措施'),
  },
  store: current,
  controls: ['addcurplanmx', 'addcurplanmxconcel', 'addcurplanmxsave'],
  labels: { none: '还没有本期目标' },
})

/**
 * Earlier activities can be removed as well as updated, while earlier goals can only be updated.
 */
export const prezjactiveList = rowList({
  title: '上期活动',
  table: 'oa_plan_zj_active',
  fields: {
    active_memo: display('事项'),
    plan_content: display('计划内容'),
    fact_content: textarea('实际内容'),
    plan_time: display('计划用时'),
    fact_time: text('实际用时'),
    plan_ys: display('预算'),
    fact_ys: text('实际费用'),
  },
  store: previous,
  actions: ['update', 'remove'],
  labels: { none: '上期没有活动' },
})

export const curactiveList = rowList({
  title: '本期活动',
  table: 'oa_plan_zj_active',
  fields: {
    active_memo: text('事项'),
    plan_content: textarea('计划内容'),
    plan_time: text('计划用时'),
    plan_ys: text('预算'),
  },
  store: current,
  labels: { none: '本期没有活动' },
})
