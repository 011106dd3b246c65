import { computed, reactive, ref, shallowRef } from 'vue'
import { listOf, messageOf, type Row } from '../../core/answers'
import { isDoubtful } from '../../core/deeds'
import { newest } from '../../core/newest'
import { accepted, useOffice } from '../../core/office'
import { textOf } from '../../core/values'
import { initialValues } from '../../fields/field'
import { newFilling } from '../../fields/filling'
import { usePage } from '../../pages/pages'
import { mayLose, useRowList } from '../../rows/rowlist'
import { columnsOf } from './columns'
import type { Editing, ReportDefinition } from './definition'
import { firstAlbum, serviceAlbum } from './photos'
import { withNulls, type Source } from './sources'

export type Report = ReturnType<typeof useReport>

/** The life of a report on its page. */
export function useReport(definition: ReportDefinition, source: Source) {
  const { criteria, asksBy, photos, edits, reads = listOf<Row> } = definition
  const page = usePage()
  const office = useOffice()
  const isFirst = page.path.split('/')[1] === 'report'
  const state: Row = reactive({ ...initialValues(definition.fields ?? {}), ...page.extras })
  const asked = { office, state }

  const rows = shallowRef<readonly Row[]>([])
  const phase = ref<'unasked' | 'asking' | 'answered' | 'refused' | 'lost'>('unasked')
  const refusal = ref('')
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

  async function ask() {
    const isNewest = question()
    editor?.leave()
    phase.value = 'asking'
    const outcome = (await begin()) ? await source(asked) : undefined
    if (!isNewest()) return
    const found = outcome?.is === 'accepted' && reads(outcome.answer)
    if (found) rows.value = found.map(withNulls)
    if (outcome?.is === 'refused') refusal.value = messageOf(outcome.answer, 'errorMsgTxt')
    phase.value = found ? 'answered' : outcome?.is === 'refused' && !isDoubtful(outcome) ? 'refused' : 'lost'
    if (found) await loadPhotos()
  }

  /** Asks with other criteria, under which the former rows never stand. */
  function load(changes: Row = {}) {
    Object.assign(state, (chosen = { ...chosen, ...changes }))
    rows.value = []
    return ask()
  }

  /** Asks the same again. The rows stay, and the user's place in them, until newer ones have come. */
  async function refresh() {
    if (!editor?.isDirty() || (await mayLose())) await ask()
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
          list: async () => [],
          async update(row) {
            if (!(await accepted(await save(row, asked), { first: 'errorMsgTxt' }))) return
            rows.value = rows.value.map((other) => (other[list.key] === row[list.key] ? row : other))
            return row
          },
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
  if (definition.asksAtOnce?.(state) ?? !(criteria || asksBy)) void load()

  return {
    definition,
    page,
    state,
    rows,
    phase,
    refusal,
    load,
    refresh,
    editor,
    filling: newFilling({ page, office }, state, {
      changed: (name) => asksBy || load({ [name]: state[name] }),
    }),
    columns: computed(() => columnsOf(definition.shows, rows.value)),
    /** The columns that the user has hidden; his choice outlasts the rows. */
    hidden: reactive(new Set<string>()),
    words: computed(() => {
      const words = (said.value ?? definition.says?.(state) ?? []).map(textOf).filter(Boolean)
      return said.value && !words.length ? ['全部'] : words
    }),
    search:
      criteria &&
      (() => page.open(`../${isFirst ? 'select' : 'qelselect'}/${criteria.page}`, criteria.extras(state))),
    album,
    loadPhotos,
  }
}
