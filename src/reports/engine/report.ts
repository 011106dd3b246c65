import { computed, reactive, ref, shallowRef } from 'vue'
import { listOf, messageOf, type Row } from '../../core/answers'
import { isDoubtful } from '../../core/deeds'
import { deferErrors } from '../../core/networkErrors'
import { newest } from '../../core/newest'
import { accepted, useOffice } from '../../core/office'
import type { Outcome } from '../../core/transport'
import { alike, isEmpty, textOf } from '../../core/values'
import { initialValues } from '../../fields/field'
import { newFilling } from '../../fields/filling'
import { usePage } from '../../pages/pages'
import { toast } from '../../platform/dialogs'
import { mayLose, useRowList } from '../../rows/rowlist'
import { columnsOf } from './columns'
import type { Editing, ReportDefinition } from './definition'
import { firstAlbum, serviceAlbum } from './photos'
import { noUser, withNulls, type Source } from './sources'

export type Report = ReturnType<typeof useReport>

const isSame = (a: unknown, b: unknown) => isEmpty(a) === isEmpty(b) && alike(a, b)

/** Why no rows have come. Without an outcome the report could not begin, for want of its user. */
function failureOf(outcome?: Outcome): { text: string; isNetwork?: boolean } {
  if (!outcome) return { text: noUser }
  if (outcome.is === 'refused' && !isDoubtful(outcome))
    return { text: messageOf(outcome.answer, 'errorMsgTxt') }
  if (outcome.is !== 'lost') return { text: '报表没有加载成功' }
  if (outcome.status === 401) return { text: '没有登录，报表没有加载成功' }
  return { text: '报表没有加载成功，请检查网络', isNetwork: true }
}

/** The life of a report on its page. */
export function useReport(definition: ReportDefinition, source: Source) {
  const { shows, criteria, asksBy, photos, edits, reads = listOf<Row> } = definition
  const page = usePage()
  const office = useOffice()
  const isFirst = page.path.split('/')[1] === 'report'
  const initial: Row = { ...initialValues(definition.fields ?? {}), ...page.extras }
  const state = reactive({ ...initial })
  const asked = { office, state }

  const rows = shallowRef<readonly Row[]>([])
  const phase = ref<'unasked' | 'asking' | 'answered' | 'failed'>('unasked')
  const failure = shallowRef<ReturnType<typeof failureOf>>()
  const album = photos && (isFirst ? firstAlbum(photos) : serviceAlbum(office, photos))
  const question = newest()

  /** What the user has chosen wins over what the report begins with, whichever comes first. */
  let chosen: Row = {}
  let beginning: Promise<boolean> | undefined
  const begin = () =>
    (beginning ??= (definition.begins?.(asked) ?? Promise.resolve({})).then((begun) => {
      if (begun) Object.assign(state, begun, chosen)
      else beginning = undefined
      return !!begun
    }))

  const loadPhotos = () => album?.listing?.load(rows.value)

  /** Asks with the same criteria. The rows stay, and the user's place in them, until newer ones have come. */
  async function refresh() {
    const isNewest = question()
    phase.value = 'asking'
    const outcome = (await begin()) ? await source(asked) : undefined
    if (!isNewest()) return
    const found = outcome?.is === 'accepted' && reads(outcome.answer, state)
    if (found) rows.value = found.map(withNulls)
    failure.value = found ? undefined : failureOf(outcome)
    phase.value = found ? 'answered' : 'failed'
    if (found) await loadPhotos()
  }

  /** Asks with other criteria, under which the former rows never stand. */
  function load(changes: Row = {}) {
    Object.assign(state, (chosen = { ...chosen, ...changes }))
    rows.value = []
    void refresh()
    editor?.leave()
  }

  function onChange(name: string) {
    const { missing } = definition.fields?.[name] ?? {}
    if (missing && isEmpty(state[name])) {
      state[name] = chosen[name] ?? initial[name]
      toast(missing)
    } else if (!asksBy) load({ [name]: state[name] })
  }

  /** Reads the rows again after a save whose answer was lost, and tells whether they hold what was sent. */
  async function isStored(sent: Row, { key, fields }: Pick<Editing, 'key' | 'fields'>) {
    await refresh()
    const stored = phase.value === 'answered' && rows.value.find((row) => row[key] === sent[key])
    return !!stored && Object.keys(fields).every((name) => isSame(stored[name], sent[name]))
  }

  const useEditor = ({ save, checks = [], ...list }: Editing) =>
    useRowList(
      { page, office, record: state, key: () => 0, lists: {} },
      {
        ...list,
        title: definition.title,
        table: page.path.split('/').at(-1) ?? '',
        checksChanges: checks,
        store: () => ({
          // Called when a row is left after a failed save, which the rows may not know of yet.
          async list() {
            if (phase.value === 'failed') await refresh()
            return []
          },
          update: (row) =>
            deferErrors(async () => {
              const outcome = await save(row, asked)
              if (isDoubtful(outcome) && (await isStored(row, list))) return row
              if (!(await accepted(outcome, { first: 'errorMsgTxt' }))) return
              rows.value = rows.value.map((other) => (other[list.key] === row[list.key] ? row : other))
              return row
            }),
        }),
      },
    )
  const editor = edits && useEditor(edits)
  page.beforeBack(async () => {
    if (!editor?.opened.value) return
    if (!editor.isDirty() || (await mayLose())) editor.leave()
    return false
  })

  /** The page of criteria says them in words just before it answers. */
  const said = shallowRef<readonly unknown[]>()
  if (criteria) {
    page.answers.criteriaInWords = (text) => (said.value = JSON.parse(text) as string[])
    page.answers[criteria.callback] = (text) => load(JSON.parse(text) as Row)
  }

  void begin()
  if (definition.asksAtOnce?.(state) ?? !(criteria || asksBy)) load()

  return {
    definition,
    page,
    office,
    state,
    rows,
    phase,
    failure,
    load,
    refresh,
    editor,
    isEdited: (row: Row) =>
      !!edits && !!editor?.opened.value && editor.opened.value.before[edits.key] === row[edits.key],
    filling: newFilling({ page, office }, state, { changed: onChange }),
    columns: computed(() => columnsOf(shows, rows.value, definition.fixedColumns)),
    /** The columns that are hidden; the user's choice outlasts the rows. */
    hidden: reactive(
      new Set(
        Object.entries(shows).flatMap(([name, column]) =>
          typeof column === 'object' && column.hidden ? name : [],
        ),
      ),
    ),
    words: computed(() => (said.value ?? definition.says?.(state) ?? []).map(textOf).filter(Boolean)),
    search:
      criteria &&
      (() => page.open(`../${isFirst ? 'select' : 'qelselect'}/${criteria.page}`, criteria.extras(state))),
    album,
    loadPhotos,
  }
}
