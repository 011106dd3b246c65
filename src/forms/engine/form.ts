import { computed, reactive, ref, type Ref } from 'vue'
import { usePage, type Page } from '../../pages/pages'
import { alert } from '../../platform/dialogs'
import { day } from '../../core/dates'
import type { PickerItem } from '../../core/lookups'
import { useOffice, type Office } from '../../core/office'
import { once } from '../../core/once'
import type { FormDefinition } from './definition'
import { initialValues, isEmpty, savedValues, type Fields, type Values } from './fields'
import { useRowList, type Rows } from './rowlist'
import type { Action, Basis, RequestServer, ServerKind } from './server'

/** A request on its page, as the parts of the page and the form's own rules know it. */
export interface RequestForm<F extends Fields = Fields, H = object> {
  definition: FormDefinition<F, H>
  page: Page
  office: Office
  /** The record and its header, as the page shows them. */
  record: Values<F> & H
  /** The same, for what doesn't know its fields. */
  request: Record<string, unknown>
  server: RequestServer
  /** Nothing is written before the page has read what it stands on. */
  phase: Ref<'loading' | 'ready' | 'failed'>
  isNew: Ref<boolean>
  locked: Ref<boolean>
  /** Whether the server has not yet taken all that belongs to a save. */
  unfinished: Ref<boolean>
  /** Whether rows and attachments may be changed: they need a saved record. */
  chanpmingxi: Ref<boolean>
  open(): Promise<void>
  save(): Promise<void>
  /** Takes a value that the user has chosen or typed, with the row of a list that it came from. */
  change(name: string, value: unknown, row?: PickerItem): void
  /** The rows under the record, by the names of their lists. */
  lists: Record<string, Rows>
  /** The steps that the user may take. */
  steps: Ref<Action[]>
}

/** The life of one request on its page: opening, filling in, saving, and its way through the workflow. */
export function useRequestForm<F extends Fields, H, R>(
  definition: FormDefinition<F, H> & R,
  kind: ServerKind<H, R>,
): RequestForm<F, H> {
  const page = usePage()
  const office = useOffice()
  const { fields } = definition
  const record = reactive({
    ...kind.blank(),
    ...initialValues({ ...definition.section?.fields, ...fields }),
  }) as unknown as Values<F> & H

  const server = kind.serve(definition, {
    definition: definition as unknown as FormDefinition,
    page,
    office,
    record: record as Basis<H>['record'],
    saved: () => ({
      ...savedValues(fields, record as Record<string, unknown>, definition.record),
      ...definition.adds?.(form),
    }),
  })
  const phase: RequestForm['phase'] = ref('loading')
  const isNew = computed(server.isNew)
  const locked = computed(() => server.closing().locked || definition.readOnly === true)
  const unfinished = computed(() => !isNew.value && definition.follows?.isMissing(form) === true)
  const isSaved = computed(() => !isNew.value && !unfinished.value)
  const chanpmingxi = computed(() => isSaved.value && server.closing().rowsOpen && !definition.readOnly)

  async function finish() {
    if (unfinished.value) await definition.follows?.send(form)
  }

  /** Some servers create rows together with the record. */
  const loadLists = () => Object.values(form.lists).forEach((list) => void list.load())

  const open = once(async () => {
    phase.value = 'loading'
    phase.value = (await server.read()) ? 'ready' : 'failed'
    if (phase.value === 'ready' && !isNew.value) loadLists()
  })

  /** The first reason not to save. */
  function objection(): string | undefined {
    const missing = Object.entries(fields).flatMap(([name, field]) =>
      field.missing ? [[name, field.missing] as const] : [],
    )
    for (const check of definition.checks ?? missing) {
      const message =
        typeof check === 'function'
          ? check(form)
          : isEmpty(record[check[0] as keyof typeof record]) && check[1]
      if (message) return message
    }
  }

  const save = once(async () => {
    if (phase.value !== 'ready') return
    const message = locked.value ? definition.closedMessage : objection()
    if (message) return alert(message)
    if (locked.value) return
    const wasSaved = isSaved.value
    await server.save()
    await finish()
    if (!wasSaved && isSaved.value) loadLists()
  })

  function change(name: string, value: unknown, row?: PickerItem) {
    Object.assign(
      record as object,
      { [name]: value },
      row && (fields[name] ?? server.header[name])?.sets?.(row),
    )
    const values = record as Record<string, string>
    for (const [from, to] of definition.periods ?? []) {
      const [first, last] = [day(values[from]), day(values[to])]
      if ((name === from || name === to) && first && last && last < first) {
        Object.assign(record as object, { [name]: '' })
        return void alert('结束日期不能小于开始日期！')
      }
    }
    if (name in fields) definition.changed?.(form, name)
  }

  /** The form itself can keep a request from going on or from being deleted. */
  const take = once(async ({ id, run }: Action) => {
    const goesOn = id === 'nextbtn'
    const objects = goesOn ? definition.beforeNext : id === 'Delbtn' && definition.beforeDelete
    const message = objects && (await objects(form))
    if (message) return alert(message)
    if (goesOn) await finish()
    if (!goesOn || !unfinished.value) await run()
  })
  const steps = computed(() => server.steps().map((step) => ({ ...step, run: () => take(step) })))

  const form: RequestForm<F, H> = {
    definition,
    page,
    office,
    record,
    request: record as Record<string, unknown>,
    server,
    phase,
    isNew,
    locked,
    unfinished,
    chanpmingxi,
    open,
    save,
    change,
    steps,
    lists: {},
  }
  for (const [name, list] of Object.entries(definition.lists ?? {})) {
    form.lists[name] = useRowList(form as unknown as RequestForm, list)
  }
  definition.setup?.(form)
  void open()
  return form
}
