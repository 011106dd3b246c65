import type { Row } from '../../core/api/answers'
import { auth, callController, listAnswer } from '../../core/legacy/server'
import type { ApiUrl } from '../../core/api/apiClient'
import { functionCall, type Parameter } from '../../core/api/procedures'
import { tableQuery, type Condition } from '../../core/api/queries'
import type { Outcome } from '../../core/api/transport'
import type { PickerContext } from './definition'

/** Where pickers ask for their rows. */

/** A server function, with its parameters in its own order. */
export const fromFunction =
  (url: ApiUrl, FuncName: string, parameters: (asked: PickerContext) => readonly Parameter[] = () => []) =>
  (asked: PickerContext) =>
    asked.api.newauth(url, functionCall(FuncName, parameters(asked)))

/** A table of the record service. */
export const fromTable =
  (TableName: string, conditions: (asked: PickerContext) => readonly Condition[] = () => []) =>
  (asked: PickerContext) =>
    asked.api.newauth('listquery_url', tableQuery(TableName, conditions(asked)))

/** The first generation's server. */
export const fromLegacyServer =
  (path: string, request: (asked: PickerContext) => Row = () => ({})) =>
  (asked: PickerContext) =>
    auth(path, request(asked), { accepts: listAnswer })

/** A list of one of that server's controllers. */
export const controllerList = (controller: string, member: string, request: Row = {}) =>
  callController(controller, member, request, { accepts: listAnswer })

/** Rows that are always the same. */
export const fixedRows = (executedModel: readonly Row[]) => (): Promise<Outcome> =>
  Promise.resolve({ is: 'accepted', answer: { executedModel } })
