import { newKeyOf, rowOf, rowsOf, type Row } from '../../core/answers'
import { callController } from '../../core/common'
import { accepted } from '../../core/office'
import type { RequestForm } from './form'
import type { RowStore } from './rowlist'

interface RecordRows {
  table: string
  key: string
  /** The column with the key of the record. */
  parent: string
  /** Whether the rows come in the order of their keys. */
  ordered?: boolean
}

const refusal = { first: 'errorMsgTxt' } as const

/** The rows of a server table that belong to a record. */
export async function listRows({ office, server }: RequestForm, { table, key, parent, ordered }: RecordRows) {
  const outcome = await office.newauth('listquery_url', {
    TableName: table,
    SQLQueryFields: [{ FieldName: parent, OP: '=', Value: server.key(), FieldType: 'int' }],
    ...(ordered && { OrderFields: [{ OrderColName: key, ASC: 'true', FieldType: 'int' }] }),
  })
  return outcome.is === 'accepted' ? rowsOf(outcome.answer) : undefined
}

/** Rows that the record service keeps. */
export const recordRows =
  (rows: RecordRows) =>
  (form: RequestForm): Required<RowStore> => {
    const { table: TableName, key: PKFieldName, parent } = rows
    const { office, server } = form
    return {
      list: () => listRows(form, rows),
      async add(row: Row) {
        const added = { ...row, [parent]: server.key() }
        const outcome = await office.newauth('buzadd_url', {
          BuzData: [{ TableName, PKFieldName, BuzJSON: JSON.stringify(added) }],
          UseOAuthInfoToSave: false,
          NotSaveUserInfo: true,
        })
        if (!(await accepted(outcome, refusal)) || outcome.is !== 'accepted') return
        return { ...added, [PKFieldName]: newKeyOf(outcome.answer, PKFieldName) }
      },
      async update(row: Row) {
        const BuzPKID = row[PKFieldName]
        const change = { TableName, PKFieldName, BuzJSON: JSON.stringify(row), BuzPKID }
        return (await accepted(await office.newauth('buzupdate_url', change), refusal)) ? row : undefined
      },
      async remove(row: Row) {
        const BuzPKID = row[PKFieldName]
        return accepted(await office.newauth('buzdelete_url', { TableName, PKFieldName, BuzPKID }), refusal)
      },
    }
  }

/** A member of a controller, with what it is handed. */
type Member<Given> = readonly [name: string, hands?: (given: Given) => unknown]

interface ControllerRows {
  /** The field with the key of the record, where the rows carry it. */
  parent?: string
  /** Is handed the key of the record. */
  list?: Member<string | number>
  add?: Member<Row>
  update?: Member<Row>
  remove?: Member<Row>
}

async function callMember<Given>(controller: string, [name, hands]: Member<Given>, given: Given) {
  const outcome = await callController(controller, name, hands ? hands(given) : given)
  return (await accepted(outcome, refusal)) && outcome.is === 'accepted' ? outcome.answer : undefined
}

/** Rows that a module's controller of the first generation keeps. */
export const controllerRows =
  (controller: string, { parent, list, add, update, remove }: ControllerRows) =>
  ({ server }: RequestForm): RowStore => {
    const ask = <Given>(member: Member<Given>, given: Given) => callMember(controller, member, given)
    return {
      async list() {
        const answer = list && (await ask(list, server.key()))
        return answer && rowsOf(answer)
      },
      ...(add && {
        async add(row) {
          const added = parent ? { ...row, [parent]: server.key() } : row
          const answer = await ask(add, added)
          return answer && { ...added, ...rowOf(answer) }
        },
      }),
      ...(update && { update: async (row) => ((await ask(update, row)) ? row : undefined) }),
      ...(remove && { remove: async (row) => (await ask(remove, row)) !== undefined }),
    }
  }
