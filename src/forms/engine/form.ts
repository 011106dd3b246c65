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
import { once } from '../../core/async/once'
import { allChecks, validationErrors, reportValidity } from '../../fields/checks'
import { initialValues, savedNames, valuesOf } from '../../fields/field'
import { createFormState, type FormState } from '../../fields/formState'
import { usePage, type Page } from '../../pages/pages'
import { alert, confirm, during } from '../../platform/dialogs'
import { confirmDiscard, useRowList, type RowOwner, type Rows } from '../../rows/rowList'
import { isOwnOpinion } from '../../workflow/opinion'
import type { GuardPoint, PageDefinition } from './definition'
import { defaultLabels, type Flow, type FormKind, type RecordStore, type Step } from './adapter'
import { lockOf, locksOf, type Locked } from './lock'
import { useStored } from './stored'

/** A record on its page, as the parts of the page and the form's own rules know it. */
export interface Form<R = Row, Lists = Record<string, Rows>> extends Pick<
  RowOwner,
  'key' | 'embedded' | 'formType'
> {
  definition: PageDefinition
  labels: typeof defaultLabels
  page: Page
  api: ApiClient
  /** The record and its header, as the page shows them. */
  record: R
  formState: FormState
  store: RecordStore
  flow?: Flow
  files?: Attachments
  /** The rows under the record, by the names of their lists. */
  lists: Lists
  /** The tab in front: a list's name, or main, section, files, ideas, log, chart. */
  tab: Ref<string>
  /** Brings the tab with a list to the front. */
  showList(name: string): void
  /** Nothing is written before the page has read what it stands on. */
  phase: Ref<'loading' | 'ready' | 'failed'>
  isNew: Ref<boolean>
  /** What can't be changed. Rows and attachments need a saved record. */
  locked: Ref<Locked>
  /** Whether the server has not yet taken all that belongs to a save. */
  unfinished: Ref<boolean>
  /** Whether a save or a step is under way. */
  busy: Ref<boolean>
  /** Whether leaving would lose something that the user has entered. */
  isDirty(): boolean
  open(): Promise<void>
  save(): Promise<void>
  saveSection(): Promise<void>
  /** Saves what is unsaved, asks the guards of the step's way, and runs it. */
  runStep(step: Pick<Step, 'kind' | 'run'>): Promise<void>
  /** Shows another record, or a new one with some values, on a page without a flow. Asks what the back key asks. */
  showRecord(chosen: RecordSelection): Promise<void>
  /** Deletes the record of such a page, which then shows the next. */
  remove(next: RecordSelection): Promise<void>
}

export interface RecordSelection {
  key?: string | number
  values?: Row
}

const formKey: InjectionKey<Form> = Symbol('form')

/** The form that a module's own component stands on. */
export const injectForm = () => inject(formKey) as Form

/** The life of one record on its page: opening, filling in, saving, and its way through the workflow. */
export function useForm(
  definition: PageDefinition,
  kind: FormKind<object, object>,
  chosen: RecordSelection,
  show: (chosen: RecordSelection) => void,
): Form {
  const page = usePage()
  const api = kind.api ?? useApi()
  const { fields, section, periods } = definition
  const everyField = { ...section?.fields, ...fields }
  const record: Row = reactive({ ...kind.blank(), ...initialValues(everyField), ...chosen.values })
  const derive = (name: string): unknown => name in fields && definition.derive?.(form, name)
  const stored = useStored(record, everyField, derive)
  const formState = createFormState({ page, api }, record, {
    periods,
    loaded: () => loading,
    onChange(name) {
      stored.isTouched.value = true
      derive(name)
      if (name in fields) definition.onChange?.(form, name)
    },
  })

  const keeping = kind.createAdapter(definition, {
    page,
    api,
    record,
    formState,
    chosen: chosen.key,
    assign: (row, names = savedNames(everyField)) => stored.assign(row, names),
    values: stored.values,
    columns: () => ({
      ...valuesOf(stored.values(), definition.columns ?? savedNames(fields)),
      ...definition.extraColumns?.(form),
    }),
    hasOpenRow: () => Object.values(lists).some(({ editing }) => editing.value),
    beforeSend: () => before('send'),
    afterSend: async () => definition.afterNext?.(form),
  })
  const { record: store, flow } = keeping
  const files = keeping.files && useAttachments(page, keeping.files)
  const lists: Form['lists'] = {}
  const tab = ref('main')
  // The server, too, may object to a field.
  watch(
    () => formState.validation.focused,
    (name) => name && (tab.value = section?.fields[name] && !definition.onePage ? 'section' : 'main'),
  )
  const showList = (name: string) => void (tab.value = definition.onePage ? 'main' : name)

  const phase: Form['phase'] = ref('loading')
  const isNew = computed(store.isNew)
  const wasSaved = ref(false)
  const locks = { ...keeping.lock, ...locksOf(definition.lock) }
  const closing = computed(() => {
    const handling = {
      status: flow?.status() ?? '',
      ideas: flow?.ideas() ?? [],
      applicant: flow?.applicant().name ?? '',
    }
    return lockOf({ ...handling, wasSaved: wasSaved.value, record, extras: page.extras }, locks)
  })
  const unfinished = computed(
    () => !isNew.value && !closing.value.record && !!definition.afterSave?.isMissing(form),
  )
  const isComplete = computed(() => !isNew.value && !unfinished.value)
  const closed = computed(() =>
    isComplete.value ? closing.value : { ...closing.value, rows: true, files: true, upload: true },
  )

  const mainFields = { ...flow?.header, ...fields }
  // What the header only shows is no change of the user's: the request's number may arrive during the first save.
  const mainNames = Object.keys(mainFields).filter(
    (name) => name in fields || mainFields[name]?.is !== 'shown',
  )
  const sectionNames = Object.keys(section?.fields ?? {})
  const isRecordDirty = () => !!store.save && !closed.value.record && stored.isDirty(mainNames)
  const isDirty = () =>
    isRecordDirty() ||
    (unfinished.value && stored.isTouched.value) ||
    stored.isDirty(sectionNames) ||
    Object.values(lists).some((list) => list.isDirty())

  /** Some servers create rows together with the record. */
  const loadLists = () => [...Object.values(lists), files].forEach((list) => void list?.load())

  let loading: Promise<boolean>
  const open = once(async () => {
    phase.value = 'loading'
    loading = store.read()
    phase.value = (await loading) ? 'ready' : 'failed'
    if (phase.value !== 'ready') return
    if (!isNew.value) loadLists()
    void definition.onLoad?.(form)
  })

  /** Tells whether none of the form's guards objects. */
  async function before(moment: GuardPoint): Promise<boolean> {
    for (const guard of [definition.before?.[moment] ?? []].flat()) {
      const objection = await guard(form)
      if (objection && objection !== true) await alert(objection)
      if (objection) return false
    }
    return true
  }

  async function isValid(): Promise<boolean> {
    const found = validationErrors(mainFields, allChecks(fields, definition.checks), formState, form)
    if (found.length) tab.value = 'main'
    return (await reportValidity(formState, found, kind.objectsQuietly)) && before('save')
  }

  /** Even a save without checks sends nothing malformed that the user has typed. */
  function isWellFormed(): Promise<boolean> {
    const typed = Object.fromEntries(Object.entries(everyField).filter(([name]) => stored.isDirty([name])))
    return reportValidity(formState, validationErrors(typed, [], formState, form), kind.objectsQuietly)
  }

  /** A save sends every column, and so would restore what somebody else has changed. */
  async function isCurrent(sent: readonly string[], recheck?: typeof isValid): Promise<boolean> {
    const compared = { ...(flow?.sendsHeader() && flow.header), ...everyField }
    const outcome = isNew.value ? undefined : await during('保存中...', async () => store.ask?.())
    const row = outcome?.is === 'accepted' && rowOf(outcome.answer)
    return row ? stored.reconcile(row, compared, sent, recheck) : outcome?.is !== 'lost'
  }

  async function write({ quiet = false } = {}): Promise<boolean> {
    if (!(await isWellFormed())) return false
    const [wasNew, wasComplete] = [isNew.value, isComplete.value]
    const isSaved =
      (await isCurrent(definition.columns ?? mainNames, quiet ? undefined : isValid)) &&
      (await stored.saving(mainNames, async () => !!(await store.save?.({ quiet }))))
    wasSaved.value ||= isSaved
    const isTypedOn = stored.isDirty([...mainNames, ...sectionNames])
    // A new record can have come to the server though its latest changes have not.
    if (isSaved || wasNew !== isNew.value) await definition.onSaved?.(form, wasNew)
    if (!isSaved) void definition.onSaveFailed?.(form)
    if (isSaved && unfinished.value) await definition.afterSave?.send(form)
    if (!wasComplete && isComplete.value) loadLists()
    // What has followed the save may have written into the record.
    if (isSaved && isComplete.value) stored.isTouched.value = isTypedOn
    return isSaved && isComplete.value
  }

  const writeSection = async () =>
    (await isWellFormed()) &&
    (await isCurrent(sectionNames)) &&
    stored.saving(
      sectionNames,
      async () => !!(await during('保存中...', async () => section?.save(form, stored.values()))),
    )

  /** Saves what the user has entered and not saved, each by the road of its own button. */
  async function saveParts(): Promise<boolean> {
    for (const [name, list] of Object.entries(lists)) {
      if (!list.isDirty()) {
        list.cancel()
        continue
      }
      showList(name)
      if (!(await list.save())) return false
    }
    if (stored.isDirty(sectionNames) && !(await writeSection())) return false
    return sendPhotos(page)
  }

  /** What goes to the approver has been seen by the user. */
  async function reviewAddedRows(): Promise<boolean> {
    for (const [name, list] of Object.entries(lists)) {
      const objection = await during('', list.checkAdded)
      if (!objection) continue
      showList(name)
      await alert(objection)
      return false
    }
    return true
  }

  async function take({ kind, run }: Pick<Step, 'kind' | 'run'>) {
    // An earlier step may have gone through without a word.
    if (flow && (await flow.flowActions.wasDone()) !== false) return
    if (isNew.value && definition.unsavedMessage) return alert(definition.unsavedMessage)
    const keeps = kind !== 'Del'
    const savesLast = !isNew.value && definition.saveBefore?.includes(kind)
    const saves = keeps && !savesLast && (isNew.value || isRecordDirty())
    if (saves && !((await isValid()) && (await write()))) return
    if (keeps && !(await saveParts())) return
    if (kind === 'next' && !(await reviewAddedRows())) return
    if (!(await before(kind))) return
    if (kind === 'next' && unfinished.value) await definition.afterSave?.send(form)
    if (kind === 'next' && unfinished.value) return
    if (savesLast && !(await write({ quiet: true }))) return
    await run()
  }

  async function remove(next: RecordSelection) {
    if (await during('删除中...', async () => (await before('Del')) && store.remove?.())) show(next)
    // Its rows may be gone all the same.
    else loadLists()
  }

  /** One thing at a time, whichever button asks for it. */
  const act = once(async (deed: () => Promise<unknown>) => phase.value === 'ready' && deed())

  const forget = page.beforeBack(async () => {
    const list =
      lists[tab.value] ?? Object.values(lists).find(({ editing }) => definition.onePage && editing.value)
    if (list?.editing.value) {
      if (!list.isDirty() || (await confirmDiscard())) list.cancel()
      return false
    }
    const wasDone = await flow?.flowActions.wasDone()
    if (flow && wasDone === undefined) return confirm('还不知道是否已经办理成功，仍要离开吗？')
    if (wasDone) return false
    if (isDirty() || (flow && isOwnOpinion(flow.opinion))) return confirmDiscard()
    return !unfinished.value || confirm('保存还没有完成，仍要离开吗？')
  })
  onScopeDispose(forget)

  const form: Form = {
    definition,
    labels: { ...defaultLabels, ...keeping.labels, ...definition.labels },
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
    locked: closed,
    unfinished,
    busy: act.busy,
    isDirty,
    open,
    save: () =>
      act(async () =>
        closed.value.record ? alert(definition.lockedMessage ?? '') : (await isValid()) && write(),
      ),
    saveSection: () => act(writeSection),
    runStep: (step) => act(() => take(step)),
    remove: (next) => act(() => remove(next)),
    async showRecord(chosen) {
      if (await page.mayBeLeft()) show(chosen)
    },
  }
  for (const [name, list] of Object.entries(definition.lists)) lists[name] = useRowList(form, list)
  provide(formKey, form)
  void open()
  return form
}
