import type { Row } from '../../core/api/answers'
import type { Check, Fields } from '../../fields'
import { inFolders, inSets, type PageFamily } from '../../pages/family'
import type { Extras } from '../../pages/pages'
import CriteriaPage from './CriteriaPage.vue'
import type { ReportContext } from './sources'

/** A page on which the user chooses a report's search criteria. */
export interface Criteria {
  fields: Fields
  /** Run on submit, before the checks for required fields. */
  checks?: readonly Check[]
  /** Loads initial field values from the server; undefined if that failed. */
  loadInitial?(context: ReportContext): Promise<Row | undefined>
  /** Name of the report's callback that receives the result. */
  callback: string
  toResult(record: Row, extras: Extras): Row
}

/** Registers a criteria page in the given folders, by default in both page sets. */
export const criteria = (folders: Record<string, Criteria>, sets?: readonly string[]): PageFamily =>
  inSets(
    () =>
      inFolders(folders, (definition) => ({
        component: CriteriaPage,
        props: { definition },
      })),
    sets,
  )
