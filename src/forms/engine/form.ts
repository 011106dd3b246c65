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
import { useAttachments, type Attachments } from '../../attachments/attachments'
import type { Row } from '../../core/api/answers'
import { useApi, type ApiClient } from '../../core/api/apiClient'
import { exclusive } from '../../core/async/concurrency'
import { isSameValue } from '../../core/utils/values'
import { initialValues, savedNames, valuesOf } from '../../fields/field'
import { createFormState, type FormState } from '../../fields/formState'
import { usePage, type Page } from '../../pages/pages'
import { alert, confirm, during } from '../../platform/dialogs'
import { onScreen } from '../../platform/screen'
import { confirmDiscard, useRowList, type KeyedList, type RowOwner, type Rows } from '../../rows/rowList'
import { isOwnOpinion } from '../../workflow/opinion'
import type { PageDefinition } from './definition'
import { defaultLabels, type Flow, type FormKind, type RecordStore, type StepAction } from './adapter'
import { passesGuards } from './guards'
import { locksOf, useLocks, type Locked } from './lock'
import { runStep } from './runStep'
import { useSaving } from './saving'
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
  /** Whether the rows or the attachments wait for a save. */
  needsSave(part: keyof Locked): boolean
  /** Whether the rows of a list can be changed. */
  isEditable(list: KeyedList): boolean
  /** Whether the `followUp` of a save is still outstanding. */
  unfinished: Ref<boolean>
  /** Whether a save is in progress, or a step that hasn't opened its page yet. */
  busy: Ref<boolean>
  /** The columns that a save sends. */
  columns(): Row
  /** Whether there are unsaved changes. */
  isDirty(): boolean
  /** Marks fields as saved that the server has stored by another request than a save. */
  markSaved(...names: string[]): void
  /** Loads the record; also the retry after a failed load. */
  open(): Promise<void>
  save(): Promise<void>
  saveSection(): Promise<void>
  /** Saves pending changes, runs the step's guards and then the step. */
  runStep(step: StepAction): Promise<void>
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
    isNew: () => isNew.value,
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
    columns: () => form.columns(),
    hasOpenRow: () => Object.values(lists).some(({ editing }) => editing.value),
    beforeSend: () => passesGuards(form, 'send'),
    afterNext: async () => definition.afterNext?.(form),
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
  const { locked, ruleLocks, needsSave, unfinished, wasSaved } = useLocks(
    { ...adapter.lock, ...locksOf(definition.lock) },
    {
      page,
      record,
      flow,
      isNew,
      canSave: !!store.save,
      isIncomplete: () => !!definition.followUp?.isMissing(form),
    },
  )

  /** Loads the rows and attachments. Some servers create rows together with the record. */
  const loadParts = () => [...Object.values(lists), files].forEach((list) => void list?.load())

  let loading: Promise<boolean>
  const open = exclusive(async () => {
    phase.value = 'loading'
    // A new form is usable before its applicant has loaded, so it is painted first.
    loading = isNew.value ? onScreen().then(store.read) : store.read()
    phase.value = (await loading) ? 'ready' : 'failed'
    if (phase.value !== 'ready') return
    if (!isNew.value) loadParts()
    void definition.onLoad?.(form)
  })

  async function remove(next: RecordSelection) {
    const isRemoved = await during(
      '删除中...',
      async () => (await passesGuards(form, 'Del')) && store.remove?.(),
    )
    if (isRemoved) show(next)
    // The record remains, but its rows may already have been deleted.
    else loadParts()
  }

  /** Runs one action at a time, across all buttons. */
  const runAction = exclusive(async (action: () => Promise<unknown>) => phase.value === 'ready' && action())

  const removeBackGuard = page.beforeBack(async () => {
    const list =
      lists[tab.value] ?? Object.values(lists).find((list) => definition.onePage && list.isEditing())
    if (list?.isEditing()) {
      if (!list.isDirty() || (await confirmDiscard())) list.cancel()
      return false
    }
    const wasDone = await flow?.flowActions.settle()
    if (flow && wasDone === undefined) return confirm('还不知道是否已经办理成功，仍要离开吗？')
    if (wasDone) return false
    if (saving.isDirty()) return confirmDiscard()
    if (flow && isOwnOpinion(flow.opinion) && flow.steps().some(({ carries }) => carries))
      return confirm('意见只在办理时提交，现在离开不会保留，确定离开吗？', '离开', '继续填写')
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
    needsSave,
    isEditable: ({ editable }) => (editable ? !locked.value.record && editable(form) : !locked.value.rows),
    isStillOpen: (list) => saving.isStillOpen(list),
    unfinished,
    busy: runAction.busy,
    columns: () => ({
      ...valuesOf(stored.values(), definition.columns ?? savedNames(fields)),
      ...definition.extraColumns?.(form),
    }),
    isDirty: () => saving.isDirty(),
    markSaved: (...names) => stored.assign(valuesOf(record, names), names),
    open,
    save: () =>
      runAction(async () => (locked.value.record ? alert(definition.lockedMessage ?? '') : saving.save())),
    saveSection: () => runAction(saving.saveSection),
    runStep: (step) => runAction(() => runStep(form, saving, step)),
    remove: (next) => runAction(() => remove(next)),
    async showRecord(chosen) {
      if (await page.confirmLeave()) show(chosen)
    },
  }
  const saving = useSaving(form, {
    stored,
    ruleLocks,
    readsStatus: (definition.lock ?? adapter.lock?.record ?? 'never') !== 'never',
    wasSaved,
    inlineErrorsOnly: kind.inlineErrorsOnly,
    loadParts,
  })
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
