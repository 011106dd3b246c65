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
export interface StepChoice {
  /** What happens with the request, as the page's title unless the form names its button. */
  title: string
  /** Asks for the steps; a page without them asks for its people at once. */
  steps?(page: StepPage): Promise<Outcome>
  /** What to say when the server refuses the steps, in place of its own words. */
  noSteps?: string
  /** Whether the first of several steps is chosen from the start. */
  startsWithFirst?: boolean
  /** Asks who may handle a step. */
  people(page: StepPage, step: Row, name: string): Promise<Outcome>
  /** Whether the server searches them by the name that the user types. */
  searches?: boolean
  /** What the server calls the names of steps and people, where it isn't the usual. */
  names?: { step: string; person: string }
  /** The types of step that take several people; the first step listed decides for all. */
  severalFor?: readonly unknown[]
  /** Above this number people are listed only once a part of a name has been typed. */
  most?: number
  /** What to say when no step has been chosen; without it that is as if nobody had been chosen. */
  stepRequired?: string
  /** What to say when nobody has been chosen. */
  required: string
  /** The form's function that takes the step. */
  callback: string
  request(form: StepPageExtras, step: Row, people: readonly Row[]): StepRequest
  /** Takes the page's place when the flow has no further step. */
  end?: DistributionChoice
}

/** An employee picker, the function that takes its answer, and what its rows call a person's key and name. */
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
  /** The documented name of the button that ends the page. */
  button?: 'done'
  /** The picker of the readers, where it isn't the usual. */
  readers?: ReaderPicker
  finish(page: StepPage, distribution: Distribution): unknown
}

export const choosing = (definition: StepChoice): PageView => ({
  component: StepChoicePage,
  props: { definition },
})

export const distributing = (definition: DistributionChoice): PageView => ({
  component: DistributionPage,
  props: { definition },
})

/** The step pages of one folder, in both page sets. */
export const stepPages = (pages: Record<string, PageView>) => inSets(() => ofFolder(pages))
