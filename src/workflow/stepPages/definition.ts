import { inSets, ofFolder } from '../../pages/family'
import type { PageView } from '../../pages/pages'
import type { Row } from '../../core/api/answers'
import type { StepPageExtras } from '../../core/navigation/stepOpeners'
import type { Outcome } from '../../core/api/transport'
import type { Distribution, StepRequest } from '../steps'
import DistributionPage from './DistributionPage.vue'
import StepChoicePage from './StepChoicePage.vue'
import type { StepPage } from './stepPage'

/** A page on which the user chooses a step and who handles it. */
export interface HandlerChoice {
  /** The page title, unless the form passes its button's name. */
  title: string
  /** Fetches the steps. A page without steps fetches its people at once. */
  steps?(page: StepPage): Promise<Outcome>
  /** Replaces the server's message when it refuses the steps. */
  noSteps?: string
  /** Whether the first of several steps is preselected. Who handles it isn't, then. */
  startsWithFirst?: boolean
  /** Fetches the people who may handle a step. */
  people(page: StepPage, step: Row, name: string): Promise<Outcome>
  /** Whether the server searches them by the name that the user types. */
  searches?: boolean
  /** The name columns of steps and people, if they differ from the defaults. */
  names?: { step: string; person: string }
  /** The step types that allow several people; the first step listed decides for all. */
  multipleFor?: readonly unknown[]
  /** Above this number people are listed only once a part of a name has been typed. */
  maxListed?: number
  /** The error message if no step is chosen. Defaults to `required`. */
  stepRequired?: string
  /** The error message if nobody is chosen. */
  required: string
  /** The name of the form's callback that performs the step. */
  callback: string
  request(form: StepPageExtras, step: Row, people: readonly Row[]): StepRequest
  /** Replaces this page when the flow has no further step. */
  end?: DistributionChoice
}

/** An employee picker: its page, its callback's name, and the columns of a person's id and name. */
export interface ReaderPicker {
  page: string
  callback: string
  id: string
  name: string
}

/** A page on which the user chooses readers and writes them a notice. */
export interface DistributionChoice {
  title: string
  /** Whether the flow ends with it. */
  ends?: boolean
  /** Whether the readers are left out if there is no notice, of which the page then warns. */
  needsNotice?: boolean
  /** The element id of the submit button. */
  button?: 'done'
  /** Overrides the default picker for the readers. */
  readers?: ReaderPicker
  finish(page: StepPage, distribution: Distribution): unknown
}

export const choosing = (definition: HandlerChoice): PageView => ({
  component: StepChoicePage,
  props: { definition },
})

export const distributing = (definition: DistributionChoice): PageView => ({
  component: DistributionPage,
  props: { definition },
})

/** The step pages of one folder, in both page sets. */
export const stepPages = (pages: Record<string, PageView>) => inSets(() => ofFolder(pages))
