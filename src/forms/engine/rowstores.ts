import { newKeyOf, outParameters, rowOf, rowsOf, type Row } from '../../core/answers'
import { callController } from '../../core/firstserver'
import { GetPKID } from '../../core/keys'
import { accepted, answerOf } from '../../core/office'
import { functionCall, ofColumns, type Parameter } from '../../core/procedures'
import { alert } from '../../platform/dialogs'
import { savedValues } from './fields'
import type { RequestForm } from './form'
import type { RowList, RowStore } from './rowlist'

/** How the rows of a list hang on their record. */
interface Hanging {
  /** The column with the key of the record. */
  parent: string
  /** Whether the rows come in the order of their keys. */
  ordered?: boolean
}

interface RecordRows extends Hanging {
  /** Whether rows travel without their key. */
  keyless?: boolean
  /** What is said about the user when a row is added. */
  author?: { UseOAuthInfoToSave?: false; NotSaveUserInfo?: true }
}

const refusal = { first: 'errorMsgTxt' } as const

/** The rows of a server table that belong to a record. */
export async function listRows(
  { office, server }: RequestForm,
  { table, key }: RowList,
  { parent, ordered }: Hanging,
) {
  const outcome = await office.newauth('listquery_url', {
    TableName: table,
    SQLQueryFields: [{ FieldName: parent, OP: '=', Value: server.key(), FieldType: 'int' }],
    ...(ordered && { OrderFields: [{ OrderColName: key, ASC: 'true', FieldType: 'int' }] }),
  })
  return outcome.is === 'accepted' ? rowsOf(outcome.answer) : undefined
}

/** Rows that the record service keeps. */
export const recordRows =
  ({ keyless, author = { UseOAuthInfoToSave: false, NotSaveUserInfo: true }, ...hanging }: RecordRows) =>
  (form: RequestForm, list: RowList): Required<Omit<RowStore, 'newKey'>> => {
    const { table: TableName, key: PKFieldName, fields } = list
    const { office, server } = form
    /** A row travels with its own fields and not with what else was read of it. */
    const json = (row: Row) =>
      JSON.stringify({
        ...(!keyless && { [PKFieldName]: row[PKFieldName] }),
        [hanging.parent]: server.key(),
        ...savedValues(fields, row),
      })
    return {
      list: () => listRows(form, list, hanging),
      async add(row) {
        const outcome = await office.newauth('buzadd_url', {
          BuzData: [{ TableName, PKFieldName, BuzJSON: json(row) }],
          ...author,
        })
        const answer = await answerOf(outcome, refusal)
        return answer && { ...row, [PKFieldName]: newKeyOf(answer, PKFieldName) }
      },
      async update(row) {
        const BuzPKID = row[PKFieldName]
        const change = { TableName, PKFieldName, BuzJSON: json(row), BuzPKID }
        return (await accepted(await office.newauth('buzupdate_url', change), refusal)) ? row : undefined
      },
      async remove(row) {
        const BuzPKID = row[PKFieldName]
        return accepted(await office.newauth('buzdelete_url', { TableName, PKFieldName, BuzPKID }), refusal)
      },
    }
  }

interface ProcedureRows extends Hanging {
  /** The procedure that adds a row, or changes the one that has its key. */
  save: string
  /** What it is handed of the row, in its order. */
  columns: Readonly<Record<string, Parameter[1]>>
  /** Whether it leaves out who has saved the row. */
  anonymous?: boolean
  /** What is said when it has not saved the row. */
  refused: string
  /** The procedure that deletes a row by its key. */
  remove: string
  /** Runs after each answer of a procedure, also when a row was not saved. */
  answered?(): unknown
}

/** Rows that procedures of the server keep, because each of them takes something from a budget or a stock. */
export const procedureRows =
  ({ save, columns, anonymous, refused, remove, answered, ...hanging }: ProcedureRows) =>
  (form: RequestForm, list: RowList): Required<RowStore> => {
    const { office, server } = form
    const { key } = list
    async function write(row: Row) {
      const kept = { ...row, [hanging.parent]: server.key() }
      const outcome = await office.newauth('funcnonequery_url', {
        ...functionCall(save, ofColumns(columns, kept)),
        ...(anonymous && { NotSaveUserInfo: true }),
      })
      const answer = await answerOf(outcome, refusal)
      if (!answer) return
      void answered?.()
      if (Number(outParameters(answer).out_result) === 1) return kept
      await alert(refused)
    }
    return {
      list: () => listRows(form, list, hanging),
      async newKey() {
        const drawn = await GetPKID(office, key)
        if (drawn) return drawn
        await alert('没有取得明细编号，请稍后再保存')
      },
      add: write,
      update: write,
      async remove(row) {
        const call = functionCall(remove, ofColumns({ [key]: 'int' }, row))
        if (!(await accepted(await office.newauth('funcnonequery_url', call), refusal))) return false
        void answered?.()
        return true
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
  return answerOf(await callController(controller, name, hands ? hands(given) : given), refusal)
}

/** Rows that a module's controller of the first generation keeps. */
export const controllerRows =
  (controller: string, { parent, list, add, update, remove }: ControllerRows) =>
  ({ server }: RequestForm): RowStore => {
    return {
      async list() {
        const answer = list && (await callMember(controller, list, server.key()))
        return answer && rowsOf(answer)
      },
      ...(add && {
        async add(row) {
          const added = parent ? { ...row, [parent]: server.key() } : row
          const answer = await callMember(controller, add, added)
          return answer && { ...added, ...rowOf(answer) }
        },
      }),
      ...(update && {
        update: async (row) => ((await callMember(controller, update, row)) ? row : undefined),
      }),
      ...(remove && { remove: async (row) => (await callMember(controller, remove, row)) !== undefined }),
    }
  }
