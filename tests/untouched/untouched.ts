import type { Row } from '../../src/core/api/answers'
import type { Outcome } from '../../src/core/api/transport'
import { textOf } from '../../src/core/utils/values'
import { savedNames, withOptions, type Field, type Fields } from '../../src/fields/field'
import { createFormState, type FormState } from '../../src/fields/formState'
import type { PageDefinition } from '../../src/forms/engine/definition'
import type { Form } from '../../src/forms/engine/form'
import type { RecordOptions } from '../../src/forms/engine/record'
import { loadedViews, stack, type PageView } from '../../src/pages/pages'
import { allPaths, viewOf } from '../../src/registry'
import type { KeyedList, RowOwner } from '../../src/rows/rowList'
import { companionOf, isSelect } from '../../src/sheets/engine/binding'
import type { Phone, Sent } from '../harness'
import { flowOf } from '../requests'
import { openingsOf } from '../sweep/openings'
import { settle } from '../sweep/sweep'
import { setByDesign } from './setByDesign'

/** Legal values that forms seldom meet, by kind of column. In each round a column holds another one. */
const unusual = {
  key: [null, 0, '0', '12.00'],
  tick: [null, true, 'True', '0'],
  date: [null, '2026-03-01T00:00:00', '2026-03-01T08:30:00.123', '2026-03-01'],
  other: [null, 0, '07.50', ' 1,300盒\n'],
}
export const rounds = [0, 1, 2, 3]

function kindOf(name: string, { render, format }: Field, formState: FormState): keyof typeof unusual {
  const time = '2026-03-01T08:30:00'
  if (!render && /id\d*$/.test(name)) return 'key'
  if (format?.('', formState) === '否') return 'tick'
  return format && !['', time].includes(format(time, formState)) ? 'date' : 'other'
}

export const unusualValues = (fields: Fields, formState: FormState, round: number): Row =>
  Object.fromEntries(
    Object.entries(fields).map(([name, field], at) => [
      name,
      unusual[kindOf(name, field, formState)][(at + round) % rounds.length],
    ]),
  )

/** What a server takes a value for: "12.00" is 12 and midnight a day, but 007 isn't 7 and null isn't an empty text. */
const meaningOf = (value: unknown) =>
  value === null
    ? null
    : textOf(value)
        .replace(/^true$/i, '1')
        .replace(/^(\d+)\.0+$/, '$1')
        .replace(/^(\d{4}-\d\d-\d\d)[T ]00:00(:00.*)?$/, '$1')

type Definition = PageDefinition & Partial<RecordOptions> & { table?: string }
/** A page that a form's definition makes. */
export interface FormPage {
  path: string
  view: PageView & { props: { definition: Definition } }
}

/** All forms, named by their first page. Pages that differ only in who may change what are one form. */
export async function allForms(): Promise<[name: string, pages: FormPage[]][]> {
  const wanted = new RegExp(import.meta.env.SWEEP as string)
  const ids = new Map<unknown, number>()
  const idOf = (part: unknown) => ids.get(part) ?? ids.set(part, ids.size).size - 1
  const forms = new Map<string, FormPage[]>()
  for (const path of (await allPaths()).filter((path) => wanted.test(path))) {
    const view = (await viewOf(path)) as FormPage['view']
    if (!view.props?.kind) continue
    const { definition } = view.props
    const options = { ...definition, fields: 0, lists: 0, lock: 0, checks: 0, before: 0, heading: 0 }
    const parts = [options, definition.fields, definition.lists].flatMap((of) => Object.entries(of).flat())
    const id = parts.map(idOf).join()
    forms.set(id, [...(forms.get(id) ?? []), { path, view }])
  }
  return [...forms.values()].map((pages) => [pages[0]!.path, pages])
}

const noRules = { required: '', maxLength: 0 }

/** A definition that reads `record` and unusual rows, and whose rules don't object to them. */
function testable(definition: Definition, record: Row, onLoad: (form: Form) => void): Definition {
  const lists = Object.entries(definition.lists).map(([name, list]) => {
    const rows = (owner: RowOwner) =>
      rounds.map((round) => ({
        ...unusualValues(list.fields, createFormState(owner, {}), round),
        [list.key]: round + 1,
      }))
    const store = (owner: RowOwner, keyed: KeyedList) => ({
      ...list.store(owner, keyed),
      list: async () => rows(owner),
    })
    return [name, { ...list, fields: withOptions(list.fields, noRules), updateChecks: false, store }]
  })
  const found = async (): Promise<Outcome> => ({ is: 'accepted', answer: { executedModel: { ...record } } })
  return {
    ...definition,
    fields: withOptions(definition.fields, noRules),
    checks: [],
    before: {},
    lists: Object.fromEntries(lists) as Definition['lists'],
    // A record without a flow need not be on the demo server.
    initialKey: () => 1,
    recordApi(...context) {
      const { write, ...api } = definition.recordApi!(...context)
      return { ...api, fetchRecord: found, write: (key) => write(key).then(found) }
    },
    onLoad(form) {
      onLoad(form)
      return definition.onLoad?.(form)
    },
  }
}

/** Opens a stored record of a form, as somebody who may do what is asked for. */
export async function openStored(it: Phone, pages: FormPage[], may: (form: Form) => boolean = () => true) {
  for (const { path, view } of pages) {
    let form: Form | undefined
    const record: Row = {}
    const definition = testable(view.props.definition, record, (loaded) => (form = loaded))
    loadedViews.set(path, { ...view, props: { ...view.props, definition } })
    const version = flowOf(it.backend, path)?.version
    for (const { extras, account } of openingsOf(it.backend, path)) {
      if (account) await it.signIn(account)
      const open = async () => {
        form = undefined
        stack.splice(0)
        it.open(path, extras)
        await settle()
        return form as Form | undefined
      }
      const opened = await open()
      if (!opened || opened.isNew.value || !may(opened)) continue
      const key = textOf(extras.buzPKID ?? extras.appO_Id)
      const stored = version && it.backend.tables.find(version.table, version.key, key)
      return { form: opened, definition, record: (stored ?? record) as Row, reopen: open }
    }
  }
}

/** The columns that a request writes, in each of the ways in which they travel. */
function columnsOf({ body }: Sent): Row {
  const { BuzJSON, buzjson, FucParms } = Object(body) as { FucParms?: Row[] } & Record<string, string>
  if (BuzJSON) return JSON.parse(BuzJSON) as Row
  if (buzjson) {
    const { additionFields: texts = [] } = body as { additionFields?: Row[] }
    return {
      ...Object.values(JSON.parse(buzjson) as Record<string, Row>)[0],
      ...Object.fromEntries(texts.map(({ fieldName, fieldValue }) => [fieldName, fieldValue])),
    }
  }
  return FucParms
    ? Object.fromEntries(FucParms.map(({ FieldName, FieldValue }) => [textOf(FieldName).trim(), FieldValue]))
    : (Object(body) as Row)
}

/** Returns the columns of the request that carries most of them. */
function writtenIn(sent: readonly Sent[], names: readonly string[]): [name: string, value: unknown][] {
  const requests = sent.map((request) => {
    const columns = columnsOf(request)
    return names.flatMap((name): [string, unknown][] => {
      const sentName = [name, `in_${name}`].find((column) => column in columns)
      return sentName ? [[name, columns[sentName]]] : []
    })
  })
  return requests.sort((a, b) => b.length - a.length)[0] ?? []
}

const writes = ['record/update', 'function/procedure']
const grant = () => Response.json({ isSucceed: true, executedModel: { out_result: 1 } })

interface Edit {
  fields: Fields
  formState: FormState
  stored: Row
  save(): Promise<unknown>
}

/** Changes one field, saves, and returns what else comes back to the server with another meaning. */
export async function changesIn(it: Phone, { fields, formState, stored, save }: Edit): Promise<string[]> {
  const { record } = formState
  // A result that was never stored is calculated by any save.
  const isMissing = (name: string) => fields[name]?.computed && stored[name] === null
  const names = savedNames(fields).filter((name) => name in stored && !isMissing(name))
  const isOpen = ({ visible, readonly }: Field) =>
    visible?.(record, formState) !== false && !readonly?.(record, formState)
  const operands = new Set(Object.values(fields).flatMap(({ computed }) => computed?.from ?? []))
  const edited = names.findLast((name) => {
    const field = fields[name]!
    return field.is === 'typed' && !field.validate && !operands.has(name) && isOpen(field)
  })
  if (edited) formState.setValue(edited, '改过')
  const expected = { ...stored, ...(edited && { [edited]: '改过' }) }

  // The demo server would refuse some of these values.
  for (const service of writes) it.setResponse(service, grant)
  const from = it.sent.length
  void save()
  await settle()
  for (const service of writes) it.setResponse(service, 'answer')

  const written = writtenIn(it.sent.slice(from), names)
  if (names.length && !written.length) return ['nothing was saved']
  const sent = new Map(written)
  // A sheet leaves out the hidden half of a choice if it isn't known: the key (x) or the text (x_mc).
  const isOptional = (name: string) =>
    !fields[name]?.render &&
    (isSelect(fields, name) || Object.keys(fields).some((key) => companionOf(key) === name))
  return names.flatMap((name) => {
    if (!sent.has(name)) return isOpen(fields[name]!) && !isOptional(name) ? `${name} isn't sent` : []
    const [before, after] = [expected[name], sent.get(name)]
    return meaningOf(before) === meaningOf(after)
      ? []
      : `${name}: ${JSON.stringify(before)} → ${JSON.stringify(after)}`
  })
}

/** Leaves out what a save sets by design. */
export function unintended(path: string, changes: readonly string[]) {
  const intended = setByDesign[path.split('/')[1]!] ?? []
  return changes.filter((change) => !intended.some((known) => change.startsWith(known)))
}
