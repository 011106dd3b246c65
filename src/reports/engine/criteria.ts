import type { Row } from '../../core/api/answers'
import type { Check, Fields } from '../../fields'
import { inFolders, inSets, type PageFamily } from '../../pages/family'
import type { Extras } from '../../pages/pages'
import CriteriaPage from './CriteriaPage.vue'
import type { ReportContext } from './sources'

/** A page on which the user says what a report is to show. */
export interface Criteria {
  fields: Fields
  /** Checked before the answer, ahead of what the fields say is missing. */
  checks?: readonly Check[]
  /** What the fields begin with that only the server knows; nothing when it was not to be had. */
  loadInitial?(context: ReportContext): Promise<Row | undefined>
  /** The report's function that takes the answer. */
  callback: string
  toResult(record: Row, extras: Extras): Row
}

/** A page of criteria by the folders that have it, as a rule in both page sets. */
export const criteria = (folders: Record<string, Criteria>, sets?: readonly string[]): PageFamily =>
  inSets(
    () =>
      inFolders(folders, (definition) => ({
        component: CriteriaPage,
        props: { definition },
      })),
    sets,
  )
