import { newKeyOf, outParameters, rowsOf, type Answer, type Row } from '../../core/api/answers'
import { auth, callController, listAnswer } from '../../core/legacy/server'
import { functionCall, ofColumns, type TypeName } from '../../core/api/procedures'
import { rowsWhere } from '../../core/api/queries'
import type { Outcome } from '../../core/api/transport'
import type { FormContext } from './adapter'

export type Key = string | number

/** The way on which a record without a flow reaches its server. */
export interface RecordApi {
  ask(key: Key): Promise<Outcome>
  /** Creates the record when the key is 0, and changes it otherwise. */
  write(key: Key): Promise<Outcome>
  newKey(answer: Answer): unknown
  remove(key: Key): Promise<Outcome>
  /** Rows with the keys of the records that may have come of these values; nothing when the server doesn't tell. */
  findSimilar(sent: Row): Promise<Row[] | undefined>
}

interface Table {
  /** The columns by which a new record is looked for when its answer was lost; none for a record that is never new. */
  identifyBy?: Readonly<Record<string, TypeName>>
  /** Whether the record travels without its key. */
  keyless?: boolean
}

/** A row of a table of the record service. */
export const inTable =
  (TableName: string, { identifyBy = {}, keyless }: Table = {}) =>
  ({ api, columns }: FormContext, PKFieldName: string): RecordApi => {
    const place = (BuzPKID: Key) => ({ TableName, PKFieldName, BuzPKID })
    return {
      ask: (key) => api.newauth('singlequery_url', place(key)),
      write(key) {
        const BuzJSON = JSON.stringify({ ...(!keyless && { [PKFieldName]: key }), ...columns() })
        return key
          ? api.newauth('buzupdate_url', { ...place(key), BuzJSON })
          : api.newauth('buzadd_url', {
              BuzData: [{ TableName, BuzJSON, PKFieldName }],
              NotSaveUserInfo: true,
            })
      },
      newKey: (answer) => newKeyOf(answer, PKFieldName),
      remove: (key) => api.newauth('buzdelete_url', place(key)),
      findSimilar: (sent) =>
        rowsWhere(
          api,
          TableName,
          Object.entries(identifyBy).map(([column, type]) => [column, '=', sent[column], type]),
        ),
    }
  }

interface Procedure extends Pick<Table, 'identifyBy'> {
  save: string
  /** What it is handed after the key, in its order. */
  columns: Readonly<Record<string, TypeName>>
}

/** The same where a procedure writes the row, and answers its key as `out_id`. */
export const byProcedure =
  (table: string, { save, columns, identifyBy }: Procedure) =>
  (context: FormContext, keyName: string): RecordApi => ({
    ...inTable(table, { identifyBy })(context, keyName),
    write: (key) =>
      context.api.newauth(
        'funcnonequery_url',
        functionCall(save, [[`in_${keyName}`, 'integer', key], ...ofColumns(columns, context.values())]),
      ),
    newKey: (answer) => outParameters(answer).out_id,
  })

/** A record behind a first-generation controller. A new one is looked for in the list of a path, such as its picker's. */
export const byController =
  (controller: string, list: string, identifyBy: (sent: Row) => Row) =>
  ({ columns }: FormContext, keyName: string): RecordApi => {
    const send = (member: string, key: Key) =>
      callController(controller, member, { [keyName]: key, ...columns(), isNew: !key })
    return {
      ask: (key) => callController(controller, 'getdetail', { [keyName]: key }),
      write: (key) => send(key ? 'updateMainInfo' : 'addMainInfo', key),
      newKey: (answer) => newKeyOf(answer, keyName),
      remove: (key) => send('delMainInfo', key),
      async findSimilar(sent) {
        const outcome = await auth(list, identifyBy(sent), { accepts: listAnswer })
        return outcome.is === 'accepted' ? rowsOf(outcome.answer) : undefined
      },
    }
  }
