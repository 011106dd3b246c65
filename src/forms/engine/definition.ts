import { inSets, type PageFamily } from '../../pages/family'
import { controllerServer } from './controllerserver'
import type { Field, Fields } from './fields'
import FormPage from './FormPage.vue'
import type { RequestForm } from './form'
import { recordServer } from './recordserver'
import type { RowList } from './rowlist'
import type { ServerKind } from './server'

/** One request form. Everything that it doesn't say is the same for all forms. */
export interface FormDefinition<F extends Fields = Fields, H = object> {
  /** What the request is called; its number and its attachments are kept under this name. */
  title: string
  /** What the page is called, where that differs. */
  heading?: string
  fields: F
  /** The saved fields in the server's order, where it differs from the order on the screen. */
  record?: readonly (keyof F & string)[]
  /** What is saved beside the fields. */
  adds?(form: RequestForm<F, H>): Record<string, unknown>
  /** Checked before a save, in order; by default what is missing, in the order of the fields. */
  checks?: readonly Check<F, H>[]
  /** Pairs of dates whose second may not lie before the first. */
  periods?: readonly (readonly [keyof F & string, keyof F & string])[]
  /** Runs after the user has chosen or typed a value. */
  changed?(form: RequestForm<F, H>, field: keyof F & string): void
  /** Behaviour of its own, set up with the page. */
  setup?(form: RequestForm<F, H>): void
  /** What the save button says, where it does more than to save. */
  saveLabel?: string
  /** What the save button answers once the record is closed; by default it goes away. */
  closedMessage?: string
  /** The documented name of the save button, where it isn't saveinfobtn. */
  saveControl?: string
  /** What a save isn't complete without. */
  follows?: FollowUp<F, H>
  /** What keeps the request from going to the next step. */
  beforeNext?(form: RequestForm<F, H>): Objection
  /** What keeps the request from being deleted. */
  beforeDelete?(form: RequestForm<F, H>): Objection
  /** Lists of rows that belong to the record, under their names in the page model. */
  lists?: Record<string, RowList>
  /** Fields that are saved apart from the others. */
  section?: Section
  /** Whether nothing but the opinion can be changed. */
  readOnly?: boolean
}

/** What speaks against a step, if anything does; the server may have to be asked first. */
type Objection = string | undefined | Promise<string | undefined>

/** A request after a save. It is repeated with the next save or step until the server has taken it. */
export interface FollowUp<F extends Fields = Fields, H = object> {
  isMissing(form: RequestForm<F, H>): boolean
  send(form: RequestForm<F, H>): Promise<unknown>
}

export interface Section {
  title: string
  fields: Fields
  /** The documented name of its save button. */
  control: string
  save(form: RequestForm): Promise<unknown>
}

/** A field that must be filled, with the message for its absence; or a rule that answers with one. */
export type Check<F extends Fields, H> =
  readonly [(keyof F | keyof H) & string, string] | ((form: RequestForm<F, H>) => string | undefined | false)

type Patch<F extends Fields, H, R> = Partial<Omit<FormDefinition<F, H>, 'fields'> & R> & {
  /** The same fields, some of them closed or shown in another way. */
  fields?: Record<keyof F, Field>
}

interface Pages<F extends Fields, H, R> {
  /** The pages, each with what it does differently. */
  pages: Record<string, Patch<F, H, R>>
  /** What the second workflow back end does differently. */
  views_wf2?: Patch<F, H, R>
}

/** The pages of a form whose requests live on one kind of server. */
export const formsOn =
  <H, R>(kind: ServerKind<H, R>) =>
  <F extends Fields>({ pages, views_wf2, ...form }: FormDefinition<F, H> & R & Pages<F, H, R>): PageFamily =>
    inSets((set) =>
      Object.fromEntries(
        Object.keys(pages).map((page) => [
          `*/${page}`,
          {
            component: FormPage,
            props: {
              definition: {
                ...form,
                ...(set === 'views_wf2' && views_wf2),
                ...pages[page],
              },
              kind,
            },
          },
        ]),
      ),
    )

/** A request form of the second generation. */
export const requestForm = formsOn(recordServer)

/** A request form of the first generation. */
export const firstForm = formsOn(controllerServer)

/** Keeps a request that was never saved from going on. */
export const unsaved = (message: string) => (form: { isNew: { value: boolean } }) =>
  form.isNew.value ? message : undefined
