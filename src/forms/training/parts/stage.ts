/*
 * Fills a new challenge with the employee's current stage through two lookups, the second
 * depending on the first: the level names the stage, and the stage's id selects its goal, rule and
 * feedback texts. The flags hasLevel and hasItems on the record remember which lookup has been
 * answered, so a later call to loadStage repeats only what is missing. A record that is not new is
 * left as it is and counts as complete.
 */
import { listOf } from '../../../core/api/answers'
import { callFunction, tableQuery } from '../../../core/api/queries'
import { textOf } from '../../../core/utils/values'
import { alert } from '../../../platform/dialogs'
import type { Form } from '../../engine'
import { optionalRows } from '../../parts/lookup'

/** Why an employee can't begin a challenge, by the result of the level lookup. */
const obstacles = new Map([
  [-1, '当前系统中有你正在闯关的流程，请到我的流程，我的拟稿查询并继续办理 ！'],
  [-2, '当前系统中有你多个正在闯关的流程，请到我的流程或我的拟稿查询并继续办理或联系系统管理员！'],
  [-3, '当前系统中有你闯关的流程虽已经流程审批结束，但还待人事专员审核，请等待！'],
])

async function loadLevel({ api, record }: Form) {
  const outcome = await callFunction(api, 'funclistquery_url2', 'getmycurlevelbyemployeeid', [
    ['in_employee_id', 'int', record.employeeID],
    ['in_dep_station_id', 'int', record.employeeStationID],
  ])
  const rows = outcome.is === 'accepted' && listOf(outcome.answer)
  // A save may have made a second request while the first was pending.
  if (!rows || record.hasLevel) return
  // Set before the result is examined, so an obstacle is reported once and not on every later
  // call. The stage name then stays empty, and loadStage goes on returning false.
  record.hasLevel = true
  const [level] = rows
  const obstacle = obstacles.get(Number(level?.result))
  if (obstacle) return alert(obstacle)
  if (!level) return
  Object.assign(record, {
    hr_level_id: level.hr_level_id,
    hr_level_name: level.hr_level_name,
    hr_level_dtl_id: level.hr_level_dtl_id,
    hr_level_dtl_name: level.dtl_item_name,
    hr_level_order: level.dtl_ordrer,
    hr_level_memo: record.hr_level_memo || textOf(level.next_mb),
  })
}

async function loadItems({ api, record }: Form) {
  const items = optionalRows(
    await api.newauth('listquery_url', {
      ...tableQuery('pub_hr_level_item', [['hr_level_dtl_id', '=', record.hr_level_dtl_id, 'int']]),
      OrderFields: [{ OrderColName: 'hr_level_item_order', ASC: 'true', FieldType: 'int' }],
    }),
  )
  if (!items) return
  const lines = (kind: string) =>
    items
      .filter(({ hr_level_item_lx }) => hr_level_item_lx === kind)
      .map(({ hr_level_item_name }) => `${textOf(hr_level_item_name)}\n`)
      .join('')
  // Two items A and B of one kind become "A\nB\n", and a kind without items becomes an empty text.
  // An empty list still sets hasItems.
  Object.assign(record, { str1: lines('冲关目标'), str2: lines('规则'), str3: lines('反馈'), hasItems: true })
}

/** Loads any missing details of the applicant's stage into a new challenge; returns whether it is complete. */
export async function loadStage(form: Form): Promise<boolean> {
  const { record, isNew } = form
  if (!isNew.value) return true
  if (!record.hasLevel) await loadLevel(form)
  if (record.hr_level_dtl_name && !record.hasItems) await loadItems(form)
  return !!record.hasItems
}
