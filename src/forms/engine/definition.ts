import type { Row } from '../../core/api/answers'
import type { Check } from '../../fields/checks'
import type { Consistent, Field, Fields, Values } from '../../fields/field'
import type { Period } from '../../fields/formState'
import { bothSets, type PageFamily } from '../../pages/family'
import type { KeyedList, Rows } from '../../rows/rowList'
import type { Form } from './form'
import FormPage from './FormPage.vue'
import type { Action, FormKind, defaultLabels, StepKind } from './adapter'
import { locksOf, type Lock } from './lock'

/** What speaks against a step, if anything does: a message, or true where the user has heard it already. */
export type Guard<Of = Form> = (form: Of) => GuardResult | Promise<GuardResult>
type GuardResult = string | boolean | undefined

/** The ways of a request, a save that has passed its checks, and the moment after the page of the next step. */
export type GuardPoint = StepKind | 'save' | 'send'

/** One form, whose record is `R`. Everything that it doesn't say is the same for all forms. */
export interface FormDefinition<R = Row, Name extends string = string, Of = Form> {
  /** What the request is called; its number and its attachments are kept under this name. */
  title: string
  /** What the page is called, where that differs. */
  heading?: string
  /** The saved fields in the server's order, where they are others than those of the screen in its order. */
  columns?: readonly Name[]
  /** What is saved beside the fields. */
  extraColumns?: (form: Of) => Row
  /** Checked before a save, in order, ahead of what the fields say is missing. */
  checks?: readonly Check<R, Of>[]
  periods?: readonly Period<Name>[]
  /** Fields that this page doesn't have. */
  omit?: readonly Name[]
  /** What can't be changed, and when. */
  lock?: Lock<Name>
  /** Whether rows and attachments stand below the fields, and not on tabs of their own. */
  onePage?: boolean
  /** Fields that are saved apart from the others. */
  section?: Section
  labels?: Partial<typeof defaultLabels>

  /** Runs after the user has chosen or typed a value. */
  onChange?: (form: Of, field: Name) => unknown
  /** Recomputes what follows from a field: after the user's change, and after another editor's was merged. */
  derive?: (form: Of, field: Name) => unknown
  /** Runs once the record and its applicant are there. */
  onLoad?: (form: Of) => unknown
  /** Runs after each save, and is awaited before the rows of a record that was new are read. */
  onSaved?: (form: Of, wasNew: boolean) => unknown
  /** Runs after a save that did not go through. */
  onSaveFailed?: (form: Of) => unknown
  /** What a save of the applicant's isn't complete without. */
  afterSave?: FollowUp<Of>
  /** What can keep a step from being taken, in order. What was unsaved has been saved by then. */
  before?: Partial<Record<GuardPoint, Guard<Of> | readonly Guard<Of>[]>>
  /** What a step says while the request is new; without it the request is saved first. */
  unsavedMessage?: string
  /** The steps before which the record is saved as it is, changed or not: after the guards, without checks and without a word. */
  saveBefore?: readonly StepKind[]
  /** Runs once the next step was accepted; it may give other words for that. */
  afterNext?: (form: Of) => Promise<string | void>

  /** What the save button says, where it does more than to save. */
  saveLabel?: string
  /** The documented name of the save button, where it isn't saveinfobtn. */
  saveControl?: string
  /** What the save button answers once the record is closed; by default it goes away. */
  lockedMessage?: string
  /** Buttons of the form's own. */
  actions?: (form: Of) => readonly (Action | false)[]
}

/** A definition as one page gets it. */
export type PageDefinition = FormDefinition & { fields: Fields; lists: Record<string, KeyedList> }

/** A request after a save. It is repeated with the next save or step until the server has taken it. */
export interface FollowUp<Of = Form> {
  isMissing: (form: Of) => boolean
  send: (form: Of) => Promise<unknown>
}

export interface Section {
  title: string
  fields: Fields
  /** The documented name of its save button. */
  control: string
  /** Tells whether the server has taken the values. */
  save(form: Form, values: Row): Promise<boolean>
}

export type FormOptions<F extends Fields, H, L extends string, Rules> = Rules &
  FormDefinition<Values<F> & H, keyof F & string, Form<Values<F> & H, Record<L, Rows>>>

/** What a page or a page set does differently. Its fields take the place of those with the same names. */
type Patch<F extends Fields, H, L extends string, Rules> = Partial<FormOptions<F, H, L, Rules>> & {
  fields?: Partial<Record<keyof F, Field>>
  lists?: Partial<Record<L, KeyedList>>
}

export type Definition<F extends Fields, H, L extends string, Rules> = {
  fields: F & Consistent<F, keyof H>
  /** Lists of rows that belong to the record, under their names in the page model. */
  lists?: Record<L, KeyedList>
  /** The page sets that have the pages; by default both. */
  sets?: readonly string[]
} & NoInfer<
  FormOptions<F, H, L, Rules> & {
    /** The pages, each with what it does differently. One of a single set is written `'views_wf2/Examine'`. */
    pages: Record<string, Patch<F, H, L, Rules>>
    /** What the second workflow back end does differently. It wins over a page, but not over a page of that set. */
    views_wf2?: Patch<F, H, L, Rules>
  }
>

type Loose = Partial<PageDefinition>

/** Lays patches over a definition; the last one wins. */
export function applyPatches(...layers: (Loose | undefined)[]): PageDefinition {
  const all = <T>(of: (layer: Loose) => T) =>
    Object.assign({}, ...layers.map((layer) => layer && of(layer))) as T & {}
  const definition = all((layer) => layer)
  const { omit = [] } = definition
  const locked = locksOf(definition.lock).fields ?? []
  const fields = Object.entries(all(({ fields }) => fields))
    .filter(([name]) => !omit.includes(name))
    .map(([name, field]) => [name, locked.includes(name) ? { ...field, readonly: () => true } : field])
  return {
    ...definition,
    fields: Object.fromEntries(fields),
    lists: all(({ lists }) => lists),
  } as PageDefinition
}

/** Makes the definitions of one kind of form, whose pages lie in the folder that has their file's name. */
export const createFormFactory =
  <H, Rules>(kind: FormKind<H, Rules>) =>
  <F extends Fields, L extends string = never>(definition: Definition<F, H, L, Rules>): PageFamily => {
    const {
      pages,
      views_wf2,
      sets = bothSets,
      ...form
    } = definition as unknown as Loose & {
      pages: Record<string, Loose>
      views_wf2?: Loose
      sets?: string[]
    }
    const paths = Object.keys(pages).flatMap((page) =>
      page.includes('/') ? page : sets.map((set) => `${set}/${page}`),
    )
    return Object.fromEntries(
      paths.map((path) => {
        const [set, page = ''] = path.split('/')
        const definition = applyPatches(form, pages[page], set === 'views_wf2' ? views_wf2 : {}, pages[path])
        return [`${set}/*/${page}`, { component: FormPage, props: { definition, kind } }]
      }),
    )
  }
