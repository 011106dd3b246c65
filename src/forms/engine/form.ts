import {
  computed,
  inject,
  onScopeDispose,
  provide,
  reactive,
  ref,
  watch,
  type InjectionKey,
  type Ref,
} from 'vue'
import { sendPhotos, useAttachments, type Attachments } from '../../attachments/attachments'
import { rowOf, type Row } from '../../core/api/answers'
import { useApi, type ApiClient } from '../../core/api/apiClient'
import { unlessLost } from '../../core/api/networkErrors'
import type { Outcome } from '../../core/api/transport'
import { once } from '../../core/async/once'
import { isLogin } from '../../core/auth/entrance'
import { isSameValue } from '../../core/utils/values'
import { allChecks, validationErrors, reportValidity, type ValidationError } from '../../fields/checks'
import { initialValues, labelOf, savedNames, valuesOf } from '../../fields/field'
import { createFormState, type FormState } from '../../fields/formState'
import { stack, usePage, type Page } from '../../pages/pages'
import { alert, confirm, during } from '../../platform/dialogs'
import { onScreen } from '../../platform/screen'
import { confirmDiscard, useRowList, type KeyedList, type RowOwner, type Rows } from '../../rows/rowList'
import { isOwnOpinion } from '../../workflow/opinion'
import { describeEdits } from './concurrentEdits'
import type { PageDefinition } from './definition'
import {
  defaultLabels,
  type Flow,
  type FormKind,
  type RecordStore,
  type Step,
  type StepKind,
} from './adapter'
import { blocked, type GuardPoint } from './guards'
import { lockOf, locksOf, type Locked } from './lock'
import { useStored } from './stored'

/** A form at run time: what its components, hooks and guards receive. */
export interface Form<R = Row, Lists = Record<string, Rows>> extends Pick<
  RowOwner,
  'key' | 'embedded' | 'formType' | 'isStillOpen'
> {
  definition: PageDefinition
  labels: typeof defaultLabels
  page: Page
  api: ApiClient
  /** The reactive record, including its header. */
  record: R
  formState: FormState
  store: RecordStore
  flow?: Flow
  files?: Attachments
  /** The row lists by name. */
  lists: Lists
  /** The active tab: a list's name, or main, section, files, ideas, log or chart. */
  tab: Ref<string>
  /** Switches to the tab that holds a list. */
  showList(name: string): void
  /** Saves and steps are ignored until the form is `ready`. */
  phase: Ref<'loading' | 'ready' | 'failed'>
  isNew: Ref<boolean>
  /** Which parts are read-only. Rows and attachments are locked until the record is saved. */
  locked: Ref<Locked>
  /** Whether the rows of a list can be changed. */
  isEditable(list: KeyedList): boolean
  /** Whether the `afterSave` request is still outstanding. */
  unfinished: Ref<boolean>
  /** Whether a save or a step is in progress. */
  busy: Ref<boolean>
  /** Whether there are unsaved changes. */
  isDirty(): boolean
  /** Marks fields as saved that the server has stored by another request than a save. */
  markSaved(...names: string[]): void
  /** Loads the record; also the retry after a failed load. */
  open(): Promise<void>
  save(): Promise<void>
  saveSection(): Promise<void>
  /** Saves pending changes, runs the step's guards and then the step. */
  runStep(step: Pick<Step, 'kind' | 'run'>): Promise<void>
  /** Switches a form without a flow to another record. Like "back", it confirms before discarding changes. */
  showRecord(chosen: RecordSelection): Promise<void>
  /** Deletes the record of a form without a flow, then shows `next`. */
  remove(next: RecordSelection): Promise<void>
}

/** The record to show: a stored one by `key`, or else a new one with the given `values`. */
export interface RecordSelection {
  key?: string | number
  values?: Row
}

/** Before these steps the record must pass its checks. Before any other the user may give up what doesn't. */
const stepsOfCompleteRecords = new Set<StepKind>(['next', 'over', 'HqYes', 'HqNo'])
/** These list the next steps, which can depend on what is stored. Any other asks for confirmation before it saves. */
const stepsByRecord = new Set<StepKind>(['next', 'over'])

const formKey: InjectionKey<Form> = Symbol('form')

/** Returns the enclosing form, for custom components. */
export const injectForm = () => inject(formKey) as Form

/** Drives one record on its page: loading, editing, saving and workflow steps. */
export function useForm(
  definition: PageDefinition,
  kind: FormKind<object, object>,
  chosen: RecordSelection,
  show: (chosen: RecordSelection) => void,
): Form {
  const page = usePage()
  const api = kind.api ?? useApi()
  const { fields, section, periods = [] } = definition
  const everyField = { ...section?.fields, ...fields }
  const record: Row = reactive({ ...kind.blank(), ...initialValues(everyField), ...chosen.values })
  const columnNames = savedNames(fields)
  /**
   * Updates what follows from a field or a list, and returns whether that has changed. A result that can't be calculated
   * replaces nothing.
   */
  function derive(name: string): boolean {
    if (!definition.derive) return false
    const before = valuesOf(record, columnNames)
    definition.derive(form, name)
    for (const column of columnNames) if (Number.isNaN(record[column])) record[column] = before[column]
    return columnNames.some((column) => !isSameValue(record[column], before[column]))
  }
  const stored = useStored(record, everyField, (name) => name in fields && derive(name))
  const formState = createFormState({ page, api }, record, {
    periods,
    loaded: () => loading,
    isChanged: stored.isChanged,
    recalculate: (changed) => stored.recalculate(isNew.value, changed),
    onChange(name, others) {
      stored.touch(name, others)
      // Only the first save stores the header, so what a hook proposes for it later, such as a title, is dropped.
      const header = flow?.sendsHeader() ? {} : valuesOf(record, Object.keys(flow?.header ?? {}))
      if (name in fields) {
        derive(name)
        definition.onChange?.(form, name)
      }
      Object.assign(record, header)
    },
  })

  const adapter = kind.createAdapter(definition, {
    page,
    api,
    fields,
    record,
    formState,
    chosen: chosen.key,
    assign: (row, names) => stored.assign(row, names),
    values: () => ({ ...stored.values(), ...definition.extraColumns?.(form) }),
    columns: () => ({
      ...valuesOf(stored.values(), definition.columns ?? savedNames(fields)),
      ...definition.extraColumns?.(form),
    }),
    hasOpenRow: () => Object.values(lists).some(({ editing }) => editing.value),
    beforeSend: () => passesGuards('send'),
    afterSend: async () => definition.afterNext?.(form),
  })
  const { record: store, flow } = adapter
  const files = adapter.files && useAttachments(page, adapter.files)
  const lists: Form['lists'] = {}
  const tab = ref('main')
  // Show the tab of the invalid field. This is a watcher because field errors can also come from the server.
  watch(
    () => formState.validation.focused,
    (name) => name && (tab.value = section?.fields[name] && !definition.onePage ? 'section' : 'main'),
  )
  const showList = (name: string) => void (tab.value = definition.onePage ? 'main' : name)

  const phase: Form['phase'] = ref('loading')
  const isNew = computed(store.isNew)
  const wasSaved = ref(false)
  const createdAs = ref<string>()
  const locks = { ...adapter.lock, ...locksOf(definition.lock) }
  const hasLock = !!(definition.lock ?? adapter.lock?.record)
  const ruleLocks = computed(() => {
    const flowState = {
      status: flow?.status() ?? '',
      ideas: flow?.ideas() ?? [],
      applicant: flow?.applicant().name ?? '',
    }
    const history = { wasSaved: wasSaved.value, createdAs: createdAs.value }
    return lockOf({ ...flowState, ...history, record, extras: page.extras }, locks)
  })
  const unfinished = computed(
    () => !isNew.value && !ruleLocks.value.record && !!definition.afterSave?.isMissing(form),
  )
  const isComplete = computed(() => !isNew.value && !unfinished.value)
  const locked = computed(() =>
    isComplete.value ? ruleLocks.value : { ...ruleLocks.value, rows: true, files: true, upload: true },
  )

  const allFields = { ...flow?.header, ...everyField }
  /** The fields that a save sends now. Only these can be unsaved. */
  function sentNames() {
    // Display-only header fields never count as edits: the request's number may arrive during the first save.
    const header = Object.entries(flow?.header ?? {}).filter(([, { is }]) => is !== 'display')
    return [...(flow?.sendsHeader() ? header.map(([name]) => name) : []), ...columnNames]
  }
  const sectionNames = Object.keys(section?.fields ?? {})
  const isRecordDirty = () => !!store.save && !locked.value.record && stored.isDirty(sentNames())
  const isDirty = () =>
    isRecordDirty() || stored.isDirty(sectionNames) || Object.values(lists).some((list) => list.isDirty())

  /** Some servers create rows together with the record. */
  const loadLists = () => [...Object.values(lists), files].forEach((list) => void list?.load())

  let loading: Promise<boolean>
  const open = once(async () => {
    phase.value = 'loading'
    // A new form is usable before its applicant has loaded, so it is painted first.
    loading = isNew.value ? onScreen().then(store.read) : store.read()
    phase.value = (await loading) ? 'ready' : 'failed'
    if (phase.value !== 'ready') return
    if (!isNew.value) loadLists()
    void definition.onLoad?.(form)
  })

  /** Runs the guards for a point, up to the first that objects. */
  async function passesGuards(point: GuardPoint): Promise<boolean> {
    for (const guard of [definition.before?.[point] ?? []].flat()) {
      const error = await guard(form)
      if (error && error !== blocked) await alert(error)
      if (error) return false
    }
    return true
  }

  async function report(errors: readonly ValidationError[]): Promise<boolean> {
    const field = allFields[errors[0]?.field ?? '']
    // Below a step page, an error beside its field can't be seen.
    if (kind.inlineErrorsOnly && field && stack.at(-1) !== page)
      await alert(`${labelOf(field)}：${errors[0]?.message}`)
    return reportValidity(formState, errors, kind.inlineErrorsOnly)
  }

  async function isValid(): Promise<boolean> {
    stored.recalculate(isNew.value)
    const errors = validationErrors(allFields, allChecks(fields, definition.checks), formState, form)
    if (errors.length) tab.value = 'main'
    return (await report(errors)) && passesGuards('save')
  }

  /** Format errors in the user's input block even a save that skips the checks. */
  function isWellFormed() {
    stored.recalculate(isNew.value)
    return report(validationErrors(everyField, [], formState, form))
  }

  const isEditable = ({ editable }: KeyedList) =>
    editable ? !locked.value.record && editable(form) : !locked.value.rows

  /** Reads the status again: the request may have been sent on or ended elsewhere, which can lock it. */
  const readStatus = async () => (hasLock ? flow?.readStatus?.() : undefined)

  /** Whether a save ended because of what others have done, which the user has to look at first. */
  let wasInterrupted = false

  /** Whether the status that was just read leaves the user's changes possible. Otherwise they are told. */
  async function isStillOpen(status: Outcome | undefined, isOpen: () => boolean): Promise<boolean> {
    if (status?.is === 'lost') return false
    if (!status || isOpen()) return true
    wasInterrupted = true
    void flow?.buttons?.load()
    await alert(`单据状态已变为“${flow?.status()}”，不能再修改`)
    return false
  }

  /** A save sends every column, so concurrent edits are merged first. Returns whether to go on saving. */
  async function isCurrent(
    part: 'record' | 'rows',
    sent: readonly string[],
    recheck?: typeof isValid,
  ): Promise<boolean> {
    if (isNew.value) return true
    const [outcome, status] = await during('保存中...', () =>
      Promise.all([store.fetchRecord?.(), readStatus()]),
    )
    if (!(await isStillOpen(status, () => !ruleLocks.value[part]))) return false
    const row = outcome?.is === 'accepted' && rowOf(outcome.answer)
    if (!row) return outcome?.is !== 'lost'
    const compared = { ...(flow?.sendsHeader() && flow.header), ...everyField }
    const edits = describeEdits(stored.merge(row, compared), compared, sent, formState)
    if (!edits.length) return true
    wasInterrupted = !(await confirm(['单据已被他人修改', ...edits].join('\n'), '继续保存', '先看看'))
    return !wasInterrupted && (recheck?.() ?? true)
  }

  /** `checks` is false for a save that skips them; `quiet` omits the success message. */
  async function write({ quiet = false, checks = true } = {}): Promise<boolean> {
    const [wasNew, wasComplete] = [isNew.value, isComplete.value]
    const sent = sentNames()
    const goesOn = await isCurrent('record', sent, checks ? isValid : undefined)
    if (goesOn) await definition.beforeSave?.(form)
    const isSaved = goesOn && (await stored.saving(sent, async () => !!(await store.save?.({ quiet }))))
    wasSaved.value ||= isSaved
    if (wasNew && !isNew.value) createdAs.value = flow?.status() ?? ''
    // The hooks below may change the record, which must not count as unsaved input. What the user types does.
    if (isSaved) stored.isTouched.value = stored.isDirty([...sentNames(), ...sectionNames])
    if (!isSaved) void definition.onSaveFailed?.(form)
    // A failed save may still have created the record, though without the latest changes.
    if (isSaved || wasNew !== isNew.value) await definition.onSaved?.(form, wasNew)
    if (isSaved && unfinished.value) await definition.afterSave?.send(form)
    if (!wasComplete && isComplete.value) loadLists()
    return isSaved && isComplete.value
  }

  const writeSection = async () =>
    (await isWellFormed()) &&
    (await isCurrent('rows', sectionNames)) &&
    stored.saving(
      sectionNames,
      async () => !!(await during('保存中...', async () => section?.save(form, stored.values()))),
    )

  /** Runs a task on each row that is being edited, on its tab. Where it fails, that tab stays open. */
  async function forOpenRows(task: (list: Rows) => Promise<boolean>): Promise<boolean> {
    for (const [name, list] of Object.entries(lists)) {
      if (!list.isDirty()) continue
      const openTab = tab.value
      showList(name)
      if (!(await task(list))) return false
      tab.value = openTab
    }
    return true
  }

  /** Whether everything unsaved can be saved. Otherwise the errors are shown. */
  const canSaveAll = async () =>
    (!isRecordDirty() || (await isValid())) &&
    (await forOpenRows((list) => list.validate())) &&
    (!stored.isDirty(sectionNames) || (await isWellFormed()))

  /** Saves unsaved rows, the section and pending photos, each as its own button would. */
  async function saveParts(): Promise<boolean> {
    for (const list of Object.values(lists)) if (!list.isDirty()) list.cancel()
    return (
      (await forOpenRows((list) => list.save())) &&
      (!stored.isDirty(sectionNames) || (await writeSection())) &&
      sendPhotos(page)
    )
  }

  /** Makes sure that the user has seen the rows as the approver will, including any duplicates. */
  async function reviewAddedRows(): Promise<boolean> {
    for (const [name, list] of Object.entries(lists)) {
      const error = await during('', list.checkAdded)
      if (!error) continue
      showList(name)
      await alert(error)
      return false
    }
    return true
  }

  const saveRecord = async () =>
    (!isNew.value && !isRecordDirty()) || ((await isValid()) && write({ quiet: true }))

  /** Saves the record and its parts. Saved or reloaded rows can change the record again, such as a total. */
  const saveAll = async (kind: StepKind, save: () => Promise<boolean>) =>
    (await save()) && (await saveParts()) && (kind !== 'next' || (await reviewAddedRows())) && save()

  /** For steps that need no complete record: the user may give up what can't be saved, but not what got lost. */
  async function saveOrDiscard(kind: StepKind): Promise<boolean> {
    if (!(await sendPhotos(page))) return false
    wasInterrupted = false
    const isSaved = await unlessLost(() => saveAll(kind, saveRecord))
    if (isSaved !== false || wasInterrupted || isLogin(stack.at(-1)?.path)) return !!isSaved
    return confirm('还有修改没有保存，放弃后继续办理吗？', '放弃修改', '返回修改')
  }

  /** Saves what is unsaved when the step is sent, which may be long after its button was tapped. */
  let saveForStep: (() => Promise<boolean>) | undefined
  page.answers.beforeStep = async () => (await saveForStep?.()) ?? true

  async function runStep({ kind, run }: Pick<Step, 'kind' | 'run'>) {
    // An earlier step may have succeeded without confirmation.
    if (flow && !(await flow.flowActions.isFree())) return
    if (isNew.value && definition.unsavedMessage) return alert(definition.unsavedMessage)
    const savesLast = !isNew.value && definition.saveBefore?.includes(kind)
    const save = () => saveAll(kind, async () => savesLast || saveRecord())
    const needsRecord = stepsOfCompleteRecords.has(kind)
    saveForStep = kind === 'Del' ? undefined : needsRecord ? save : () => saveOrDiscard(kind)
    if (needsRecord && !(await (stepsByRecord.has(kind) ? save() : canSaveAll()))) return
    if (!(await passesGuards(kind))) return
    if (kind === 'next' && unfinished.value) await definition.afterSave?.send(form)
    if (kind === 'next' && unfinished.value) return
    if (savesLast && !((await isWellFormed()) && (await write({ quiet: true, checks: false })))) return
    await run()
  }

  async function remove(next: RecordSelection) {
    if (await during('删除中...', async () => (await passesGuards('Del')) && store.remove?.())) show(next)
    // The record remains, but its rows may already have been deleted.
    else loadLists()
  }

  /** Runs one action at a time, across all buttons. */
  const runAction = once(async (action: () => Promise<unknown>) => phase.value === 'ready' && action())

  const removeBackGuard = page.beforeBack(async () => {
    const list =
      lists[tab.value] ?? Object.values(lists).find((list) => definition.onePage && list.isEditing())
    if (list?.isEditing()) {
      if (!list.isDirty() || (await confirmDiscard())) list.cancel()
      return false
    }
    const wasDone = await flow?.flowActions.wasDone()
    if (flow && wasDone === undefined) return confirm('还不知道是否已经办理成功，仍要离开吗？')
    if (wasDone) return false
    if (isDirty() || (flow && isOwnOpinion(flow.opinion))) return confirmDiscard()
    return !unfinished.value || confirm('保存还没有完成，仍要离开吗？')
  })
  onScopeDispose(removeBackGuard)

  const form: Form = {
    definition,
    labels: { ...defaultLabels, ...adapter.labels, ...definition.labels },
    page,
    api,
    record,
    formState,
    store,
    key: store.key,
    embedded: store.embedded,
    formType: store.formType,
    flow,
    files,
    lists,
    tab,
    showList,
    phase,
    isNew,
    locked,
    isEditable,
    isStillOpen: async (list) => isStillOpen(await readStatus(), () => isEditable(list)),
    unfinished,
    busy: runAction.busy,
    isDirty,
    markSaved: (...names) => stored.assign(valuesOf(record, names), names),
    open,
    save: () =>
      runAction(async () =>
        locked.value.record ? alert(definition.lockedMessage ?? '') : (await isValid()) && write(),
      ),
    saveSection: () => runAction(async () => (await writeSection()) && void alert('保存成功')),
    runStep: (step) => runAction(() => runStep(step)),
    remove: (next) => runAction(() => remove(next)),
    async showRecord(chosen) {
      if (await page.confirmLeave()) show(chosen)
    },
  }
  for (const [name, list] of Object.entries(definition.lists)) {
    lists[name] = useRowList(form, list, () => {
      // A new total counts as an edit, so that the next step saves it.
      if (!locked.value.rows && derive(name)) stored.isTouched.value = true
    })
  }
  provide(formKey, form)
  void open()
  return form
}
