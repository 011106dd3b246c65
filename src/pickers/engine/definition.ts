import { inFolders, inSets } from '../../pages/family'
import type { Page } from '../../pages/pages'
import type { Row } from '../../core/api/answers'
import type { PickerItem } from '../../core/api/lookups'
import type { ApiClient } from '../../core/api/apiClient'
import type { Outcome } from '../../core/api/transport'
import PickerPage from './PickerPage.vue'

/** What a row source receives. */
export interface PickerContext {
  api: ApiClient
  page: Page
  /** The page's extras, and the values of its `search` and `searchSelects`, by name. */
  state: Row
}

/** A search criterion that is selected from a list. */
interface SearchSelect {
  label: string
  /** The element id of its control. */
  control: string
  items(api: ApiClient): Promise<readonly PickerItem[]>
}

/** A page on which the user chooses rows for a field of the page that opened it. */
export interface PickerDefinition {
  title: string
  /** The row source for each folder that has the page: `qelselect` (second-generation) or `select` (legacy). */
  rows: Record<string, (context: PickerContext) => Promise<Outcome>>
  /** A row's main text, and an optional second line. */
  text(row: Row): string
  note?(row: Row): string
  /** Labels of the search inputs, by name. Submitting them fetches the rows again. */
  search?: Record<string, string>
  /** Select controls for further search criteria, shown above the inputs. */
  searchSelects?: Record<string, SearchSelect>
  /** Fetch rows only on a search, not when the page opens. */
  lazy?: boolean
  /** Ignore a search with empty text. */
  requiresSearchText?: boolean
  /** Fetch once on opening and search the rows' text on the client. No row is shown before the first search. */
  searchLocally?: boolean
  /** Name of an input that filters the loaded rows as the user types. It may be one of the `search` inputs. */
  filterBy?: string
  /** Adds a refresh button with this label beside it, for pickers without search inputs. */
  refreshLabel?: string
  /** Force single selection, even if the opener allows several rows. */
  single?: boolean
  /** Rows with the same value in this column are selected together. */
  groupBy?: string
  /** Return the row itself instead of an array of rows. */
  returnsSingleRow?: boolean
  /** Shown when the server rejects the request for the rows. */
  loadErrorMessage?: string
  /** Shown when the user confirms without a selection. */
  required: string
  /** Name of the opener's function that receives the selection. */
  callback: string
}

/** Joins the non-empty values with spaces. */
export const joinTexts = (...columns: unknown[]) => columns.filter(Boolean).join(' ')

/** Defines a picker's pages, by default in both page sets. */
export const pickerPage = (definition: PickerDefinition, sets?: readonly string[]) =>
  inSets(
    () => inFolders(definition.rows, (rows) => ({ component: PickerPage, props: { definition, rows } })),
    sets,
  )
