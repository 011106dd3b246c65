import { ref } from 'vue'
import type { FileStore } from '../../attachments/attachments'
import type { Row } from '../../core/api/answers'
import { createOnce } from '../../core/async/createOnce'
import { deferErrors } from '../../core/api/networkErrors'
import { acceptedOrAlert } from '../../core/api/apiClient'
import { acceptedRow, acceptedRows, isUnconfirmed, type Outcome } from '../../core/api/transport'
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
  /** How a refused save is reported: a prefix for the server's message, or the options of `acceptedOrAlert`. */
  refused?: string | Parameters<typeof acceptedOrAlert>[1]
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
  const keysIn = (outcome: Outcome) => acceptedRows(outcome).flatMap((row) => Number(row[key]) || [])
  const currentKey = ref((context.chosen ?? options.initialKey?.(context) ?? 0) as Key)
  const hasNoKey = () => !Number(currentKey.value)
  const isUnknown = ref(!!options.mayExist)
  const { readRecord, ...loader } = useController(context, key, () => recordApi.fetchRecord(currentKey.value))
  const defaultRefusal = { prefer: 'errorMsgTxt' } as const
  const refusal = typeof refused === 'string' ? { before: refused } : (refused ?? defaultRefusal)

  const update = async () => acceptedOrAlert(await recordApi.write(currentKey.value), refusal)

  async function initialize(): Promise<boolean> {
    currentKey.value = 0
    const values = await loadInitial(context)
    if (values) context.assign(values, Object.keys(values))
    currentKey.value = (values?.[key] ?? 0) as Key
    isUnknown.value &&= !values
    return values !== undefined
  }

  async function read(): Promise<boolean> {
    if (hasNoKey()) return initialize()
    const response = loader.fetchRecord()
    if (await readRecord(response)) return true
    // If the server won't return the chosen record, fall back to a new one so that the user can choose again.
    const { is } = await response
    if (is === 'lost' || !context.chosen) return false
    if (is === 'accepted') toast('没有找到这条记录')
    return initialize()
  }

  const add = createOnce({
    isNew: hasNoKey,
    async prepare() {
      const sent = context.columns()
      // A similar record that was there before can't be the result. If there is one at most, whatever is found is the one.
      const outcome = options.mayExist ? undefined : await recordApi.findSimilar(sent)
      return outcome?.is !== 'lost' && { sent, existing: outcome ? keysIn(outcome) : [] }
    },
    async create() {
      const outcome = await recordApi.write(0)
      if (outcome.is === 'accepted') currentKey.value = Number(recordApi.newKey(outcome.answer)) || 0
      return outcome
    },
    async find({ sent, existing }) {
      const similar = await recordApi.findSimilar(sent)
      if (!(await acceptedOrAlert(similar, defaultRefusal))) return undefined
      const added = keysIn(similar).filter((other) => !existing.includes(other))
      for (const other of added.sort((a, b) => b - a).slice(0, 5)) {
        const outcome = await recordApi.fetchRecord(other)
        if (isUnconfirmed(outcome)) return undefined
        const row = acceptedRow(outcome)
        const isDifferent = (name: string) => !!row && name in row && !isSameValue(row[name], sent[name])
        if (!row || (!options.mayExist && Object.keys(sent).some(isDifferent))) continue
        currentKey.value = other
        return true
      }
      return false
    },
    update,
    onRefused: (outcome) => acceptedOrAlert(outcome, refusal),
  })

  /** Whether the record was deleted. A server that refuses to show it may refuse everything, so the list decides then. */
  async function isGone(): Promise<boolean> {
    const read = await recordApi.fetchRecord(currentKey.value)
    if (read.is !== 'refused') return read.is === 'accepted' && !acceptedRow(read)
    const listed = await recordApi.findSimilar(context.columns())
    return listed.is === 'accepted' && !keysIn(listed).includes(Number(currentKey.value))
  }

  async function remove(): Promise<boolean> {
    const outcome = await recordApi.remove(currentKey.value)
    if (outcome.is === 'accepted') return true
    // The answer may be lost, or refuse a request that the browser has sent twice.
    return (await isGone()) || acceptedOrAlert(outcome, defaultRefusal)
  }

  return {
    files: options.files?.(() => currentKey.value, context),
    record: {
      ...loader,
      key: () => currentKey.value,
      isNew: () => !isUnknown.value && hasNoKey(),
      read,
      async save({ quiet }) {
        const wasNew = hasNoKey()
        const isSaved = await during('保存中...', wasNew ? add : update)
        if (isSaved && !quiet) void notifySaved(wasNew)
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
