import type { Row } from '../../core/api/answers'
import { alert } from '../../platform/dialogs'
import type { Rows } from '../../rows/rowList'
import type { StepKind } from './adapter'
import type { Form } from './form'

/** Returned by a guard that blocks an action and has already told the user why. */
export const blocked = Symbol('blocked')

/** Blocks an action by returning the message to show, or `blocked`. Anything empty lets it pass. */
export type Guard<Of = Form> = (form: Of) => GuardResult | Promise<GuardResult>
type GuardResult = string | typeof blocked | false | undefined | void

/** When a guard runs: before a step, before a save (after validation), or on `send`, after the next-step page. */
export type GuardPoint = StepKind | 'save' | 'send'

/** Runs the guards for a point, up to the first that objects. */
export async function passesGuards(form: Form, point: GuardPoint): Promise<boolean> {
  for (const guard of [form.definition.before?.[point] ?? []].flat()) {
    const error = await guard(form)
    if (error && error !== blocked) await alert(error)
    if (error) return false
  }
  return true
}

/** A list that could not be loaded fails the guard with its own message; it never counts as empty. */
const validateLoaded = <T>(items: T | undefined, what: string, validate: (items: T) => string | false) =>
  items ? validate(items) : `${what}没有加载成功，请稍后重试`

/** A guard that requires at least one attachment, and switches to their tab if there is none. */
export const requireFiles =
  (message: string) =>
  async ({ files, showList }: Pick<Form, 'files' | 'showList'>) => {
    const error = validateLoaded(await files?.ensureLoaded(), '附件', (items) => !items.length && message)
    if (error) showList('files')
    return error
  }

/** A guard that validates a list's rows and switches to its tab on error. Pass `'load'` to refetch them first. */
export const checkRows =
  <Name extends string>(
    name: Name,
    validate: (rows: readonly Row[]) => string | false,
    method: 'ensureLoaded' | 'load' = 'ensureLoaded',
  ) =>
  async ({ lists, showList }: Pick<Form<Row, Record<NoInfer<Name>, Rows>>, 'lists' | 'showList'>) => {
    const error = validateLoaded(await lists[name][method](), '明细', validate)
    if (error) showList(name)
    return error
  }

/** A guard that requires at least one row in a list. */
export const requireRows = <Name extends string>(name: Name, message: string) =>
  checkRows(name, (rows) => !rows.length && message)
