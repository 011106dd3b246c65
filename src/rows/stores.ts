import { newKeyOf, outParameters, rowOf, rowsOf, type Row } from '../core/api/answers'
import { callController } from '../core/legacy/server'
import { GetPKID } from '../core/api/keys'
import { accepted, answerOf, type ApiClient } from '../core/api/apiClient'
import { functionCall, ofColumns, type TypeName } from '../core/api/procedures'
import { tableQuery, type Condition } from '../core/api/queries'
import { reportLost } from '../core/api/transport'
import { isEmpty } from '../core/utils/values'
import { savedNames, valuesOf } from '../fields/field'
import { alert } from '../platform/dialogs'
import type { StoreOptions, KeyedList, RowOwner, RowStore } from './rowList'

/** How the rows of a list hang on their record. */
interface ParentLink {
  /** The column with the key of the record. */
  parent?: string
  /** That key, where the rows hang on another record than the form's. */
  parentKey?(owner: RowOwner): unknown
  /** Its type in the query; by default int. */
  parentType?: TypeName
  /** The conditions of the query, where the rows hang on no single key. */
  where?(owner: RowOwner): Condition[]
  /** Whether the rows come in the order of their keys. */
  ordered?: boolean
}

/** What is said about the user when a row is added. */
export type AuthorFlags = { UseOAuthInfoToSave?: boolean; NotSaveUserInfo?: boolean }

interface RecordRows extends ParentLink {
  /** Whether rows travel without their key: all, or only new ones. */
  keyless?: boolean | 'new'
  author?: AuthorFlags
}

const refusal = { prefer: 'errorMsgTxt' } as const

const parentOf = (owner: RowOwner, { parent, parentKey }: ParentLink): Row =>
  parent ? { [parent]: parentKey ? parentKey(owner) : owner.key() } : {}

const conditionsOf = (owner: RowOwner, hanging: ParentLink): Condition[] =>
  hanging.where?.(owner) ??
  Object.entries(parentOf(owner, hanging)).map(([column, key]) => [
    column,
    '=',
    key,
    hanging.parentType ?? 'int',
  ])

/** The rows of a server table that belong to a record. There are none while what they hang on is not chosen. */
export async function listRows(owner: RowOwner, { table, key }: KeyedList, hanging: ParentLink) {
  const conditions = conditionsOf(owner, hanging)
  if (conditions.some(([, , value]) => isEmpty(value))) return []
  const outcome = await owner.api.newauth('listquery_url', {
    ...tableQuery(table, conditions),
    ...(hanging.ordered && { OrderFields: [{ OrderColName: key, ASC: 'true', FieldType: 'int' }] }),
  })
  return outcome.is === 'accepted' ? rowsOf(outcome.answer) : undefined
}

/** Rows that the record service keeps. */
export const recordRows =
  ({ keyless, author = { UseOAuthInfoToSave: false, NotSaveUserInfo: true }, ...hanging }: RecordRows) =>
  (owner: RowOwner, list: KeyedList): Required<Omit<RowStore, 'newKey'>> => {
    const { table: TableName, key: PKFieldName, fields } = list
    const { api } = owner
    /** A row travels with its own fields and not with what else was read of it. */
    const json = (row: Row, withoutKey: unknown) =>
      JSON.stringify({
        ...(!withoutKey && { [PKFieldName]: row[PKFieldName] }),
        ...parentOf(owner, hanging),
        ...valuesOf(row, savedNames(fields)),
      })
    return {
      list: () => listRows(owner, list, hanging),
      scope: () => JSON.stringify(conditionsOf(owner, hanging)),
      async add(row) {
        const outcome = await api.newauth('buzadd_url', {
          BuzData: [{ TableName, PKFieldName, BuzJSON: json(row, keyless) }],
          ...author,
        })
        const answer = await answerOf(outcome, refusal)
        return answer && { ...row, [PKFieldName]: newKeyOf(answer, PKFieldName) }
      },
      async update(row) {
        const change = {
          TableName,
          PKFieldName,
          BuzJSON: json(row, keyless === true),
          BuzPKID: row[PKFieldName],
        }
        return (await accepted(await api.newauth('buzupdate_url', change), refusal)) ? row : undefined
      },
      async remove(row) {
        const BuzPKID = row[PKFieldName]
        return accepted(await api.newauth('buzdelete_url', { TableName, PKFieldName, BuzPKID }), refusal)
      },
    }
  }

/** Draws the key of a new row, and tells the user when there is none. */
export async function drawKey(api: ApiClient, column?: string) {
  const drawn = await GetPKID(api, column)
  if (drawn) return drawn
  await alert('没有取得明细编号，请稍后再保存')
}

interface ProcedureRows extends ParentLink, Pick<StoreOptions, 'reloadAfterChange'> {
  /** The procedure that adds a row, or changes the one that has its key. */
  save: string
  /** What it is handed of the row, in its order. */
  columns: Readonly<Record<string, TypeName>>
  /** Whether it leaves out who has saved the row. */
  anonymous?: boolean
  /** Whether the procedure gives a new row its key; by default that is drawn first. */
  generatesKey?: boolean
  /** What is said when `out_result` is not 1; without it an accepted call has saved the row. */
  refused?: string
  /** The procedure that deletes a row, and what it is handed where that is more than the key. By default the record service deletes. */
  remove?: string | readonly [name: string, columns: Readonly<Record<string, TypeName>>]
  /** Runs after each call of a procedure, also when a row was not saved. */
  answered?(): unknown
}

/** Rows that procedures of the server keep, because each of them takes something from a budget or a stock. */
export const procedureRows =
  ({
    save,
    columns,
    anonymous,
    generatesKey,
    refused,
    remove,
    answered,
    reloadAfterChange,
    ...hanging
  }: ProcedureRows) =>
  (
    owner: RowOwner,
    list: KeyedList,
  ): RowStore & StoreOptions & Required<Pick<RowStore, 'add' | 'update' | 'remove'>> => {
    const { api } = owner
    const { key } = list
    async function call(request: object) {
      const outcome = await api.newauth('funcnonequery_url', request)
      if (outcome.is !== 'refused') void answered?.()
      return answerOf(outcome, refusal)
    }
    async function write(row: Row) {
      const kept = { ...row, ...parentOf(owner, hanging) }
      const answer = await call({
        ...functionCall(save, ofColumns(columns, kept)),
        ...(anonymous && { NotSaveUserInfo: true }),
      })
      if (!answer) return
      const out = outParameters(answer)
      // An answer without its verdict says as little as a lost one.
      if (refused && out.out_result === undefined) return void reportLost({ is: 'lost', status: 200 })
      if (refused && Number(out.out_result) !== 1) return void (await alert(refused))
      return { ...kept, [key]: row[key] || (out[key] ?? out.out_id) }
    }
    const inTable = recordRows(hanging)(owner, list)
    const removal = typeof remove === 'string' ? ([remove, { [key]: 'int' }] as const) : remove
    return {
      ...inTable,
      ...(!generatesKey && { newKey: () => drawKey(api, key) }),
      reloadAfterChange,
      add: write,
      update: write,
      ...(removal && {
        async remove(row) {
          const parameters = ofColumns(removal[1], { ...row, ...parentOf(owner, hanging) })
          return (await call(functionCall(removal[0], parameters))) !== undefined
        },
      }),
    }
  }

/** A member of a controller, with what it is handed. */
type Member<Given> = readonly [name: string, hands?: (given: Given, owner: RowOwner) => unknown]

interface ControllerRows {
  /** The field with the key of the record, where the rows carry it. */
  parent?: string
  /** The name under which the rows come with the record. Without a member that lists them, that is read again. */
  embedded?: string
  /** Is handed the key of the record. */
  list?: Member<string | number>
  add?: Member<Row>
  update?: Member<Row>
  remove?: Member<Row>
}

/** Rows that a module's controller of the first generation keeps. */
export const controllerRows =
  (controller: string, { parent, embedded, list, add, update, remove }: ControllerRows) =>
  (owner: RowOwner): RowStore => {
    const call = async <Given>([name, hands]: Member<Given>, given: Given) =>
      answerOf(await callController(controller, name, hands ? hands(given, owner) : given), refusal)
    return {
      async list() {
        const rows = embedded ? await owner.embedded?.(embedded, !list) : undefined
        if (rows || !list) return rows
        const answer = await call(list, owner.key())
        return answer && rowsOf(answer)
      },
      ...(add && {
        async add(row) {
          const added = parent ? { ...row, [parent]: owner.key() } : row
          const answer = await call(add, added)
          return answer && { ...added, ...rowOf(answer) }
        },
      }),
      ...(update && { update: async (row) => ((await call(update, row)) ? row : undefined) }),
      ...(remove && { remove: async (row) => (await call(remove, row)) !== undefined }),
    }
  }
