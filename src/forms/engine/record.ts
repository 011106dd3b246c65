import { ref } from 'vue'
import { newKeyOf, rowOf, type Row } from '../../core/answers'
import { isDoubtful } from '../../core/deeds'
import { accepted, answerOf } from '../../core/office'
import { rowsWhere, type Condition } from '../../core/queries'
import { alert, during, toast } from '../../platform/dialogs'
import type { Author } from '../../rows/stores'
import { formsOf } from './definition'
import type { Basis, Keeping, RecordStore } from './keeping'

/** A record without a flow, or lists alone. */
export const recordForm = formsOf<object, { keeping(basis: Basis): Keeping }>({
  blank: () => ({}),
  keep: ({ keeping }, basis) => keeping(basis as Basis),
})

interface TableRecord {
  table: string
  key: string
  author?: Author
  /** Fills what a new record begins with; tells whether that was to be had. */
  begins?(basis: Basis): Promise<boolean>
  /** What finds a new record again whose answer was lost. */
  knownBy(record: Row): readonly Condition[]
}

/** A row of a table of the record service, whose key travels first among its columns. */
export function tableRecord(
  basis: Basis,
  { table, key, author = { NotSaveUserInfo: true }, begins, knownBy }: TableRecord,
) {
  const { office, record } = basis
  const own = ref(basis.chosen ?? 0)
  const place = () => ({ TableName: table, PKFieldName: key, BuzPKID: own.value })
  const json = () => JSON.stringify({ [key]: own.value, ...basis.columns() })
  const ask = () => office.newauth('singlequery_url', place())
  const refusal = { before: '保存主单数据失败,' }
  const update = async () =>
    accepted(await office.newauth('buzupdate_url', { ...place(), BuzJSON: json() }), refusal)

  /** What finds the record of an earlier try that may have reached the server. */
  let doubted: readonly Condition[] | undefined

  /** Takes the newest such record for this one; tells whether the server has answered. */
  async function lookFor(conditions: readonly Condition[]) {
    const rows = await rowsWhere(office, table, conditions)
    own.value = Math.max(0, ...(rows ?? []).map((row) => Number(row[key])))
    return rows !== undefined
  }

  async function add() {
    if (doubted && !(await lookFor(doubted))) return false
    if (own.value) return update()
    const outcome = await office.newauth('buzadd_url', {
      BuzData: [{ TableName: table, BuzJSON: json(), PKFieldName: key }],
      ...author,
    })
    if (outcome.is === 'accepted') own.value = newKeyOf(outcome.answer, key) ?? 0
    if (!own.value && (outcome.is === 'accepted' || isDoubtful(outcome)))
      await lookFor((doubted = knownBy(record)))
    if (!own.value) await accepted(outcome, refusal)
    return !!own.value
  }

  return {
    key: () => own.value,
    isNew: () => !own.value,
    ask,
    async read() {
      if (!own.value) return (await begins?.(basis)) ?? true
      const answer = await answerOf(await ask(), { first: 'errorMsgTxt' })
      const row = answer && rowOf(answer)
      if (row) basis.take(row)
      return row !== undefined
    },
    async save() {
      const wasNew = !own.value
      const isSaved = await during('保存中...', wasNew ? add : update)
      if (isSaved) void (wasNew ? alert : toast)('保存成功')
      return isSaved
    },
    remove: async () => accepted(await office.newauth('buzdelete_url', place()), { first: 'errorMsgTxt' }),
  } satisfies RecordStore
}
