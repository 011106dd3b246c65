/*
 * Defines the daily visit plan on the legacy server, with its visits as a list served by the same
 * controller. The title is derived from the applicant's name and the date, and is rebuilt when
 * either arrives later. Both pages refuse to move the plan on while the visit list is empty, each
 * with its own message.
 */
import { controllerRows, legacyForm, requireRows, hidden, hiddenKey, rowList } from '../engine'
import { jh_date, titleOf, visit_goal, visit_object } from './parts/day'

/**
 * The plan's key also serves as the parent column of its visits.
 */
const [key, rowKey] = ['oa_day_visit_jh_id', 'oa_day_visit_jh_dtl_id']

/**
 * An update sends just the four named columns and a removal just the row's key. Visits that arrive
 * embedded in the plan need no separate list request.
 */
const chanplist = rowList({
  title: '拜访明细',
  table: 'oa_day_visit_jh_dtl',
  fields: { visit_object, visit_goal },
  store: controllerRows('rbfjh', {
    parent: key,
    embedded: 'chanplist',
    list: ['GetJHMXList', (plan) => ({ [key]: plan })],
    add: ['addSubInfo'],
    update: ['updateSubInfo', [rowKey, key, 'visit_object', 'visit_goal']],
    remove: ['delSubInfo', [rowKey]],
  }),
})

const noVisits = '请填写目拜访明细！'

/** 日拜访计划 (daily visit plan) on the legacy server. Its approver may change it. */
export default legacyForm({
  title: '日拜访计划',
  flow: 'QEL_TESBO_YX_RBFJH',
  controller: 'rbfjh',
  members: { load: 'getdetail', add: 'addMainInfo', update: 'updateMainInfo' },
  key,
  log: 'bdlx_yx_rbfjh_logBuztype',
  logAfter: 'save',
  removesFiles: 'Common/DelFile',
  removesAll: true,
  fields: { plan_period_id: hiddenKey(0), period_name: hidden(''), plan_lx: hidden('日'), jh_date },
  onChange({ record }) {
    if (record.jh_date) record.in_sp_caption = titleOf(record.in_makeman_name, record.jh_date)
  },
  // The date may be chosen before the applicant has loaded.
  onLoad({ record }) {
    // Only a title built with an empty name, such as 日拜访问计划(2026-12-30), is replaced, so any other
    // stored title survives loading.
    if (record.in_sp_caption === titleOf('', record.jh_date))
      record.in_sp_caption = titleOf(record.in_makeman_name, record.jh_date)
  },
  lists: { chanplist },
  pages: {
    Apply: { unsavedMessage: noVisits, before: { next: requireRows('chanplist', noVisits) } },
    Examine: { approves: true, before: { next: requireRows('chanplist', '请填写产品！') } },
  },
})
