import { alert, during } from '../platform/dialogs'
import { deferErrors } from './networkErrors'
import type { Outcome } from './transport'

/** Whether the server may have acted though it doesn't say so: its answer was lost, or gives no reason. */
export const isDoubtful = (outcome: Outcome) =>
  outcome.is === 'lost' ||
  (outcome.is === 'refused' &&
    !['errorMsg', 'errorMsgTxt', 'mes'].some((name) => Reflect.get(outcome.answer, name)))

/** Something that moves a request, and must neither be done twice nor stay untold. */
export interface Deed {
  send(): Promise<Outcome>
  /** Asks the server whether it has been done; nothing when the server doesn't tell. */
  isDone(): Promise<boolean | undefined>
  done(): Promise<unknown>
  /** Tells the user of a refusal. */
  failed(outcome: Outcome): Promise<unknown>
}

/** The deeds on one request. */
export class Deeds {
  /** The deed of which nobody knows yet whether it was done. */
  private doubted?: Deed

  constructor(private readonly wait = '流程处理中...') {}

  async do(deed: Deed) {
    let outcome!: Outcome
    const isDone = await deferErrors(async () => {
      outcome = await during(this.wait, deed.send)
      // A browser may have sent it twice, so that even a refusal can follow the deed.
      return outcome.is === 'accepted' || during(this.wait, deed.isDone)
    })
    if (isDone) return void (await deed.done())
    if (isDone === undefined || isDoubtful(outcome)) this.doubted = deed
    if (isDone === undefined && outcome.is === 'refused') await alert('还不能确认是否办理成功，请稍后再试')
    else await deed.failed(outcome)
  }

  /** Looks for the doubted deed and completes it if it was done; nothing while that is still not known. */
  async wasDone(): Promise<boolean | undefined> {
    const deed = this.doubted
    const isDone = deed ? await during(this.wait, deed.isDone) : false
    if (isDone !== undefined) this.doubted = undefined
    if (isDone) await deed?.done()
    return isDone
  }
}
