import { reactive, shallowRef, watch, type Component, type ShallowRef } from 'vue'
import type { Row } from '../core/api/answers'
import { useResource } from '../core/async/resource'
import { deferErrors, silently } from '../core/api/networkErrors'
import type { ApiClient } from '../core/api/apiClient'
import { once } from '../core/async/once'
import { isSameValue, textOf } from '../core/utils/values'
import { allChecks, validationErrors, reportValidity, type Check } from '../fields/checks'
import { initialValues, valuesOf, type Consistent, type Fields, type Values } from '../fields/field'
import { createFormState, type FormState, type Period } from '../fields/formState'
import type { Page } from '../pages/pages'
import { alert, confirm, during } from '../platform/dialogs'

/** What rows belong to: as a rule a form. */
export interface RowOwner {
  page: Page
  api: ApiClient
  record: Row
  key(): string | number
  lists: Record<string, Rows>
  /** Rows that the server sends together with the record, by the name of their list. They are given once, unless `anew`. */
  embedded?(list: string, anew: boolean): Promise<Row[] | undefined>
  /** The kind under which the server keeps what belongs to a request; nothing when it doesn't tell. */
  formType?(): Promise<string | undefined>
}

/** Where the rows of a list are kept. A store says itself why something was not done, and then gives nothing. */
export interface RowStore {
  list(): Promise<Row[] | undefined>
  /** What the listed rows depend on, as a text. When it changes they are dropped and read again. */
  scope?(): string
  /** Draws the key of a new row, where it must be known before the row is added. */
  newKey?(): Promise<number | undefined>
  /** Gives the row as it is kept, with its key. */
  add?(row: Row): Promise<Row | undefined>
  update?(row: Row): Promise<Row | undefined>
  remove?(row: Row): Promise<boolean>
}

/** What only some servers ask of a list. */
export interface StoreOptions {
  /** Whether the list is read again after each change or after none; by default only after an add. */
  reloadAfterChange?: boolean
}

/** Rows under a record, each saved at once. */
export interface RowList<F extends Fields = Fields> {
  title: string
  table: string
  /** The table's key, where it isn't the table's name followed by _id. */
  key?: string
  fields: F
  store(owner: RowOwner, list: KeyedList): RowStore & StoreOptions
  /** What the user may do, where it is less than the store can. */
  actions?: readonly ('add' | 'update' | 'remove')[]
  /** When the rows can be changed, for a list that doesn't follow the lock on the form's other rows. */
  editable?(owner: RowOwner): boolean
  /** Checked before a row is added, ahead of what its fields say is missing. */
  checks?: readonly Check<Values<F>, RowOwner>[]
  /** Checked before a row is changed: nothing, the same, or these. */
  updateChecks?: boolean | readonly Check<Values<F>, RowOwner>[]
  periods?: readonly Period<keyof F & string>[]
  /** Reckons what follows from the other values: after each change of the user's, and before a save. */
  calculate?(row: Values<F>, owner: RowOwner): void
  /** Objects to a new row with a message, once the rows are known. */
  beforeAdd?(rows: readonly Row[], owner: RowOwner): string | false | undefined | Promise<string | false>
  /** Fills a row as it is opened, new or stored; or keeps it shut with a message. */
  onOpen?(row: Values<F>, owner: RowOwner, isNew: boolean): string | void
  /** The fields whose values a new row takes over from the one that was added before it; or all, until the user cancels. */
  carryOver?: readonly (keyof F & string)[] | 'all'
  /** Whether the editor stays open for the next row once one was added. */
  staysOpen?: boolean
  /** Whether what was chosen for a new row stays, and only what was typed can be changed later. */
  lockChoicesOnEdit?: boolean
  /** Runs in place of opening the editor for a new row; one that it hands to `add` is saved at once. */
  onAdd?(owner: RowOwner, add: (values: Row) => void): unknown
  /** What is asked before a row is deleted. */
  confirmRemove?: string
  /** What a tap on a row says while the list is closed. */
  lockedMessage?: string
  /** Drawn above the rows; it gets the `list` and whether that is `open`. */
  above?: Component
  /** Drawn on the card of each row; it gets the `row`, the `list` and whether that is `open`. */
  below?: Component
  /** The same for the card's upper corner. */
  corner?: Component
  /** The documented name of the list's place on one page, where it stays hidden until the user asks for all. */
  folded?: string
  /** What the buttons that add, open and save a row say, and what stands in place of an empty list. */
  labels?: { add?: string; edit?: string; save?: string; none?: string }
  /** The documented names of the controls that open, leave and save a new row. */
  controls?: readonly [add: string, cancel: string, save: string]
}

export type KeyedList = RowList & { key: string }

/** A list in a definition, whose rules know the types of its fields. */
export const rowList = <F extends Fields>(list: RowList<F> & { fields: Consistent<F> }) =>
  ({ key: `${list.table}_id`, ...list }) as unknown as KeyedList

/** The row that is being added or changed. */
export interface OpenRow {
  formState: FormState
  isNew: boolean
  /** The row as it was opened. */
  before: Row
  /** Whether the server may hold something else by now. */
  wasSent?: boolean
  /** A new row that the server may have taken though it did not say so, and the keys that the list had until then. */
  tried?: { row: Row; keys: Set<string>; wasListed: boolean }
}

export type Rows = ReturnType<typeof useResource<Row>> & {
  definition: KeyedList
  owner: RowOwner
  can(deed: 'add' | 'update' | 'remove'): boolean
  editing: ShallowRef<OpenRow | undefined>
  /** Whether the open row holds something that is not saved. */
  isDirty(): boolean
  edit(row?: Row): void
  /** What the button for a new row does. */
  addNew(): Promise<void>
  cancel(): void
  /** Tells whether no row is left open. */
  save(): Promise<boolean>
  remove(row: Row): Promise<void>
  /** Waits for the read that follows an add. Objects while that fails, and once if a row has arrived twice. */
  checkAdded(): Promise<string | false>
}

const notLoaded = '明细没有加载成功，请稍后重试'

export const confirmDiscard = () => confirm('还有内容没有保存，确定放弃吗？', '放弃', '继续填写')

/** The rows of one list on the page of their owner. */
export function useRowList(owner: RowOwner, definition: KeyedList): Rows {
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
  const changeChecks = typeof updateChecks === 'object' ? updateChecks : updateChecks ? addChecks : []
  const store = definition.store(owner, definition)
  const list = useResource(store.list)
  const opened = shallowRef<OpenRow>()
  const keyOf = (row: Row) => textOf(row[key])
  let carried: Row = {}
  /** How many rows the user has added since the last check, and the keys that the list had before. */
  let added: { count: number; keys?: Set<string> } | undefined

  watch(
    () => store.scope?.(),
    () => {
      if (list.state.value === 'unasked') return
      list.items.value = []
      void list.load()
    },
  )

  /** The row that an earlier try has left on the server: false when there is none, nothing when that is not known. */
  async function leftBy({ row, keys, wasListed }: NonNullable<OpenRow['tried']>) {
    // Where the list had not come, older rows have unknown keys too, and only their values tell them apart.
    const own = Object.keys(fields).filter((name) => !wasListed || fields[name]?.is === 'typed')
    const isIt = (other: Row) =>
      row[key]
        ? keyOf(other) === keyOf(row)
        : !keys.has(keyOf(other)) &&
          own.every((name) => !(name in other) || isSameValue(other[name], row[name]))
    const rows = await list.load()
    return rows && (rows.find(isIt) ?? false)
  }

  async function add(open: OpenRow) {
    const row = open.formState.record
    const left = open.tried && (await leftBy(open.tried))
    // Its values may change from now on, so it is known by its key.
    if (left && open.tried) open.tried.row[key] = left[key]
    if (left) return store.update ? store.update({ ...left, ...row, [key]: left[key] }) : left
    if (open.tried && left === undefined) return
    // The key stays with the row, so that a second try can't add it twice.
    if (store.newKey && !(row[key] ||= await store.newKey())) return
    open.tried = {
      row: { ...row },
      keys: new Set(list.items.value.map(keyOf)),
      wasListed: list.state.value === 'known',
    }
    return (await store.add?.({ ...row })) ?? ((await leftBy(open.tried)) || undefined)
  }

  async function save() {
    const open = opened.value
    if (!open) return true
    const { formState, isNew } = open
    calculate?.(formState.record, owner)
    if (
      !(await reportValidity(
        formState,
        validationErrors(fields, isNew ? addChecks : changeChecks, formState, owner),
      ))
    )
      return false
    open.wasSent = true
    const kept = await during('保存中...', async () =>
      isNew ? deferErrors(() => add(open)) : store.update?.({ ...formState.record }),
    )
    if (!kept) return false
    if (isNew) carried = valuesOf(formState.record, carryOver === 'all' ? Object.keys(fields) : carryOver)
    if (isNew) added = { keys: open.tried?.keys, ...added, count: (added?.count ?? 0) + 1 }
    const isKept = (row: Row) => keyOf(row) === keyOf(kept)
    if (kept[key])
      list.change((rows) =>
        rows.some(isKept) ? rows.map((row) => (isKept(row) ? { ...row, ...kept } : row)) : [...rows, kept],
      )
    // The browser may have sent a new row twice, and the user must see what the approver will.
    if (store.reloadAfterChange ?? isNew) void silently(list.load)
    opened.value = undefined
    if (isNew && definition.staysOpen) self.edit()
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
    // Equal rows may be meant, and some servers add rows of their own: only both together tell of a duplicate.
    return fresh.length > count && new Set(fresh).size < fresh.length && '有重复的明细，请核对后再提交'
  }

  let saving: Promise<boolean> | undefined

  const self: Rows = {
    ...list,
    definition,
    owner,
    can: (deed) => deed in store && (actions?.includes(deed) ?? true),
    editing: opened,
    checkAdded,
    isDirty() {
      const open = opened.value
      const isChanged = (name: string) => textOf(open?.formState.record[name]) !== textOf(open?.before[name])
      return !!open?.wasSent || Object.keys(fields).some(isChanged)
    },
    edit(row) {
      const before = row ? { ...row } : { [key]: 0, ...initialValues(fields), ...carried }
      const objection = definition.onOpen?.(before, owner, !row)
      if (objection) return void alert(objection)
      const record = reactive({ ...before })
      const changed = () => calculate?.(record, owner)
      opened.value = {
        formState: createFormState(owner, record, { owner: owner.record, periods, onChange: changed }),
        isNew: !row,
        before,
      }
    },
    async addNew() {
      if (definition.beforeAdd) {
        const rows = await list.ensureLoaded()
        const objection = rows ? await definition.beforeAdd(rows, owner) : notLoaded
        if (objection) return alert(objection)
      }
      if (!onAdd) return self.edit()
      onAdd(owner, (values) => {
        self.edit()
        Object.assign(opened.value?.formState.record ?? {}, values)
        void self.save()
      })
    },
    cancel() {
      if (carryOver === 'all') carried = {}
      if (opened.value?.wasSent) void list.load()
      opened.value = undefined
    },
    save: () => (saving ??= save().finally(() => (saving = undefined))),
    remove: once(async (row: Row) => {
      if (confirmRemove && !(await confirm(confirmRemove))) return
      // An earlier try may have deleted it.
      const rows = await during('删除中...', list.ensureLoaded)
      if (!rows?.some((other) => keyOf(other) === keyOf(row))) return
      const isOther = (other: Row) => keyOf(other) !== keyOf(row)
      await deferErrors(async () => {
        const isGone = await during('删除中...', async () => store.remove?.(row))
        // It may be gone all the same.
        if (!isGone) return (await during('删除中...', list.load))?.every(isOther)
        list.change((rows) => rows.filter(isOther))
        if (store.reloadAfterChange) void silently(list.load)
        return true
      })
    }),
  }
  return self
}
