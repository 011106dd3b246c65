import type { Component } from 'vue'
import type { Answer, Row } from '../../core/api/answers'
import type { Outcome } from '../../core/api/transport'
import type { Check, Fields } from '../../fields'
import { inFolders, inSets } from '../../pages/family'
import type { Extras, Page } from '../../pages/pages'
import type { Columns } from './columns'
import ReportPage from './ReportPage.vue'
import type { ReportContext, Source } from './sources'

/** A report: what it knows becomes one request, whose rows are shown. */
export interface ReportDefinition {
  title: string
  /** What stands above the rows once they have come, such as the period with the title. */
  caption?(state: Row, rows: readonly Row[]): string
  /** Asks for the rows, in each folder that has the page. */
  rows: { qelreport?: Source; report?: Source } & Record<string, Source>
  /** Finds the rows in an answer, where they aren't its list; nothing when it holds something else. */
  parse?(answer: Answer, state: Row): Row[] | undefined
  /** What must be known before the rows are asked for; nothing when it was not to be had. */
  loadInitial?(context: ReportContext): Promise<Row | undefined>
  criteria?: CriteriaLink
  /** Whether the rows are asked for at the opening; by default where there is no page of criteria. */
  loadOnOpen?(state: Row): boolean
  /** Criteria that stand on the page itself; each change asks anew. One that says what is `missing` can't be emptied. */
  fields?: Fields
  /** The documented name of a button that asks, where neither the opening nor such a change does. */
  searchControl?: string
  /** Whether the header has a button that asks again. */
  refreshable?: boolean
  /** The criteria in words, where they aren't those of their page. */
  describeCriteria?(state: Row): readonly unknown[]

  /** How the columns read that the server is expected to send; the first names a row. */
  columns: Columns
  /** Whether the server's other columns are left out. By default they follow, under their own names. */
  fixedColumns?: boolean
  /** How the rows are drawn; by default as cards. The component gets the `report`. */
  view?: Component
  /** The way to further rows, where an answer is one page of them. It gets the `report` too. */
  paging?: Component
  /** What is said when there are no rows. */
  emptyText?: string
  photos?: PhotoOptions
  /** The page that a tap on a row opens. */
  rowLink?(row: Row, state: Row): Link
  /** Buttons on each row, by their documented names. */
  rowButtons?(row: Row, state: Row): Record<string, RowButton>
  editing?: EditOptions
  /** The page on which a new row is made. */
  addLink?: Link
}

type Link = readonly [path: string, extras: Extras, options?: { id: string }]

/** It opens a page, or does something of its own. */
type RowButton = { label: string } & ({ link: Link } | { run(report: OpenReport): unknown })

export interface OpenReport extends ReportContext {
  page: Page
  refresh(): Promise<void>
}

/** A page of criteria, in the folder that belongs to the report's. */
export interface CriteriaLink {
  page: string
  callback: string
  extras(state: Row): Extras
}

export interface PhotoOptions {
  /** The column with the key of the record that they are filed under, and the kinds of that record. */
  key: string
  formTypes: readonly string[]
  /** How the name of a photo begins that the first generation's server sends without one. */
  legacyName?: string
}

/** What can be changed in a row, one row at a time. */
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

/** A report with its page, as a rule in both page sets. */
export const report = (definition: ReportDefinition, sets?: readonly string[]) =>
  inSets(() => inFolders(definition.rows, (source) => reportPage(definition, source)), sets)
