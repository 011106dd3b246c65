import { timeText } from '../dates'
import { id, object, text } from '../schema'
import { same, type Value } from '../tables'
import { modelService, type LegacyCall } from './call'
import { flowType } from './steps'

const logs = 'buz_data_log'

/** Writes what the user did into the history of a record; its kind is the flow type. */
export function writeLog({ tables, user }: LegacyCall, appTID: string, key: Value, action: string): void {
  const loggingMsg = `${timeText(new Date())} ${user.employee_name} ${action}`
  tables.rows(logs).push({ BuzTypeID: appTID, BuzMainID: key, loggingMsg })
}

/** Shipping requests are logged under a number. */
const numberedKinds: Record<string, string> = { 1: 'QEL_TESBO_YX_FHSQV2' }

export const history = modelService(
  object({ BuzMainID: id, BuzTypeID: text }),
  ({ BuzMainID, BuzTypeID }, { tables, versions }) => {
    const { table, key } = flowType(numberedKinds[BuzTypeID] ?? BuzTypeID, versions)
    tables.get(table, key, BuzMainID)
    // Kinds of request that share a table share their log.
    const kinds = new Set(versions.filter((version) => version.table === table).map(({ type }) => type))
    return tables
      .rows(logs)
      .filter((entry) => kinds.has(String(entry.BuzTypeID)) && same(entry.BuzMainID ?? null, BuzMainID))
  },
)
