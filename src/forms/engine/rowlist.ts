import { reactive, ref, shallowRef, type Ref } from 'vue'
import type { Row } from '../../core/answers'
import { once } from '../../core/once'
import { alert, confirm } from '../../platform/dialogs'
import { initialValues, isEmpty, type Fields, type Filling, type Values } from './fields'
import type { RequestForm } from './form'

/** Where the rows of a list are kept. A store says itself why something was not done, and then gives nothing. */
export interface RowStore {
  list(): Promise<Row[] | undefined>
  /** Draws the key of a new row, where it must be known before the row is added. */
  newKey?(): Promise<number | undefined>
  /** Gives the row as it is kept, with its key. */
  add?(row: Row): Promise<Row | undefined>
  update?(row: Row): Promise<Row | undefined>
  remove?(row: Row): Promise<boolean>
}

type RowCheck<F extends Fields> =
  readonly [keyof F & string, string] | ((row: Values<F>, form: RequestForm) => string | undefined | false)

/** Rows under a record, each saved at once. */
export interface RowList<F extends Fields = Fields> {
  title: string
  table: string
  key: string
  fields: F
  store(form: RequestForm, list: RowList): RowStore
  /** Checked before a row is added. */
  checks?: readonly RowCheck<F>[]
  /** Checked before a row is changed: nothing, the same, or these. */
  checksChanges?: boolean | readonly RowCheck<F>[]
  /** Reckons what follows from the other values, before the checks and the request. */
  reckon?(row: Values<F>, form: RequestForm): void
  /** Runs after the user has chosen or typed a value. */
  changed?(row: Values<F>, field: keyof F & string, form: RequestForm): void
  /** Whether what was chosen for a new row stays, and only what was typed can be changed later. */
  choosesOnce?: boolean
  /** What is asked before a row is deleted. */
  asks?: string
  /** What the buttons that open and save a row say. */
  words?: { edit?: string; save?: string }
  /** The documented names of the controls that open, leave and save a new row. */
  controls?: readonly [add: string, cancel: string, save: string]
}

/** A list in a definition, whose rules know the types of its fields. */
export const rowList = <F extends Fields>(list: RowList<F>) => list as unknown as RowList

export interface Rows {
  definition: RowList
  store: RowStore
  rows: Ref<readonly Row[]>
  /** The row that is being added or changed. */
  edited: Ref<Row | undefined>
  isNew: Ref<boolean>
  filling: Filling
  /** Whether the server gave no list. Its rows then are not known, which is not the same as none. */
  isUnread: Ref<boolean>
  /** Tells whether the rows are known. */
  load(): Promise<boolean>
  begin(row?: Row): void
  leave(): void
  save(): Promise<void>
  remove(row: Row): Promise<void>
}

/** The rows of one list on the page of their record. */
export function useRowList(form: RequestForm, definition: RowList): Rows {
  const { fields, key, reckon, checks = [], checksChanges = false, asks, changed } = definition
  const changeChecks = typeof checksChanges === 'object' ? checksChanges : checksChanges ? checks : []
  const store = definition.store(form, definition)
  const rows = shallowRef<readonly Row[]>([])
  const edited = ref<Row>()
  const isNew = ref(false)
  const isUnread = ref(false)
  /** The server may have taken a new row though its answer was lost; only the whole list tells. */
  let isUnsure = false

  async function load() {
    const found = await store.list()
    isUnread.value = !found
    rows.value = found ?? rows.value
    return !isUnread.value
  }

  function leave() {
    if (isUnsure) void load()
    isUnsure = false
    edited.value = undefined
  }

  const save = once(async () => {
    const row = edited.value
    const adds = isNew.value
    if (!row) return
    reckon?.(row, form)
    for (const check of adds ? checks : changeChecks) {
      const message = typeof check === 'function' ? check(row, form) : isEmpty(row[check[0]]) && check[1]
      if (message) return alert(message)
    }
    // The key stays with the row, so that a second try can't add it twice.
    if (adds && store.newKey) row[key] ||= await store.newKey()
    if (adds && store.newKey && !row[key]) return
    const kept = await (adds ? store.add : store.update)?.({ ...row })
    if (!kept) {
      isUnsure ||= adds
      return
    }
    if (isUnsure || !kept[key]) await load()
    const isKept = (other: Row) => String(other[key]) === String(kept[key])
    if (rows.value.some(isKept))
      rows.value = rows.value.map((other) => (isKept(other) ? { ...other, ...kept } : other))
    // Without its key a new row could not be changed again.
    else if (kept[key]) rows.value = [...rows.value, kept]
    isUnsure = false
    // The user may have turned to another row in the meantime.
    if (edited.value === row) edited.value = undefined
  })

  const remove = once(async (row: Row) => {
    if (asks && !(await confirm(asks))) return
    if (await store.remove?.(row)) rows.value = rows.value.filter((other) => other[key] !== row[key])
  })

  return {
    definition,
    store,
    rows,
    edited,
    isNew,
    filling: {
      page: form.page,
      office: form.office,
      request: form.request,
      get record() {
        return edited.value ?? {}
      },
      change(name, value, chosen) {
        const row = edited.value
        if (!row) return
        Object.assign(row, { [name]: value }, chosen && fields[name]?.sets?.(chosen))
        changed?.(row, name, form)
      },
    },
    isUnread,
    load,
    begin(row) {
      isNew.value = !row
      edited.value = reactive(row ? { ...row } : { [key]: 0, ...initialValues(fields) })
    },
    leave,
    save,
    remove,
  }
}
