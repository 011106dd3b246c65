import { isDoubtful } from '../core/deeds'
import type { Office } from '../core/office'
import type { Outcome } from '../core/transport'
import { alert } from '../platform/dialogs'
import type { FlowModel } from './model'
import { findStarted } from './wf'

interface Start {
  /** Draws the request's number; tells whether the server has answered. */
  drawNumber(): Promise<boolean>
  send(): Promise<Outcome>
  /** Saves into the request that an earlier try has started. */
  update(): Promise<boolean>
  /** Tells the user of a refusal. */
  failed(outcome: Outcome): unknown
}

/** The first save of a request, which may be tried again and again and starts one flow. */
export function startsOnce(office: Office, model: FlowModel, { drawNumber, send, update, failed }: Start) {
  const isNew = () => !model.wfmodel.flow_instanceid
  /** Whether an earlier start may have reached the server. The request's number finds it then. */
  let isInDoubt = false

  return async (): Promise<boolean> => {
    const wasFound = isInDoubt && (await findStarted(office, model))
    if (wasFound === undefined) return false
    // The user may have typed on since.
    if (wasFound) return update()
    if (!model.dataModel.flow_fileno && !(await drawNumber())) return false
    const outcome = await send()
    isInDoubt ||= outcome.is === 'accepted' || isDoubtful(outcome)
    if (isNew() && isInDoubt) await findStarted(office, model)
    if (isNew())
      await (outcome.is === 'accepted' ? alert('还不能确认是否保存成功，请再保存一次') : failed(outcome))
    return !isNew()
  }
}
