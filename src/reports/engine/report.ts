import { computed, reactive, ref, shallowRef } from 'vue'
import { listOf, messageOf, withNulls, type Row } from '../../core/api/answers'
import { deferErrors } from '../../core/api/networkErrors'
import { newest } from '../../core/async/newest'
import { acceptedOrAlert, useApi } from '../../core/api/apiClient'
import { isUnconfirmed, type Outcome } from '../../core/api/transport'
import { isSameValue, isEmpty, textOf } from '../../core/utils/values'
import { initialValues } from '../../fields/field'
import { createFormState } from '../../fields/formState'
import { usePage } from '../../pages/pages'
import { toast } from '../../platform/dialogs'
import { confirmDiscard, useRowList } from '../../rows/rowList'
import { columnsOf } from './columns'
import type { EditOptions, ReportDefinition } from './definition'
import { legacyAlbum, serviceAlbum } from './photos'
import { noUser, type Source } from './sources'

export type Report = ReturnType<typeof useReport>

const isSame = (a: unknown, b: unknown) => isEmpty(a) === isEmpty(b) && isSameValue(a, b)

/** Describes a failed load. No outcome means that `loadInitial` could not load the user. */
function failureOf(outcome?: Outcome): { text: string; isNetwork?: boolean } {
  if (!outcome) return { text: noUser }
  if (outcome.is === 'refused' && !isUnconfirmed(outcome))
    return { text: messageOf(outcome.answer, 'errorMsgTxt') }
  if (outcome.is !== 'lost') return { text: '报表没有加载成功' }
  if (outcome.status === 401) return { text: '没有登录，报表没有加载成功' }
  return { text: '报表没有加载成功，请检查网络', isNetwork: true }
}

/** State and actions of a report page. */
export function useReport(definition: ReportDefinition, source: Source) {
  const { columns, criteria, searchControl, photos, editing, parse = listOf<Row> } = definition
  const page = usePage()
  const api = useApi()
  const isLegacy = page.path.split('/')[1] === 'report'
  const initial: Row = { ...initialValues(definition.fields ?? {}), ...page.extras }
  const state = reactive({ ...initial })
  const context = { api, state }

  const phase = ref<'idle' | 'loading' | 'loaded' | 'failed'>('idle')
  /** The last rows that came, with the state and the criteria that describe them. A failed search keeps them. */
  const loaded = shallowRef({ rows: [] as readonly Row[], state: initial, criteria: '' })
  /** Whether a search for other criteria, such as another month, has been started since. */
  const isOutdated = ref(false)
  const rows = computed(() => (isOutdated.value && phase.value === 'loading' ? [] : loaded.value.rows))
  const failure = shallowRef<ReturnType<typeof failureOf>>()
  /** The page of a paged report. After a failed one the previous page is shown again. */
  const locate = computed(() => Number((phase.value === 'failed' ? loaded.value.state : state).locate ?? 0))
  const album = photos && (isLegacy ? legacyAlbum(photos) : serviceAlbum(api, photos, rows))
  const nextRequest = newest()

  /** The user's choices override the initial values, whichever arrives first. */
  let chosen: Row = {}
  let initializing: Promise<boolean> | undefined
  const initialize = () =>
    (initializing ??= (definition.loadInitial?.(context) ?? Promise.resolve({})).then((values) => {
      if (values) Object.assign(state, values, chosen)
      else initializing = undefined
      return !!values
    }))

  /** Reloads with the same criteria, keeping the rows and the scroll position until new rows arrive. */
  async function refresh() {
    const isNewest = nextRequest()
    phase.value = 'loading'
    const outcome = (await initialize()) ? await source(context) : undefined
    if (!isNewest()) return
    const found = outcome?.is === 'accepted' && parse(outcome.answer, state)
    if (found) {
      loaded.value = { rows: found.map(withNulls), state: { ...state }, criteria: criteriaText.value }
      isOutdated.value = false
    }
    failure.value = found ? undefined : failureOf(outcome)
    phase.value = found ? 'loaded' : 'failed'
    if (found) await album?.listing?.load()
  }

  /** Loads with new criteria. */
  function load(changes: Row = {}) {
    Object.assign(state, (chosen = { ...chosen, ...changes }))
    isOutdated.value = true
    void refresh()
    editor?.cancel()
  }

  async function onChange(name: string) {
    const { required } = definition.fields?.[name] ?? {}
    const isMissing = required && isEmpty(state[name])
    if (isMissing) toast(required)
    if (isMissing || !(await canEndEditing())) state[name] = chosen[name] ?? initial[name]
    else if (!searchControl) load({ [name]: state[name] })
  }

  /** Reloads after an unconfirmed save and returns whether the server has the sent values. */
  async function isStored(sent: Row, { key, fields }: Pick<EditOptions, 'key' | 'fields'>) {
    await refresh()
    const stored = phase.value === 'loaded' && rows.value.find((row) => row[key] === sent[key])
    return !!stored && Object.keys(fields).every((name) => isSame(stored[name], sent[name]))
  }

  const useEditor = ({ save, checks = [], ...list }: EditOptions) =>
    useRowList(
      { page, api, record: state, key: () => 0, lists: {} },
      {
        ...list,
        title: definition.title,
        table: page.path.split('/').at(-1) ?? '',
        updateChecks: checks,
        store: () => ({
          // Called when editing ends after a failed save, when the rows may be stale.
          async list() {
            if (phase.value === 'failed') await refresh()
            return []
          },
          update: (row) =>
            deferErrors(async () => {
              const outcome = await save(row, context)
              if (isUnconfirmed(outcome) && (await isStored(row, list))) return row
              if (!(await acceptedOrAlert(outcome, { prefer: 'errorMsgTxt' }))) return
              const changed = loaded.value.rows.map((old) => (old[list.key] === row[list.key] ? row : old))
              loaded.value = { ...loaded.value, rows: changed }
              return row
            }),
        }),
      },
    )
  const editor = editing && useEditor(editing)
  const canEndEditing = async () => !editor?.isDirty() || confirmDiscard()
  page.beforeBack(async () => {
    if (!editor?.editing.value) return
    if (await canEndEditing()) editor.cancel()
    return false
  })

  /** The criteria page sends its display texts just before its result. */
  const chosenTexts = shallowRef<readonly unknown[]>()
  const criteriaText = computed(() =>
    (chosenTexts.value ?? definition.describeCriteria?.(state) ?? []).map(textOf).filter(Boolean).join(' · '),
  )
  if (criteria) {
    page.answers.onCriteriaTexts = (text) => (chosenTexts.value = JSON.parse(text) as string[])
    page.answers[criteria.callback] = (text) => load({ locate: locate.value, ...(JSON.parse(text) as Row) })
  }

  void initialize()
  if (definition.loadOnOpen?.(state) ?? !(criteria || searchControl)) load()

  return {
    definition,
    page,
    api,
    state,
    loaded,
    rows,
    phase,
    locate,
    failure,
    load,
    refresh,
    editor,
    isOutdated,
    isEdited: (row: Row) =>
      !!editing && !!editor?.editing.value && editor.editing.value.before[editing.key] === row[editing.key],
    formState: createFormState({ page, api }, state, { onChange }),
    columns: computed(() => columnsOf(columns, rows.value, definition.fixedColumns)),
    /** Names of the hidden columns; kept across reloads. */
    hidden: reactive(
      new Set(
        Object.entries(columns).flatMap(([name, column]) =>
          typeof column === 'object' && column.hidden ? name : [],
        ),
      ),
    ),
    /** Whether the user has submitted criteria, even if all were left empty. */
    hasSearched: computed(() => !!chosenTexts.value),
    criteriaText,
    search:
      criteria &&
      (() => page.open(`../${isLegacy ? 'select' : 'qelselect'}/${criteria.page}`, criteria.extras(state))),
    album,
  }
}
