import type { Component } from 'vue'
import type { Answer, Row } from '../../core/api/answers'
import type { Outcome } from '../../core/api/transport'
import type { Check, Fields } from '../../fields'
import { inFolders, inSets } from '../../pages/family'
import type { Extras, Page } from '../../pages/pages'
import type { Columns } from './columns'
import ReportPage from './ReportPage.vue'
import type { ReportContext, Source } from './sources'

/** A report builds one request from its state and shows the returned rows. */
export interface ReportDefinition {
  title: string
  /** Text above the loaded rows, such as the period and the title. */
  caption?(state: Row, rows: readonly Row[]): string
  /** The source of the rows for each folder that has the page (`report` is the legacy folder). */
  rows: { qelreport?: Source; report?: Source } & Record<string, Source>
  /** Extracts the rows from a response that isn't a plain list; undefined if it is malformed. */
  parse?(answer: Answer, state: Row): Row[] | undefined
  /** Loads state that the request needs; undefined if that failed. */
  loadInitial?(context: ReportContext): Promise<Row | undefined>
  criteria?: CriteriaLink
  /** Whether to load the rows on opening; by default only without `criteria` and `searchControl`. */
  loadOnOpen?(state: Row): boolean
  /** Filters on the report page itself; each change reloads. A `required` one can't be cleared. */
  fields?: Fields
  /** Id of a search button. With it, neither opening the page nor changing a filter loads the rows. */
  searchControl?: string
  /** Whether the header has a refresh button. */
  refreshable?: boolean
  /** Texts for the criteria bar until the user has chosen criteria. */
  describeCriteria?(state: Row): readonly unknown[]

  /** Labels and formats of the expected columns; the first is a row's heading. */
  columns: Columns
  /** Whether to omit undeclared columns. By default they follow, under their raw names. */
  fixedColumns?: boolean
  /** Renders the rows, by default as cards. Receives the `report` prop. */
  view?: Component
  /** Pagination controls for a paged source. Also receives the `report` prop. */
  paging?: Component
  emptyText?: string
  photos?: PhotoOptions
  /** The page that a tap on a row opens. */
  rowLink?(row: Row, state: Row): Link
  /** Buttons on each row, keyed by CSS class. */
  rowButtons?(row: Row, state: Row): Record<string, RowButton>
  editing?: EditOptions
  /** The page that the add button opens. */
  addLink?: Link
}

type Link = readonly [path: string, extras: Extras, options?: { id: string }]

/** Opens a page or runs an action. */
type RowButton = { label: string } & ({ link: Link } | { run(report: OpenReport): unknown })

export interface OpenReport extends ReportContext {
  page: Page
  refresh(): Promise<void>
}

/** The report's criteria page, in `qelselect` (or `select` for a legacy report). */
export interface CriteriaLink {
  page: string
  callback: string
  extras(state: Row): Extras
}

export interface PhotoOptions {
  /** The column with the key of the record that the photos are attached to. */
  key: string
  formTypes: readonly string[]
  /** File name prefix for the legacy server's photos, which have no names. */
  legacyName?: string
}

/** Inline editing, one row at a time. */
export interface EditOptions {
  key: string
  fields: Fields
  checks?: readonly Check[]
  save(row: Row, context: ReportContext): Promise<Outcome>
}

/** One report page, for a module whose pages are not named after their file. */
export const reportPage = (definition: Omit<ReportDefinition, 'rows'>, source: Source) => ({
  component: ReportPage,
  props: { definition, source },
})

/** Registers a report page, by default in both page sets. */
export const report = (definition: ReportDefinition, sets?: readonly string[]) =>
  inSets(() => inFolders(definition.rows, (source) => reportPage(definition, source)), sets)
