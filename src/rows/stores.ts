import { newKeyOf, outParameters, rowOf, rowsOf, type Answer, type Row } from '../core/api/answers'
import { callController, listAnswer } from '../core/legacy/server'
import { errorReporter } from '../core/api/networkErrors'
import { GetPKID } from '../core/api/keys'
import { acceptedOrAlert, answerOrAlert, type ApiClient } from '../core/api/apiClient'
import { functionCall, ofColumns, type TypeName } from '../core/api/procedures'
import { tableQuery, type Condition } from '../core/api/queries'
import { reportLost } from '../core/api/transport'
import { isEmpty } from '../core/utils/values'
import { assertComplete, assertSaved } from '../fields/assertions'
import { savedNames, valuesOf } from '../fields/field'
import { alert } from '../platform/dialogs'
import type { StoreOptions, KeyedList, RowOwner, RowStore } from './rowList'

/** How a list's rows refer to their parent record. */
interface ParentLink {
  /** The foreign key column. */
  parent?: string
  /** The foreign key's value. Defaults to the key of the form's record. */
  parentKey?(owner: RowOwner): unknown
  /** The foreign key's type in the query. Defaults to `int`. */
  parentType?: TypeName
  /** Query conditions to use instead of the foreign key. */
  where?(owner: RowOwner): Condition[]
  /** Sort the rows by primary key. */
  ordered?: boolean
}

/** Flags that control whether the server records the user as the author of a new row. */
type AuthorFlags = { UseOAuthInfoToSave?: boolean; NotSaveUserInfo?: boolean }

interface RecordRows extends ParentLink {
  /** Leave the primary key out of the saved JSON: always (true) or for new rows only. */
  keyless?: boolean | 'new'
  author?: AuthorFlags
}

const refusal = { prefer: 'errorMsgTxt' } as const

const parentOf = (owner: RowOwner, { parent, parentKey }: ParentLink): Row =>
  parent ? { [parent]: parentKey ? parentKey(owner) : owner.key() } : {}

/** A new row would get lost without the key of its record. */
function assertParent(owner: RowOwner, link: ParentLink) {
  const missing = Object.entries(parentOf(owner, link)).find(([, key]) => isEmpty(key))
  if (missing) throw new Error(`The row would be stored without its ${missing[0]}`)
}

const conditionsOf = (owner: RowOwner, link: ParentLink): Condition[] =>
  link.where?.(owner) ??
  Object.entries(parentOf(owner, link)).map(([column, key]) => [column, '=', key, link.parentType ?? 'int'])

/** Fetches a record's rows from a server table. Returns none while a value in the conditions is still empty. */
export async function listRows(owner: RowOwner, { table, key }: KeyedList, link: ParentLink) {
  const conditions = conditionsOf(owner, link)
  if (!conditions.length)
    throw new Error(`All rows of ${table} would be listed: say whose with parent or where`)
  if (conditions.some(([, , value]) => isEmpty(value))) return []
  const outcome = await owner.api.newauth('listquery_url', {
    ...tableQuery(table, conditions),
    ...(link.ordered && { OrderFields: [{ OrderColName: key, ASC: 'true', FieldType: 'int' }] }),
  })
  return outcome.is === 'accepted' ? rowsOf(outcome.answer) : undefined
}

/** A store for rows in a table of the generic record service. */
export const recordRows =
  ({ keyless, author = { UseOAuthInfoToSave: false, NotSaveUserInfo: true }, ...link }: RecordRows) =>
  (owner: RowOwner, list: KeyedList): Required<Omit<RowStore, 'newKey'>> => {
    const { table: TableName, key: PKFieldName, fields } = list
    const { api } = owner
    /** Only the list's own fields are sent, not every column that was loaded. */
    const json = (row: Row, withoutKey: unknown) =>
      JSON.stringify({
        ...(!withoutKey && { [PKFieldName]: row[PKFieldName] }),
        ...parentOf(owner, link),
        ...valuesOf(row, savedNames(fields)),
      })
    return {
      list: () => listRows(owner, list, link),
      scope: () => JSON.stringify(conditionsOf(owner, link)),
      async add(row) {
        assertParent(owner, link)
        const outcome = await api.newauth('buzadd_url', {
          BuzData: [{ TableName, PKFieldName, BuzJSON: json(row, keyless) }],
          ...author,
        })
        const answer = await answerOrAlert(outcome, refusal)
        return answer && { ...row, [PKFieldName]: newKeyOf(answer, PKFieldName) }
      },
      async update(row) {
        const change = {
          TableName,
          PKFieldName,
          BuzJSON: json(row, keyless === true),
          BuzPKID: row[PKFieldName],
        }
        return (await acceptedOrAlert(await api.newauth('buzupdate_url', change), refusal)) ? row : undefined
      },
      async remove(row) {
        const BuzPKID = row[PKFieldName]
        return acceptedOrAlert(
          await api.newauth('buzdelete_url', { TableName, PKFieldName, BuzPKID }),
          refusal,
        )
      },
    }
  }

/** Allocates a key for a new row. Alerts and returns undefined on failure. */
export async function allocateKey(api: ApiClient, column?: string) {
  const key = await GetPKID(api, column)
  if (key) return key
  errorReporter()(() => alert('没有取得明细编号，请稍后再保存'))
}

interface ProcedureRows extends ParentLink, Pick<StoreOptions, 'reloadAfterChange'> {
  /** The stored procedure that inserts a row, or updates the one with the same key. */
  save: string
  /** The columns passed to it and their types, in parameter order. */
  columns: Readonly<Record<string, TypeName>>
  /** Don't record the user as the author (`NotSaveUserInfo`). */
  anonymous?: boolean
  /** The procedure generates the key of a new row. By default the key is allocated first. */
  generatesKey?: boolean
  /** The error message for an `out_result` other than 1. Without it, `out_result` is ignored. */
  refused?: string
  /**
   * The procedure that deletes a row, with its columns if it takes more than the key. Defaults to the record
   * service.
   */
  remove?: string | readonly [name: string, columns: Readonly<Record<string, TypeName>>]
  /** Runs after each procedure call that the server did not refuse, even if the row was not saved. */
  onResponse?(): unknown
}

/** A store for rows that are saved by stored procedures, typically because they draw on a budget or on stock. */
export const procedureRows =
  ({
    save,
    columns,
    anonymous,
    generatesKey,
    refused,
    remove,
    onResponse,
    reloadAfterChange,
    ...link
  }: ProcedureRows) =>
  (
    owner: RowOwner,
    list: KeyedList,
  ): RowStore & StoreOptions & Required<Pick<RowStore, 'add' | 'update' | 'remove'>> => {
    const { api } = owner
    const { key } = list
    assertSaved(list.fields, Object.keys(columns))
    async function call(request: object) {
      const outcome = await api.newauth('funcnonequery_url', request)
      if (outcome.is !== 'refused') void onResponse?.()
      return answerOrAlert(outcome, refusal)
    }
    async function write(row: Row) {
      const values = { ...row, ...parentOf(owner, link) }
      // What the list doesn't bring can't be sent back.
      if (import.meta.env.DEV) assertComplete(values, Object.keys(columns))
      const answer = await call({
        ...functionCall(save, ofColumns(columns, values)),
        ...(anonymous && { NotSaveUserInfo: true }),
      })
      if (!answer) return
      const out = outParameters(answer)
      // A response without `out_result` confirms nothing, so treat it as lost.
      if (refused && out.out_result === undefined) return void reportLost({ is: 'lost', status: 200 })
      if (refused && Number(out.out_result) !== 1) return void (await alert(refused))
      return { ...values, [key]: row[key] || (out[key] ?? out.out_id) }
    }
    const inTable = recordRows(link)(owner, list)
    const removal = typeof remove === 'string' ? ([remove, { [key]: 'int' }] as const) : remove
    return {
      ...inTable,
      ...(!generatesKey && { newKey: () => allocateKey(api, key) }),
      reloadAfterChange,
      async add(row) {
        assertParent(owner, link)
        return write(row)
      },
      update: write,
      ...(removal && {
        async remove(row) {
          const parameters = ofColumns(removal[1], { ...row, ...parentOf(owner, link) })
          return (await call(functionCall(removal[0], parameters))) !== undefined
        },
      }),
    }
  }

/** A controller method that takes a row, and what of it to send: these columns, or all by default. */
type RowMember = readonly [name: string, body?: readonly string[] | ((row: Row, owner: RowOwner) => unknown)]

interface ControllerRows {
  /** The foreign key field, set on new rows. */
  parent?: string
  /** The property of the record that holds the rows. Without `list`, reloading them refetches the record. */
  embedded?: string
  /** The method that lists the rows, and its request for a record's key. */
  list?: readonly [name: string, toBody: (key: string | number, owner: RowOwner) => unknown]
  add?: RowMember
  update?: RowMember
  remove?: RowMember
  /** Decides whether a row was accepted. By default the response's flag does. */
  accepts?(answer: Answer): boolean
}

/** A store for rows behind a legacy controller. */
export function controllerRows(
  controller: string,
  { parent, embedded, list, add, update, remove, accepts }: ControllerRows,
) {
  const call = async (name: string, body: unknown, options = { accepts }) =>
    answerOrAlert(await callController(controller, name, body, options), refusal)

  return (owner: RowOwner, { fields }: Pick<KeyedList, 'fields'>): RowStore => {
    for (const member of [add, update]) if (typeof member?.[1] === 'object') assertSaved(fields, member[1])
    const send = ([name, body]: RowMember, row: Row) =>
      call(name, typeof body === 'function' ? body(row, owner) : body ? valuesOf(row, body) : row)
    return {
      async list() {
        const rows = embedded ? await owner.embedded?.(embedded, !list) : undefined
        if (rows || !list) return rows
        const [name, toBody] = list
        const answer = await call(name, toBody(owner.key(), owner), { accepts: listAnswer })
        return answer && rowsOf(answer)
      },
      ...(add && {
        async add(row) {
          const added = parent ? { ...row, [parent]: owner.key() } : row
          const answer = await send(add, added)
          return answer && { ...added, ...rowOf(answer) }
        },
      }),
      ...(update && { update: async (row) => ((await send(update, row)) ? row : undefined) }),
      ...(remove && { remove: async (row) => (await send(remove, row)) !== undefined }),
    }
  }
}
