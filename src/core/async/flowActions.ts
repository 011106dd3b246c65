import { alert, during } from '../../platform/dialogs'
import { deferErrors } from '../api/networkErrors'
import type { Outcome } from '../api/transport'

/** Whether the server may have acted though it doesn't say so: its answer was lost, or gives no reason. */
export const isUnconfirmed = (outcome: Outcome) =>
  outcome.is === 'lost' ||
  (outcome.is === 'refused' &&
    !['errorMsg', 'errorMsgTxt', 'mes'].some((name) => Reflect.get(outcome.answer, name)))

/** Something that moves a request, and must neither be done twice nor stay untold. */
export interface FlowAction {
  send(): Promise<Outcome>
  /** Asks the server whether it has been done; nothing when the server doesn't tell. */
  isDone(): Promise<boolean | undefined>
  done(): Promise<unknown>
  /** Tells the user of a refusal. */
  failed(outcome: Outcome): Promise<unknown>
}

/** The deeds on one request. */
export class FlowActions {
  /** The deed of which nobody knows yet whether it was done. */
  private unconfirmed?: FlowAction

  constructor(private readonly wait = '流程处理中...') {}

  async run(deed: FlowAction) {
    let outcome!: Outcome
    const isDone = await deferErrors(async () => {
      outcome = await during(this.wait, deed.send)
      // A browser may have sent it twice, so that even a refusal can follow the deed.
      return outcome.is === 'accepted' || during(this.wait, deed.isDone)
    })
    if (isDone) return void (await deed.done())
    if (isDone === undefined || isUnconfirmed(outcome)) this.unconfirmed = deed
    if (isDone === undefined && outcome.is === 'refused') await alert('还不能确认是否办理成功，请稍后再试')
    else await deed.failed(outcome)
  }

  /** Looks for the doubted deed and completes it if it was done; nothing while that is still not known. */
  async wasDone(): Promise<boolean | undefined> {
    const deed = this.unconfirmed
    const isDone = deed ? await during(this.wait, deed.isDone) : false
    if (isDone !== undefined) this.unconfirmed = undefined
    if (isDone) await deed?.done()
    return isDone
  }
}
