import type { Row } from '../../core/api/answers'
import { auth, callController, listAnswer } from '../../core/legacy/server'
import type { ApiUrl } from '../../core/api/apiClient'
import type { Parameter } from '../../core/api/procedures'
import { callFunction, tableQuery, type Condition } from '../../core/api/queries'
import type { Outcome } from '../../core/api/transport'
import type { PickerContext } from './definition'

/** Rows from a server function. The parameters must be in the function's own order. */
export const fromFunction =
  (url: ApiUrl, FuncName: string, parameters: (context: PickerContext) => readonly Parameter[] = () => []) =>
  (context: PickerContext) =>
    callFunction(context.api, url, FuncName, parameters(context))

/** Rows from a table of the record service. */
export const fromTable =
  (TableName: string, conditions: (context: PickerContext) => readonly Condition[] = () => []) =>
  (context: PickerContext) =>
    context.api.newauth('listquery_url', tableQuery(TableName, conditions(context)))

/** Rows from the legacy server. */
export const fromLegacyServer =
  (path: string, request: (context: PickerContext) => Row = () => ({})) =>
  (context: PickerContext) =>
    auth(path, request(context), { accepts: listAnswer })

/** Fetches a list from a controller of the legacy server. */
export const controllerList = (controller: string, member: string, request: Row = {}) =>
  callController(controller, member, request, { accepts: listAnswer })

/** A constant list of rows. */
export const fixedRows = (executedModel: readonly Row[]) => (): Promise<Outcome> =>
  Promise.resolve({ is: 'accepted', answer: { executedModel } })
