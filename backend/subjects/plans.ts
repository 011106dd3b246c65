/*
 * Declares the approval flows and page controllers for daily, weekly and monthly visit plans, and
 * weekly joint visits. The controllers share the generic load, add and update actions; the daily
 * plan adds actions for its visit rows, and the weekly plan replaces the add. A separate function
 * fills a monthly plan with one row per day, and a small service lists the periods of a requested
 * class.
 */
import { dayText } from '../server/dates'
import { serverFunction } from '../server/functions/function'
import type { LegacyCall } from '../server/legacy/call'
import {
  add,
  addRow,
  listRows,
  load,
  recordOf,
  removeRowByKey,
  update,
  updateRow,
  type Action,
} from '../server/legacy/module'
import { refuse } from '../server/responses'
import { object, text } from '../server/schema'
import { service } from '../server/service'
import type { Subject } from '../server/subject'
import { manager, provinceManager } from '../server/workflow/approvalChains'
import { flowsOf } from '../server/workflow/versions'

/**
 * The outer list gives the order of the steps: the manager decides first, then the province
 * manager.
 */
const approvalChain = [[manager], [provinceManager]]

/** Makes a row for each day of a plan's month; each call adds them again. */
const makeDays = serverFunction({ in_id: 'int', 'period text': 'varchar' }, (values, { tables }) => {
  // The key is read back from the stored plan, with null in its place if the row has none.
  const { oa_xs_ybfjh_id = null } = tables.get('oa_xs_ybfjh', 'oa_xs_ybfjh_id', values.in_id)
  const first = values['period text']
  // The loop below runs from this date to the end of its month, so a later first day would leave
  // the earlier days without rows.
  if (!/^\d{4}-\d\d-01$/.test(first)) refuse(`“${first}”不是一个月的第一天`)
  // A time without a zone is read as local, and noon keeps a daylight saving shift from moving the
  // date to a neighbouring day.
  const date = new Date(`${first}T12:00`)
  // The month is fixed at the start and the loop ends once the date leaves it, so 2024-02-01 makes
  // 29 rows without a table of month lengths.
  for (const month = date.getMonth(); date.getMonth() === month; date.setDate(date.getDate() + 1)) {
    tables.insert('oa_xs_ybfjh_dtl', 'oa_xs_ybfjh_dtl_id', {
      oa_xs_ybfjh_id,
      day: dayText(date),
      weekday: `星期${'日一二三四五六'[date.getDay()]}`,
      unit: '',
    })
  }
  return {}
})

/**
 * Names the detail table, its key and the column pointing to the plan, for the four row actions
 * and for chanplist alike.
 */
const visits = { table: 'oa_day_visit_jh_dtl', key: 'oa_day_visit_jh_dtl_id', parent: 'oa_day_visit_jh_id' }

/** A week's plan gets a second key beside that of its record. */
const addWeek: Action = (body, call, module) => {
  // The add has to come first, as the buzPKID it returns locates the record that receives the
  // second key. The page gets both keys back.
  const keys = add(body, call, module)
  const zbfjhid = call.tables.nextKey('zbfjhid')
  Object.assign(recordOf(call, module, keys.buzPKID), { zbfjhid })
  return { ...keys, zbfjhid }
}

/**
 * The weekly plan spreads these and then names addMainInfo again, so the later entry wins there.
 */
const actions = { getdetail: load, addMainInfo: add, updateMainInfo: update }

/** The plans of a day's, a week's and a month's visits. */
export default {
  flows: flowsOf('营销管理', approvalChain, [
    { id: 551, name: '日拜访计划', table: 'oa_day_visit_jh', folder: 'qelrbfjh' },
    {
      id: 552,
      name: '周拜访计划',
      table: 'oa_xs_zbfjh',
      key: 'zbfjhid',
      folder: 'qelzbfjh',
      returnsInApproval: true,
    },
    { id: 553, name: '月拜访计划', table: 'oa_xs_ybfjh', folder: 'qelybfjh' },
    { id: 554, name: '周协访计划', table: 'oa_xs_zxfjh', key: 'khxfjhid', folder: 'qelzxfjh' },
  ]),
  functions: { pro_oa_sczbfjh: makeDays },
  modules: [
    {
      controller: 'rbfjh',
      title: '日拜访计划',
      appTID: 'QEL_TESBO_YX_RBFJH',
      table: 'oa_day_visit_jh',
      key: 'oa_day_visit_jh_id',
      rows: { chanplist: visits },
      actions: {
        ...actions,
        GetJHMXList: listRows(visits),
        addSubInfo: addRow(visits),
        updateSubInfo: updateRow(visits),
        delSubInfo: removeRowByKey(visits),
      },
    },
    {
      controller: 'zbfjh',
      title: '周拜访计划',
      appTID: 'QEL_TESBO_YX_ZHOUBFJH',
      table: 'first_zbfjh',
      key: 'buzPKID',
      actions: { ...actions, addMainInfo: addWeek },
    },
    {
      controller: 'zxfjh',
      title: '周协访计划',
      appTID: 'QEL_TESBO_YX_ZHOUXFJH',
      table: 'first_zxfjh',
      key: 'buzPKID',
      actions,
    },
  ],
  legacyServices: {
    'Common/GetZQ': service(object({ PeriodType: text }), ({ PeriodType }, { tables }: LegacyCall) =>
      tables.rows('pub_period').filter(({ period_class }) => period_class === PeriodType),
    ),
  },
} satisfies Subject
