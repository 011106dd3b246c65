import { ref } from 'vue'
import type { FileStore } from '../../attachments/attachments'
import { rowOf, type Row } from '../../core/api/answers'
import { createOnce } from '../../core/async/createOnce'
import { isUnconfirmed } from '../../core/async/flowActions'
import { deferErrors } from '../../core/api/networkErrors'
import { accepted } from '../../core/api/apiClient'
import type { Outcome } from '../../core/api/transport'
import { isSameValue } from '../../core/utils/values'
import { during, toast } from '../../platform/dialogs'
import { useController } from './controller'
import { createFormFactory } from './definition'
import type { FormContext, FormAdapter } from './adapter'
import type { Key, RecordApi } from './recordApi'

/** A record without a flow. Its page shows one after another. */
export interface RecordOptions {
  /** What the record's key is called. */
  key: string
  /** A record that the page neither creates nor deletes only needs `write`. */
  recordApi(context: FormContext, key: string): Pick<RecordApi, 'write'> & Partial<RecordApi>
  /** The key of the record that is shown first; by default that is a new one. */
  initialKey?(context: FormContext): unknown
  /** What the page begins with; nothing when that was not to be had. With a key it is a stored record, such as the user's own. */
  loadInitial(context: FormContext): Promise<Row | undefined>
  /** Whether `begins` looks for a stored record, of which there is at most one. The fields wait for its answer. */
  mayExist?: boolean
  files?(key: () => Key, context: FormContext): FileStore
  /** Tells of a save, where not with the usual toast. */
  notifySaved?(wasNew: boolean): unknown
  /** What stands before the server's words when it refuses a save, and which of them come first. */
  refused?: string | Parameters<typeof accepted>[1]
}

const unsupported = async (): Promise<Outcome> => ({ is: 'refused', answer: {} })
const writeOnly = { ask: unsupported, remove: unsupported, findSimilar: async () => [], newKey: () => 0 }

function keep(rules: RecordOptions, context: FormContext): FormAdapter {
  const { key, loadInitial, notifySaved = () => toast('保存成功'), refused } = rules
  const sending: RecordApi = { ...writeOnly, ...rules.recordApi(context, key) }
  const own = ref((context.chosen ?? rules.initialKey?.(context) ?? 0) as Key)
  const isNew = () => !Number(own.value)
  const isUnknown = ref(!!rules.mayExist)
  const { readRecord, ...reading } = useController(context, key, () => sending.ask(own.value))
  const plainly = { prefer: 'errorMsgTxt' } as const
  const refusal = typeof refused === 'string' ? { before: refused } : (refused ?? plainly)

  async function begin(): Promise<boolean> {
    own.value = 0
    const values = await loadInitial(context)
    if (values) context.assign(values, Object.keys(values))
    own.value = (values?.[key] ?? 0) as Key
    isUnknown.value &&= !values
    return values !== undefined
  }

  async function read(): Promise<boolean> {
    if (isNew()) return begin()
    const asked = reading.ask()
    if (await readRecord(asked)) return true
    // Who has picked a record that the server doesn't give must be able to pick another.
    const { is } = await asked
    if (is === 'lost' || !context.chosen) return false
    if (is === 'accepted') toast('没有找到这条记录')
    return begin()
  }

  /** What was sent by the tries that may have reached the server. */
  const unconfirmed: Row[] = []
  /** The key of the only possible record, where it turned up with other values. The next try updates it. */
  let existingKey = 0

  /** Takes the key of the record that holds all that such a try has sent; nothing when the server doesn't tell. */
  async function findAdded(): Promise<boolean | undefined> {
    for (const sent of unconfirmed) {
      const keys = (await sending.findSimilar(sent))?.map((row) => Number(row[key]))
      if (!keys) return
      if (rules.mayExist) existingKey = keys[0] ?? 0
      for (const other of keys.sort((a, b) => b - a).slice(0, 5)) {
        const outcome = await sending.ask(other)
        if (isUnconfirmed(outcome)) return
        const row = outcome.is === 'accepted' && rowOf(outcome.answer)
        if (!row || Object.keys(sent).some((name) => name in row && !isSameValue(row[name], sent[name])))
          continue
        own.value = other
        return true
      }
    }
    return false
  }

  const update = async () => accepted(await sending.write(own.value), refusal)

  const add = createOnce({
    isNew,
    async create() {
      const sent = context.columns()
      const outcome = await sending.write(existingKey)
      if (outcome.is === 'accepted') own.value = existingKey || Number(sending.newKey(outcome.answer)) || 0
      if (outcome.is === 'accepted' || isUnconfirmed(outcome)) unconfirmed.push(sent)
      return outcome
    },
    find: findAdded,
    update,
    onRefused: (outcome) => accepted(outcome, refusal),
  })

  /** A record can be refused for other reasons, so the list of its likes must lack it too. */
  async function isGone(): Promise<boolean | undefined> {
    const outcome = await sending.ask(own.value)
    if (isUnconfirmed(outcome)) return
    if (outcome.is === 'accepted') return !rowOf(outcome.answer)
    return (await sending.findSimilar(context.columns()))?.every((row) => !isSameValue(row[key], own.value))
  }

  /** Whether an earlier deletion may have reached the server. */
  let mayBeGone = false

  async function remove(): Promise<boolean> {
    const wasGone = mayBeGone && (await isGone())
    if (wasGone !== false) return !!wasGone
    const outcome = await sending.remove(own.value)
    mayBeGone = isUnconfirmed(outcome)
    return (mayBeGone && (await isGone())) || accepted(outcome, plainly)
  }

  return {
    files: rules.files?.(() => own.value, context),
    record: {
      ...reading,
      key: () => own.value,
      isNew: () => !isUnknown.value && isNew(),
      read,
      async save() {
        const wasNew = isNew()
        const isSaved = await during('保存中...', wasNew ? add : update)
        if (isSaved) void notifySaved(wasNew)
        return isSaved
      },
      remove: () => deferErrors(remove),
    },
  }
}

export const recordForm = createFormFactory<object, RecordOptions>({
  blank: () => ({}),
  createAdapter: (rules, context) => keep(rules, context as FormContext),
})
