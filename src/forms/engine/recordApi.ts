import { newKeyOf, outParameters, type Answer, type Row } from '../../core/api/answers'
import { auth, callController, listAnswer } from '../../core/legacy/server'
import { ofColumns, type TypeName } from '../../core/api/procedures'
import { callProcedure, tableQuery } from '../../core/api/queries'
import type { Outcome } from '../../core/api/transport'
import { assertComplete, assertSaved } from '../../fields/assertions'
import type { FormContext } from './adapter'

export type Key = string | number

/** The server operations on a record without a flow. */
export interface RecordApi {
  /** Fetches the record. */
  fetchRecord(key: Key): Promise<Outcome>
  /** Creates the record if the key is 0, and updates it otherwise. */
  write(key: Key): Promise<Outcome>
  /** Extracts the new key from the response to a create. */
  newKey(answer: Answer): unknown
  remove(key: Key): Promise<Outcome>
  /** Lists the records that may have been created from these values. */
  findSimilar(sent: Row): Promise<Outcome>
}

interface Table {
  /** The columns by which to find a new record if the response to its creation was lost. */
  identifyBy?: Readonly<Record<string, TypeName>>
  /** Leave the primary key out of the saved JSON. */
  keyless?: boolean
}

/** A record in a table of the generic record service. */
export const inTable =
  (TableName: string, { identifyBy = {}, keyless }: Table = {}) =>
  ({ api, columns, record }: FormContext, PKFieldName: string): RecordApi => {
    assertComplete(record, Object.keys(identifyBy))
    const locator = (BuzPKID: Key) => ({ TableName, PKFieldName, BuzPKID })
    return {
      fetchRecord: (key) => api.newauth('singlequery_url', locator(key)),
      write(key) {
        const BuzJSON = JSON.stringify({ ...(!keyless && { [PKFieldName]: key }), ...columns() })
        return key
          ? api.newauth('buzupdate_url', { ...locator(key), BuzJSON })
          : api.newauth('buzadd_url', {
              BuzData: [{ TableName, BuzJSON, PKFieldName }],
              NotSaveUserInfo: true,
            })
      },
      newKey: (answer) => newKeyOf(answer, PKFieldName),
      remove: (key) => api.newauth('buzdelete_url', locator(key)),
      findSimilar(sent) {
        const conditions = Object.entries(identifyBy).map(
          ([column, type]) => [column, '=', sent[column], type] as const,
        )
        return api.newauth('listquery_url', tableQuery(TableName, conditions))
      },
    }
  }

interface Procedure extends Pick<Table, 'identifyBy'> {
  /** The stored procedure that inserts or updates the record. */
  save: string
  /** The columns passed after the key and their types, in parameter order. */
  columns: Readonly<Record<string, TypeName>>
}

/** Like `inTable`, but saved by a stored procedure that returns the key as `out_id`. */
export const byProcedure =
  (table: string, { save, columns, identifyBy }: Procedure) =>
  (context: FormContext, keyName: string): RecordApi => {
    assertSaved(context.fields, Object.keys(columns))
    return {
      ...inTable(table, { identifyBy })(context, keyName),
      write(key) {
        const values = context.values()
        assertComplete(values, Object.keys(columns))
        return callProcedure(context.api, save, [
          [`in_${keyName}`, 'integer', key],
          ...ofColumns(columns, values),
        ])
      },
      newKey: (answer) => outParameters(answer).out_id,
    }
  }

/**
 * A record behind a legacy controller. After a lost response, a new record is searched for at the endpoint
 * `list`.
 */
export const byController =
  (controller: string, list: string, identifyBy: (sent: Row) => Row) =>
  ({ columns }: FormContext, keyName: string): RecordApi => {
    const send = (member: string, key: Key) =>
      callController(controller, member, { [keyName]: key, ...columns(), isNew: !key })
    return {
      fetchRecord: (key) => callController(controller, 'getdetail', { [keyName]: key }),
      write: (key) => send(key ? 'updateMainInfo' : 'addMainInfo', key),
      newKey: (answer) => newKeyOf(answer, keyName),
      remove: (key) => send('delMainInfo', key),
      findSimilar: (sent) => auth(list, identifyBy(sent), { accepts: listAnswer }),
    }
  }
