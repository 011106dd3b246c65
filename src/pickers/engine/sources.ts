import type { Row } from '../../core/api/answers'
import { auth, callController, listAnswer } from '../../core/legacy/server'
import type { Outcome } from '../../core/api/transport'
import type { PickerContext } from './definition'

export { fromFunction, fromTable } from '../../core/api/sources'

/** Rows from the legacy server. */
export const fromLegacyServer =
  (path: string, request: (state: Row) => Row = () => ({})) =>
  ({ state }: PickerContext) =>
    auth(path, request(state), { accepts: listAnswer })

/** Fetches a list from a controller of the legacy server. */
export const controllerList = (controller: string, member: string, request: Row = {}) =>
  callController(controller, member, request, { accepts: listAnswer })

/** A constant list of rows. */
export const fixedRows = (executedModel: readonly Row[]) => (): Promise<Outcome> =>
  Promise.resolve({ is: 'accepted', answer: { executedModel } })
