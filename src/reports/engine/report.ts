import { computed, reactive, ref, shallowRef } from 'vue'
import { listOf, messageOf, type Row } from '../../core/answers'
import { formatDate } from '../../core/dates'
import { isDoubtful } from '../../core/deeds'
import { createDownload } from '../../core/downloads'
import { downloadFirstFile } from '../../core/firstfiles'
import { newest } from '../../core/newest'
import { accepted, useOffice } from '../../core/office'
import { isEmpty, textOf } from '../../core/values'
import { initialValues } from '../../fields/field'
import { newFilling } from '../../fields/filling'
import { usePage } from '../../pages/pages'
import { mayLose, useRowList } from '../../rows/rowlist'
import { columnsOf } from './columns'
import type { Editing, ReportDefinition } from './definition'
import { photosOf, withNulls, type Source } from './sources'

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
  /** The photos by the keys of their rows; nothing where they did not come. */
  const files = shallowRef<Map<string, Row[]> | undefined>(new Map())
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

  async function loadPhotos() {
    const of = rows.value
    const keys = photos && !isFirst ? of.map((row) => row[photos.key]).filter((key) => !isEmpty(key)) : []
    files.value = new Map()
    const found = photos && keys.length ? await photosOf(asked, keys, photos.kinds) : new Map()
    if (rows.value === of) files.value = found
  }

  /** Asks for the rows anew. Those of other criteria never stand under the new ones. */
  async function load(changes: Row = {}) {
    const isNewest = question()
    Object.assign(state, (chosen = { ...chosen, ...changes }))
    editor?.leave()
    rows.value = []
    phase.value = 'asking'
    const outcome = (await begin()) ? await source(asked) : undefined
    if (!isNewest()) return
    const found = outcome?.is === 'accepted' && reads(outcome.answer)
    if (found) rows.value = found.map(withNulls)
    if (outcome?.is === 'refused') refusal.value = messageOf(outcome.answer, 'errorMsgTxt')
    phase.value = found ? 'answered' : outcome?.is === 'refused' && !isDoubtful(outcome) ? 'refused' : 'lost'
    await loadPhotos()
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
    editor,
    filling: newFilling({ page, office }, state, {
      changed: (name) => asksBy || load({ [name]: state[name] }),
    }),
    columns: computed(() => columnsOf(definition.shows, rows.value)),
    /** The columns that the user has hidden; his choice outlasts the rows. */
    hidden: reactive(new Set<string>()),
    words: computed(() => (said.value ?? definition.says?.(state) ?? []).map(textOf).filter(Boolean)),
    search:
      criteria &&
      (() => page.open(`../${isFirst ? 'select' : 'qelselect'}/${criteria.page}`, criteria.extras(state))),
    lacksPhotos: computed(() => !files.value),
    loadPhotos,

    /** What opens each photo of a row. The first generation's rows bring the ids of theirs. */
    photosOf(row: Row): (() => unknown)[] {
      if (!photos) return []
      if (!isFirst) {
        return (files.value?.get(textOf(row[photos.key])) ?? []).map(
          (file) => () =>
            createDownload(office, {
              file_id: textOf(file.file_id),
              file_realname: textOf(file.file_realname),
            }),
        )
      }
      const name = () => `${photos.firstName}${formatDate(new Date(), 'yyyyMMddhhmmss')}.jpg`
      const ids = textOf(row.file_ids).split(',').filter(Boolean)
      return ids.map((file_ID) => () => downloadFirstFile({ file_ID, file_Realname: name() }))
    },
  }
}
