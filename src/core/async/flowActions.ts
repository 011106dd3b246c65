import { alert, during } from '../../platform/dialogs'
import { deferErrors } from '../api/networkErrors'
import { isUnconfirmed, type Outcome } from '../api/transport'

/** A workflow action. It must not run twice, and the user must learn its result. */
export interface FlowAction {
  send(): Promise<Outcome>
  /** Checks on the server whether the action took effect; undefined if the check fails. */
  isDone(): Promise<boolean | undefined>
  done(): Promise<unknown>
  /** Reports the failure. */
  failed(outcome: Outcome): Promise<unknown>
}

/** Runs the workflow actions of one request, and tracks one whose result is unconfirmed. */
export class FlowActions {
  private unconfirmed?: FlowAction

  constructor(private readonly loadingText = '流程处理中...') {}

  async run(action: FlowAction) {
    let outcome!: Outcome
    const isDone = await deferErrors(async () => {
      outcome = await during(this.loadingText, action.send)
      // A browser may have sent it twice, so even a refusal can follow a successful action.
      return outcome.is === 'accepted' || during(this.loadingText, action.isDone)
    })
    if (isDone) return void (await action.done())
    if (isDone === undefined || isUnconfirmed(outcome)) this.unconfirmed = action
    if (isDone === undefined && outcome.is === 'refused') await alert('还不能确认是否办理成功，请稍后再试')
    else await action.failed(outcome)
  }

  /**
   * Checks an unconfirmed action and completes it if it took effect; undefined if that is still unknown. Another action
   * can run only if this returns false.
   */
  async settle(): Promise<boolean | undefined> {
    const action = this.unconfirmed
    const isDone = action ? await during(this.loadingText, action.isDone) : false
    if (isDone !== undefined) this.unconfirmed = undefined
    if (isDone) await action?.done()
    return isDone
  }
}
