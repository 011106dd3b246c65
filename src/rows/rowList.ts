import { reactive, shallowRef, watch, type Component, type Ref, type ShallowRef } from 'vue'
import type { Row } from '../core/api/answers'
import { useResource } from '../core/async/resource'
import { deferErrors, errorReporter, ignoreLost, unlessLost } from '../core/api/networkErrors'
import type { ApiClient } from '../core/api/apiClient'
import { exclusive, singleFlight } from '../core/async/concurrency'
import { isSameValue, textOf } from '../core/utils/values'
import { allChecks, validationErrors, reportValidity, type Check } from '../fields/checks'
import { recalculate } from '../fields/computed'
import { initialValues, valuesOf, type Consistent, type Fields, type Values } from '../fields/field'
import { createFormState, type FormState, type Period } from '../fields/formState'
import type { Page } from '../pages/pages'
import { alert, confirm, during } from '../platform/dialogs'

/** The parent of a row list, usually a form. */
export interface RowOwner {
  page: Page
  api: ApiClient
  record: Row
  key(): string | number
  lists: Record<string, Rows>
  /** Whether the form is saving or taking a step; its rows are then saved without success messages. */
  busy?: Ref<boolean>
  /**
   * Returns a list's rows if they came embedded in the record, but only once. After that, `refetch` reloads
   * them.
   */
  embedded?(list: string, refetch: boolean): Promise<Row[] | undefined>
  /** Whether the list is still open after a request was handled elsewhere. Tells the user if it isn't. */
  isStillOpen?(list: KeyedList): Promise<boolean>
  /** The form type under which the server files a request's related data; undefined if it could not be loaded. */
  formType?(): Promise<string | undefined>
}

/** Loads and saves a list's rows. On failure a method reports the error itself and returns undefined or false. */
export interface RowStore {
  list(): Promise<Row[] | undefined>
  /** Identifies the query behind `list`. When it changes, the rows are cleared and reloaded. */
  scope?(): string
  /** Allocates the key of a new row, for servers that need it up front. */
  newKey?(): Promise<number | undefined>
  /** Returns the saved row, including its key. */
  add?(row: Row): Promise<Row | undefined>
  update?(row: Row): Promise<Row | undefined>
  remove?(row: Row): Promise<boolean>
}

/** Options that only some stores need. */
export interface StoreOptions {
  /** Reload the list after every change (true) or never (false). By default it reloads only after an add. */
  reloadAfterChange?: boolean
}

/** The definition of a list of detail rows. Each row is saved on its own, independently of the record. */
export interface RowList<F extends Fields = Fields> {
  /** The title of the list's tab or section. */
  title: string
  /** The server table that holds the rows. */
  table: string
  /** The primary key column. Defaults to `<table>_id`. */
  key?: string
  fields: F
  /** How the rows are loaded and saved: `recordRows`, `procedureRows`, `controllerRows` or a custom store. */
  store(owner: RowOwner, list: KeyedList): RowStore & StoreOptions
  /** Restricts what the user may do. Defaults to everything that the store implements. */
  actions?: readonly ('add' | 'update' | 'remove')[]
  /** Decides when the rows are editable, in place of the form's `rows` lock. A locked record still locks them. */
  editable?(owner: RowOwner): boolean
  /** Validation rules for a new row, run in order before the fields' own `required` and `maxLength`. */
  checks?: readonly Check<Values<F>, RowOwner>[]
  /** Validation rules for an edited row: none (the default), the same as for a new row (true), or these. */
  updateChecks?: boolean | readonly Check<Values<F>, RowOwner>[]
  /** Pairs of date fields whose end must not be before their start. */
  periods?: readonly Period<keyof F & string>[]
  /**
   * Sets the values that follow from something else than the row's own fields, such as the parent record. For
   * sums and products, give the field a `computed` formula. Runs after each edit and before saving.
   */
  calculate?(row: Values<F>, owner: RowOwner): void
  /** Runs when the user taps "add", once the rows have loaded. Return a message to refuse. */
  beforeAdd?(rows: readonly Row[], owner: RowOwner): string | false | undefined | Promise<string | false>
  /** Runs before the editor opens and may prefill the row. Return a message to refuse. */
  onOpen?(row: Values<F>, owner: RowOwner, isNew: boolean): string | void
  /** The fields that a new row copies from the previously added one. `'all'` copies all, until the user cancels. */
  carryOver?: readonly (keyof F & string)[] | 'all'
  /** After a row is added, open the editor again for the next one. */
  staysOpen?: boolean
  /** When a saved row is edited, only its typed fields can be changed. */
  lockChoicesOnEdit?: boolean
  /** Replaces the editor for new rows, e.g. with a picker. Call `add` to save a row at once. */
  onAdd?(owner: RowOwner, add: (values: Row) => void): unknown
  /** The confirmation to show before deleting a row. By default there is none. */
  confirmRemove?: string
  /** The toast for a tap on a row while the list is locked. */
  lockedMessage?: string
  /** Rendered above the rows, with the props `list` and `open` (whether the rows are editable). */
  above?: Component
  /** Rendered on each row's card below its values, with the props `row`, `list` and `open`. */
  below?: Component
  /** Like `below`, but in the card's top corner. */
  corner?: Component
  /** On a `onePage` form, hides the list until the user taps 显示全部. The value is the `id` of its section. */
  folded?: string
  /** Overrides the texts of the buttons and of the empty list (`none`). */
  labels?: { add?: string; edit?: string; save?: string; none?: string }
  /** The `id`s of the buttons that add, cancel and save a new row. */
  controls?: readonly [add: string, cancel: string, save: string]
}

export type KeyedList = RowList & { key: string }

/** Defines a row list. Its checks and hooks are typed by its fields. */
export const rowList = <F extends Fields>(list: RowList<F> & { fields: Consistent<F> }) =>
  ({ key: `${list.table}_id`, ...list }) as unknown as KeyedList

/** The row that is being added or edited. */
export interface OpenRow {
  formState: FormState
  isNew: boolean
  /** The row's values when the editor was opened. */
  before: Row
  /** Whether the editor opened by itself, after the previous row was added. */
  isNext: boolean
  /** The rules that saving it must pass. */
  checks: readonly Check<Row, RowOwner>[]
  /** Updates its calculated values. */
  recalculate(): void
  /** Whether a save was attempted, so that the server's copy may differ from `before`. */
  wasSent?: boolean
  /** The last attempt to add the row, which may have succeeded unconfirmed, and the list's keys before it. */
  attempt?: { row: Row; keys: Set<string> }
}

/** A row list at run time: its rows, their loading state and the editor. */
export type Rows = ReturnType<typeof useResource<Row>> & {
  definition: KeyedList
  owner: RowOwner
  can(action: 'add' | 'update' | 'remove'): boolean
  editing: ShallowRef<OpenRow | undefined>
  /** Whether the user is editing a row. An untouched editor that opened by itself doesn't count. */
  isEditing(): boolean
  /** Whether the row being edited has unsaved changes. */
  isDirty(): boolean
  /** Opens the editor on a row, or on a new one. */
  edit(row?: Row): void
  /** Handles the "add" button: runs `beforeAdd`, then `onAdd` or the editor. */
  addNew(): Promise<void>
  cancel(): void
  /** Whether the row being edited, if any, can be saved. Otherwise its errors are shown. */
  validate(): Promise<boolean>
  /** Saves the row being edited, if any. Returns undefined if the list is no longer open, or that is unknown. */
  save(): Promise<boolean | undefined>
  remove(row: Row): Promise<void>
  /** Waits for the reload after an add. Returns an error while that fails, and once if a row was stored twice. */
  checkAdded(): Promise<string | false>
}

const notLoaded = '明细没有加载成功，请稍后重试'

export const confirmDiscard = () => confirm('还有内容没有保存，确定放弃吗？', '放弃', '继续填写')

/** Creates the run-time state of a row list. `onRowsChange` runs when its rows change, but only while all are known. */
export function useRowList(owner: RowOwner, definition: KeyedList, onRowsChange?: () => void): Rows {
  const {
    fields,
    key,
    calculate,
    periods,
    updateChecks = false,
    confirmRemove,
    actions,
    onAdd,
    carryOver = [],
  } = definition
  const addChecks = allChecks(fields, definition.checks)
  const editChecks = typeof updateChecks === 'object' ? updateChecks : updateChecks ? addChecks : []
  const store = definition.store(owner, definition)
  const list = useResource(store.list)
  const editing = shallowRef<OpenRow>()
  const keyOf = (row: Row) => textOf(row[key])
  let carried: Row = {}
  /** How many rows the user has added since the last check, and the keys that the list had before. */
  let added: { count: number; keys?: Set<string> } | undefined

  watch(list.items, () => list.state.value === 'loaded' && onRowsChange?.(), { flush: 'sync' })

  watch(
    () => store.scope?.(),
    () => {
      if (list.state.value === 'idle') return
      void list.load()
      list.items.value = []
    },
  )

  /** Finds the row that an earlier attempt stored. Returns false if there is none, undefined if that is unknown. */
  async function findAttempted({ row, keys }: NonNullable<OpenRow['attempt']>) {
    const compared = Object.keys(fields).filter((name) => fields[name]?.is === 'typed')
    const isMatch = (other: Row) =>
      row[key]
        ? keyOf(other) === keyOf(row)
        : !keys.has(keyOf(other)) &&
          compared.every((name) => !(name in other) || isSameValue(other[name], row[name]))
    const rows = await list.load()
    return rows && (rows.find(isMatch) ?? false)
  }

  async function add(open: OpenRow) {
    const row = open.formState.record
    const existing = open.attempt && (await findAttempted(open.attempt))
    // The user may change its values from now on, so identify it by key.
    if (existing && open.attempt) open.attempt.row[key] = existing[key]
    if (existing && store.update) return store.update({ ...existing, ...row, [key]: existing[key] })
    if (existing) {
      // Without an update, a row that was corrected after the attempt has to be replaced.
      const sent = open.attempt?.row
      const isSame = Object.keys(row).every(
        (name) => name === key || textOf(sent?.[name]) === textOf(row[name]),
      )
      if (isSame || !store.remove) return existing
      if (!(await store.remove(existing))) return
      list.change((rows) => rows.filter((other) => keyOf(other) !== keyOf(existing)))
    }
    if (open.attempt && existing === undefined) return
    // The row keeps its key, so that a retry can't add it twice.
    if (store.newKey && !(row[key] ||= await store.newKey())) return
    // Only a row that isn't listed yet can be the attempt's result.
    if (!row[key] && !(await list.ensureLoaded())) return void errorReporter()(() => alert(notLoaded))
    open.attempt = { row: { ...row }, keys: new Set(list.items.value.map(keyOf)) }
    return (await store.add?.({ ...row })) ?? ((await findAttempted(open.attempt)) || undefined)
  }

  function openEditor(row?: Row, isNext = false) {
    const before = row ? { ...row } : { [key]: 0, ...initialValues(fields), ...carried }
    const error = definition.onOpen?.(before, owner, !row)
    if (error) return void alert(error)
    const record = reactive({ ...before })
    function update(changed: readonly string[] = []) {
      calculate?.(record, owner)
      return row ? recalculate(fields, record, before, changed) : recalculate(fields, record)
    }
    const isChanged = (name: string) => textOf(record[name]) !== textOf(before[name])
    const options = { owner: owner.record, periods, isChanged, recalculate: update }
    editing.value = {
      formState: createFormState(owner, record, options),
      isNew: !row,
      isNext,
      checks: row ? editChecks : addChecks,
      recalculate: () => update(),
      before,
    }
  }

  const isStillOpen = async () => (await owner.isStillOpen?.(definition)) ?? true

  async function validate() {
    const open = editing.value
    if (!open) return true
    open.recalculate()
    return reportValidity(open.formState, validationErrors(fields, open.checks, open.formState, owner))
  }

  async function save() {
    const open = editing.value
    if (!open) return true
    const { formState, isNew } = open
    // Nothing was entered in the row that opened for the next entry.
    if (!self.isEditing()) {
      self.cancel()
      return true
    }
    if (!(await validate())) return false
    open.wasSent = true
    const saved = await during('保存中...', async () => {
      if (!(await isStillOpen())) return
      return (await (isNew ? deferErrors(() => add(open)) : store.update?.({ ...formState.record }))) ?? false
    })
    if (!saved) return saved
    if (isNew) carried = valuesOf(formState.record, carryOver === 'all' ? Object.keys(fields) : carryOver)
    if (isNew) added = { keys: open.attempt?.keys, ...added, count: (added?.count ?? 0) + 1 }
    const isSavedRow = (row: Row) => keyOf(row) === keyOf(saved)
    if (saved[key])
      list.change((rows) =>
        rows.some(isSavedRow)
          ? rows.map((row) => (isSavedRow(row) ? { ...row, ...saved } : row))
          : [...rows, saved],
      )
    // The browser may have sent a new row twice, and the user must see what the approver will see.
    if (store.reloadAfterChange ?? isNew) void ignoreLost(list.load)
    editing.value = undefined
    if (isNew && definition.staysOpen) openEditor(undefined, true)
    return true
  }

  async function checkAdded() {
    if (!added) return false
    const { count, keys } = added
    const rows = await list.ensureLoaded()
    if (!rows) return notLoaded
    added = undefined
    const names = Object.keys(fields).filter((name) => name !== key)
    const fresh = rows
      .filter((row) => !keys?.has(keyOf(row)))
      .map((row) => JSON.stringify(valuesOf(row, names)))
    // Equal rows may be intended, and some servers add rows of their own: only both signs together mean a
    // duplicate.
    return fresh.length > count && new Set(fresh).size < fresh.length && '有重复的明细，请核对后再提交'
  }

  const self: Rows = {
    ...list,
    definition,
    owner,
    can: (action) => action in store && (actions?.includes(action) ?? true),
    editing,
    isEditing: () => !!editing.value && (!editing.value.isNext || self.isDirty()),
    checkAdded,
    isDirty() {
      const open = editing.value
      const typed = Object.keys(fields).filter((name) => !fields[name]?.computed)
      return !!open && (!!open.wasSent || typed.some(open.formState.isChanged))
    },
    edit: (row) => openEditor(row),
    async addNew() {
      if (definition.beforeAdd) {
        const rows = await list.ensureLoaded()
        const error = rows ? await definition.beforeAdd(rows, owner) : notLoaded
        if (error) return alert(error)
      }
      if (!onAdd) return self.edit()
      onAdd(owner, async (values) => {
        self.edit()
        Object.assign(editing.value?.formState.record ?? {}, values)
        // The user can't correct what was refused, but can repeat what got lost.
        if ((await unlessLost(self.save)) === false) self.cancel()
      })
    },
    cancel() {
      if (carryOver === 'all') carried = {}
      if (editing.value?.wasSent) void list.load()
      editing.value = undefined
    },
    validate,
    save: singleFlight(save),
    remove: exclusive(async (row: Row) => {
      if (confirmRemove && !(await confirm(confirmRemove))) return
      // An earlier attempt may already have deleted it.
      const rows = await during('删除中...', async () => (await isStillOpen()) && list.ensureLoaded())
      if (!rows || !rows.some((other) => keyOf(other) === keyOf(row))) return
      const isOther = (other: Row) => keyOf(other) !== keyOf(row)
      await deferErrors(async () => {
        const isGone = await during('删除中...', async () => store.remove?.(row))
        // The delete may have succeeded even though its response was lost.
        if (!isGone) return (await during('删除中...', list.load))?.every(isOther)
        list.change((rows) => rows.filter(isOther))
        if (store.reloadAfterChange) void ignoreLost(list.load)
        return true
      })
    }),
  }
  return self
}
