import { inFolders, inSets } from '../../pages/family'
import type { Extras } from '../../pages/pages'
import type { Row } from '../../core/api/answers'
import type { PickerItem } from '../../core/api/lookups'
import type { ApiClient } from '../../core/api/apiClient'
import type { Outcome } from '../../core/api/transport'
import PickerPage from './PickerPage.vue'

/** What a picker knows when it asks for its rows. */
export interface PickerContext {
  api: ApiClient
  extras: Extras
  /** What the user has typed, by the names of the search inputs. */
  typed: Record<string, string>
  /** What the user has chosen to search by, by the names of the choices. */
  sought: Record<string, PickerItem>
}

/** Something to search by that is chosen from a list. */
export interface SearchChoice {
  label: string
  /** The documented name of its control. */
  control: string
  items(api: ApiClient): Promise<readonly PickerItem[]>
}

/** A page on which the user chooses rows for a field of the page that opened it. */
export interface PickerDefinition {
  title: string
  /** Asks for the rows, in each folder that has the page. */
  rows: Record<string, (asked: PickerContext) => Promise<Outcome>>
  /** How a row reads, and a second line where one helps. */
  text(row: Row): string
  note?(row: Row): string
  /** Search inputs, with their labels; the server searches when the user says so. */
  search?: Record<string, string>
  /** What else the server searches by, above the inputs. */
  choices?: Record<string, SearchChoice>
  /** Whether the rows are asked for only by a search, not when the page opens. */
  searchesFirst?: boolean
  /** Whether a search without any text does nothing. */
  needsText?: boolean
  /** Whether a search looks through the rows that came when the page opened, by their text; before it none is seen. */
  searchesHere?: boolean
  /** The input by whose text the rows are narrowed while the user types; it may be one for searching, too. */
  filters?: string
  /** The label of a button that asks for the rows again, where there is nothing to search by. */
  refreshes?: string
  /** Whether one row is chosen whatever the opener asks for. */
  single?: boolean
  /** Rows with the same value in this column are chosen together. */
  together?: string
  /** Whether the answer holds one bare row in place of a list. */
  answersRow?: boolean
  /** What to say when the server refuses to list the rows. */
  refused?: string
  /** What to say when nothing has been chosen. */
  required: string
  /** The opener's function that takes the choice. */
  callback: string
}

/** What some columns of a row say, without those that are empty. */
export const joinTexts = (...columns: unknown[]) => columns.filter(Boolean).join(' ')

/** A picker with its page, as a rule in both page sets. */
export const picker = (definition: PickerDefinition, sets?: readonly string[]) =>
  inSets(
    () => inFolders(definition.rows, (rows) => ({ component: PickerPage, props: { definition, rows } })),
    sets,
  )
