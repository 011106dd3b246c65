import type { Row } from '../../core/answers'
import { auth, callController, listAnswer } from '../../core/firstserver'
import type { OfficeUrl } from '../../core/office'
import { functionCall, type Parameter } from '../../core/procedures'
import { tableQuery, type Condition } from '../../core/queries'
import type { Outcome } from '../../core/transport'
import type { Asked } from './definition'

/** Where pickers ask for their rows. */

/** A server function, with its parameters in its own order. */
export const fromFunction =
  (url: OfficeUrl, FuncName: string, parameters: (asked: Asked) => readonly Parameter[] = () => []) =>
  (asked: Asked) =>
    asked.office.newauth(url, functionCall(FuncName, parameters(asked)))

/** A table of the record service. */
export const fromTable =
  (TableName: string, conditions: (asked: Asked) => readonly Condition[] = () => []) =>
  (asked: Asked) =>
    asked.office.newauth('listquery_url', tableQuery(TableName, conditions(asked)))

/** The first generation's server. */
export const fromFirstServer =
  (path: string, request: (asked: Asked) => Row = () => ({})) =>
  (asked: Asked) =>
    auth(path, request(asked), { accepts: listAnswer })

/** A list of one of that server's controllers. */
export const controllerList = (controller: string, member: string, request: Row = {}) =>
  callController(controller, member, request, { accepts: listAnswer })

/** Rows that are always the same. */
export const fixedRows = (executedModel: readonly Row[]) => (): Promise<Outcome> =>
  Promise.resolve({ is: 'accepted', answer: { executedModel } })
