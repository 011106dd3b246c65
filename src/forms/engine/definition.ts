import type { PageFamily } from '../../pages/family'
import type { Fields } from './fields'
import FormPage from './FormPage.vue'
import type { RequestForm } from './form'
import type { LockRule } from './lock'
import type { RowList } from './rows'

export type Button = 'next' | 'over' | 'Dis' | 'back' | 'this' | 'term' | 'Del'

/** One request form. Everything that it doesn't say is the same for all forms. */
export interface FormDefinition<F extends Fields = Fields> extends Partial<LockRule> {
  title: string
  /** The server's table, and its key where that isn't the table's name followed by _id. */
  table: string
  key?: string
  fields: F
  /** The saved fields in the server's order, where it differs from the order on the screen. */
  record?: readonly (keyof F & string)[]
  /** What is saved beside the fields. */
  adds?(form: RequestForm<F>): Record<string, unknown>
  /** Checked before a save, in order; by default what is missing, in the order of the fields. */
  checks?: readonly Check<F>[]
  /** Pairs of dates whose second may not lie before the first. */
  periods?: readonly (readonly [keyof F & string, keyof F & string])[]
  /** Runs after the user has chosen or typed a value. */
  changed?(form: RequestForm<F>, field: keyof F & string): void
  /** Behaviour of its own, set up with the page. */
  setup?(form: RequestForm<F>): void
  /** What keeps the request from going to the next step. */
  beforeNext?(form: RequestForm<F>): string | undefined
  /** Rows that belong to the record. */
  rows?: RowList
  buttons?: readonly Button[]
  /** Whether a return to an earlier step carries the opinion. */
  returnsOpinion?: boolean
  /** Whether nothing but the opinion can be changed. */
  readOnly?: boolean
  /** Whether the sheet configuration is read again when the page is left. */
  reloadOnBack?: boolean
}

/** A field that must be filled, with the message for its absence; or a rule that answers with one. */
export type Check<F extends Fields> =
  | readonly [keyof F | 'flow_archno' | 'flow_title', string]
  | ((form: RequestForm<F>) => string | undefined | false)

type Patch<F extends Fields> = Partial<Omit<FormDefinition<F>, 'fields'>>

interface Pages<F extends Fields> {
  /** The pages, each with what it does differently. */
  pages: Record<string, Patch<F>>
  /** What the second workflow back end does differently. */
  views_wf2?: Patch<F>
  sets?: readonly string[]
}

const bySet: Record<string, Patch<Fields>> = { views: {}, views_wf2: { reloadOnBack: true } }

/** A request form with its pages in both page sets. */
export function requestForm<F extends Fields>({
  pages,
  views_wf2,
  sets = Object.keys(bySet),
  ...form
}: FormDefinition<F> & Pages<F>): PageFamily {
  return {
    sets,
    pages: Object.keys(pages),
    view: (set, page) => ({
      component: FormPage,
      props: {
        definition: { ...form, ...bySet[set], ...(set === 'views_wf2' && views_wf2), ...pages[page] },
      },
    }),
  }
}

/** Keeps a request that was never saved from going on. */
export const unsaved = (message: string) => (form: { isNew: { value: boolean } }) =>
  form.isNew.value ? message : undefined
