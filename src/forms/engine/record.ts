import { ref } from 'vue'
import type { FileStore } from '../../attachments/attachments'
import { rowOf, rowsOf, type Answer, type Row } from '../../core/api/answers'
import { createOnce } from '../../core/async/createOnce'
import { isUnconfirmed } from '../../core/async/flowActions'
import { deferErrors } from '../../core/api/networkErrors'
import { accepted, answerOf } from '../../core/api/apiClient'
import type { Outcome } from '../../core/api/transport'
import { isSameValue } from '../../core/utils/values'
import { during, toast } from '../../platform/dialogs'
import { useController } from './controller'
import { createFormFactory } from './definition'
import type { FormContext, FormAdapter } from './adapter'
import type { Key, RecordApi } from './recordApi'

/** The options of `recordForm`. */
export interface RecordOptions {
  /** The name of the record's key. */
  key: string
  /**
   * How the record is stored: `inTable`, `byProcedure` or `byController`. An update-only page needs just
   * `write`.
   */
  recordApi(context: FormContext, key: string): Pick<RecordApi, 'write'> & Partial<RecordApi>
  /** The key of the record to show first. By default the page starts with a new one. */
  initialKey?(context: FormContext): unknown
  /** Loads the initial values; undefined means failure. If they include the key, they are a stored record. */
  loadInitial(context: FormContext): Promise<Row | undefined>
  /** Set if `loadInitial` looks up a record that exists at most once. The fields are not shown until it returns. */
  mayExist?: boolean
  /** Enables attachments by providing their store. */
  files?(key: () => Key, context: FormContext): FileStore
  /** Reports a successful save. Defaults to a toast. */
  notifySaved?(wasNew: boolean): unknown
  /** How a refused save is reported: a prefix for the server's message, or the options of `accepted`. */
  refused?: string | Parameters<typeof accepted>[1]
}

const unsupported = async (): Promise<Outcome> => ({ is: 'refused', answer: {} })
const writeOnly = {
  fetchRecord: unsupported,
  remove: unsupported,
  findSimilar: async (): Promise<Outcome> => ({ is: 'accepted', answer: {} }),
  newKey: () => 0,
}

function createAdapter(options: RecordOptions, context: FormContext): FormAdapter {
  const { key, loadInitial, notifySaved = () => toast('保存成功'), refused } = options
  const recordApi: RecordApi = { ...writeOnly, ...options.recordApi(context, key) }
  const keysIn = (answer: Answer) => rowsOf(answer).flatMap((row) => Number(row[key]) || [])
  const currentKey = ref((context.chosen ?? options.initialKey?.(context) ?? 0) as Key)
  const isNew = () => !Number(currentKey.value)
  const isUnknown = ref(!!options.mayExist)
  const { readRecord, ...loader } = useController(context, key, () => recordApi.fetchRecord(currentKey.value))
  const defaultRefusal = { prefer: 'errorMsgTxt' } as const
  const refusal = typeof refused === 'string' ? { before: refused } : (refused ?? defaultRefusal)

  async function initialize(): Promise<boolean> {
    currentKey.value = 0
    const values = await loadInitial(context)
    if (values) context.assign(values, Object.keys(values))
    currentKey.value = (values?.[key] ?? 0) as Key
    isUnknown.value &&= !values
    return values !== undefined
  }

  async function read(): Promise<boolean> {
    if (isNew()) return initialize()
    const response = loader.fetchRecord()
    if (await readRecord(response)) return true
    // If the server won't return the chosen record, fall back to a new one so that the user can choose again.
    const { is } = await response
    if (is === 'lost' || !context.chosen) return false
    if (is === 'accepted') toast('没有找到这条记录')
    return initialize()
  }

  async function similarKeys(sent: Row): Promise<number[] | undefined> {
    const answer = await answerOf(await recordApi.findSimilar(sent), defaultRefusal)
    return answer && keysIn(answer)
  }

  /** The similar records before the current attempt, if known. Only one that wasn't there can be its result. */
  let existing: readonly number[] | undefined = []
  /** The create attempts that may have reached the server, with the values sent. */
  const unconfirmed: { sent: Row; existing?: readonly number[] }[] = []
  /** With `mayExist`: the key of the one record, if it was found with other values. The next attempt updates it. */
  let existingKey = 0

  /** Looks for a record that matches such an attempt and adopts its key. Returns undefined if the lookup failed. */
  async function findAdded(): Promise<boolean | undefined> {
    for (const attempt of unconfirmed) {
      const { sent } = attempt
      const keys = await similarKeys(sent)
      if (!keys) return
      if (options.mayExist) existingKey = keys[0] ?? 0
      const added = keys.filter((other) => attempt.existing?.includes(other) === false)
      for (const other of added.sort((a, b) => b - a).slice(0, 5)) {
        const outcome = await recordApi.fetchRecord(other)
        if (isUnconfirmed(outcome)) return
        const row = outcome.is === 'accepted' && rowOf(outcome.answer)
        if (!row || Object.keys(sent).some((name) => name in row && !isSameValue(row[name], sent[name])))
          continue
        currentKey.value = other
        return true
      }
    }
    return false
  }

  const update = async () => accepted(await recordApi.write(currentKey.value), refusal)

  const add = createOnce({
    isNew,
    async prepare() {
      // If there is one at most, whatever is found later is the one.
      if (options.mayExist) return true
      const outcome = await recordApi.findSimilar(context.columns())
      existing = outcome.is === 'accepted' ? keysIn(outcome.answer) : undefined
      return outcome.is !== 'lost'
    },
    async create() {
      const sent = context.columns()
      const outcome = await recordApi.write(existingKey)
      if (outcome.is === 'accepted')
        currentKey.value = existingKey || Number(recordApi.newKey(outcome.answer)) || 0
      if (outcome.is === 'accepted' || isUnconfirmed(outcome)) unconfirmed.push({ sent, existing })
      return outcome
    },
    find: findAdded,
    update,
    onRefused: (outcome) => accepted(outcome, refusal),
  })

  /** A refused read doesn't prove deletion, so the record must also be missing from `findSimilar`. */
  async function isGone(): Promise<boolean | undefined> {
    const outcome = await recordApi.fetchRecord(currentKey.value)
    if (isUnconfirmed(outcome)) return
    if (outcome.is === 'accepted') return !rowOf(outcome.answer)
    return (await similarKeys(context.columns()))?.every((other) => other !== Number(currentKey.value))
  }

  /** Whether an earlier deletion may have reached the server. */
  let mayBeGone = false

  async function remove(): Promise<boolean> {
    const wasGone = mayBeGone && (await isGone())
    if (wasGone !== false) return !!wasGone
    const outcome = await recordApi.remove(currentKey.value)
    mayBeGone = isUnconfirmed(outcome)
    return (mayBeGone && (await isGone())) || accepted(outcome, defaultRefusal)
  }

  return {
    files: options.files?.(() => currentKey.value, context),
    record: {
      ...loader,
      key: () => currentKey.value,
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

/** Defines a form for records without a workflow. */
export const recordForm = createFormFactory<object, RecordOptions>({
  blank: () => ({}),
  createAdapter: (options, context) => createAdapter(options, context as FormContext),
})
