/*
 * Builds the request form for a daily plan with two row lists over the same detail table. The
 * first reads the rows of the previous plan through pre_oa_plan_2021_id and lets them only be
 * updated; the second holds the rows of the plan being written. A check for an existing plan of
 * the period goes before saving, and the next step needs at least one row in the second list.
 */
import {
  applicantButtons,
  textarea,
  requireRows,
  hiddenKey,
  recordRows,
  requestForm,
  rowList,
  display,
  text,
} from '../engine'
import { onePerPeriod, periodFields, previousKey, readsPreviousKey, titleByPeriod } from './parts/period'

/**
 * These rows belong to the previous plan, not to the record on screen, hence the parentKey. The
 * columns with saved: false are shown but stay out of the update, while item_name and item_zrr go
 * along with the three entered fields.
 */
const prezjmxList = rowList({
  title: '上期回顾',
  table: 'oa_plan_2021_dtl',
  fields: {
    item_name: display('事项'),
    item_zrr: display('责任人'),
    plan_rq: display('计划日期', { saved: false }),
    plan_goal: display('计划目标', { saved: false }),
    cur_goal: display('本期目标', { saved: false }),
    plan_finish_date: text('完成日期'),
    qm_status: text('期末状态'),
    end_bz: textarea('备注'),
  },
  store: recordRows({ parent: 'oa_plan_2021_id', parentKey: previousKey('pre_oa_plan_2021_id') }),
  actions: ['update'],
  labels: { none: '上期没有计划' },
})

/**
 * There is no update action, so a wrong item has to be removed and added again.
 */
const curplanmxList = rowList({
  title: '本期目标',
  table: 'oa_plan_2021_dtl',
  fields: {
    item_name: text('事项'),
    item_zrr: text('责任人'),
    plan_rq: text('计划日期'),
    plan_goal: textarea('计划目标'),
    cur_goal: textarea('本期目标'),
  },
  store: recordRows({ parent: 'oa_plan_2021_id' }),
  actions: ['add', 'remove'],
  controls: ['addcurplanmx', 'addcurplanmxconcel', 'addcurplanmxsave'],
  labels: { none: '还没有本期目标' },
})

/** 日常行动计划: reviews the items of the previous plan, and lists those of this period. */
export default requestForm({
  title: '日常行动计划',
  table: 'oa_plan_2021',
  sets: ['views'],
  fields: {
    ...periodFields({ opener: 'openCurPeriodInfo1', required: '请填写周期!' }),
    pre_oa_plan_2021_id: hiddenKey(0, { saved: false, loaded: true }),
  },
  procedure: {
    name: 'pro_oa_plan_2021_edit',
    columns: {
      oa_plan_2021_id: 'int',
      plan_period_id: 'int',
      period_name: 'varchar',
      plan_lx: 'varchar',
      dep_id: 'int',
      dep_name: 'varchar',
      dep_code: 'varchar',
      employee_no: 'varchar',
      employee_name: 'varchar',
      dep_station_id: 'int',
      dep_station_name: 'varchar',
      employee_id: 'int',
    },
  },
  lists: { prezjmxList, curplanmxList },
  onChange: titleByPeriod,
  ...readsPreviousKey('pre_oa_plan_2021_id'),
  before: {
    // The trailing space is part of the server's parameter name.
    save: onePerPeriod('getishaveplan2021', 'in_plan_sum_id ', 'int'),
    next: requireRows('curplanmxList', '本期目标不能为空'),
  },
  lock: 'never',
  saveControl: 'savebtn',
  pages: { Apply: { buttons: applicantButtons, labels: { agreement: '' } }, Examine: {} },
})
