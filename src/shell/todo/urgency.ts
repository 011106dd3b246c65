/*
 * Switches a request between urgent and normal on the server, then updates the row in place.
 */
import type { ApiClient } from '../../core/api/apiClient'
import { runProcedure } from '../../core/api/queries'
import { alert, confirm } from '../../platform/dialogs'
import type { TodoItem } from './flowLists'

/** Toggles a request's urgency after a confirmation. */
export async function isemergency(api: ApiClient, item: TodoItem) {
  if (item.flow_status_name === '结束') return alert('流程已结束，无法加急！')
  if (!item.instanceid) return alert('缺少流程实例编号，无法加急！')
  // A missing level becomes NaN, which is not above 0, so the request counts as normal.
  const isUrgent = Number(item.emergency_levelid) > 0
  if (!(await confirm(`您确定${isUrgent ? '撤销加急' : '加急'}吗？`))) return
  const level = isUrgent ? 0 : 2
  const isDone = await runProcedure(api, 'pro_bb_sp_flowinstance_emergency_update', [
    ['in_instanceid', 'varchar', item.instanceid],
    ['in_emergency_levelid', 'int', level],
  ])
  if (!isDone) return
  // Changed only after the server has accepted, so a refusal leaves the row as it was.
  item.emergency_levelid = level
  await alert('办理成功！')
}
