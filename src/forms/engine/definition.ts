import type { Row } from '../../core/api/answers'
import { assertConsistent, assertSaved } from '../../fields/assertions'
import type { Check } from '../../fields/checks'
import { without, type Consistent, type Field, type Fields, type Values } from '../../fields/field'
import type { Period } from '../../fields/formState'
import { bothSets, type PageFamily } from '../../pages/family'
import type { KeyedList, Rows } from '../../rows/rowList'
import type { Form } from './form'
import FormPage from './FormPage.vue'
import type { Action, FormKind, defaultLabels, StepKind } from './adapter'
import type { Guard, GuardPoint } from './guards'
import type { Lock } from './lock'

type ListNames<Of> = Of extends { lists: infer Lists } ? keyof Lists & string : never

/**
 * The options common to all kinds of form. `R` is the record, `Name` a field name, `Of` the form that hooks
 * get.
 */
export interface FormDefinition<R = Row, Name extends string = string, Of = Form> {
  /** The form's name and page title. A request's number and attachments are filed under it on the server. */
  title: string
  /** The page title, if it differs from `title`. */
  heading?: string
  /** The order in which the server expects the saved fields. Defaults to their display order. */
  columns?: readonly Name[]
  /** Extra values to save that are not fields. */
  extraColumns?: (form: Of) => Row
  /** Validation rules, run in order before the fields' own `required` and `maxLength`. */
  checks?: readonly Check<R, Of>[]
  /** Pairs of date fields whose end must not be before their start. */
  periods?: readonly Period<Name>[]
  /** Fields to leave out, typically on one of the `pages`. A request's header can do without its addressee. */
  omit?: readonly (Name | 'flow_spman' | 'in_sp_man')[]
  /**
   * When the form, or a part of it, is read-only: e.g. `'ended'`, or `{ rows: 'submitted' }` for rows and
   * attachments.
   */
  lock?: Lock
  /** Fields that the user can't change, typically on a page for approvers. Their checks still apply. */
  readonly?: readonly Name[]
  /** Show rows and attachments below the fields instead of on tabs. */
  onePage?: boolean
  /** An extra group of fields with its own tab and save button. */
  section?: Section
  /** Overrides the default texts, such as the tab titles. */
  labels?: Partial<typeof defaultLabels>

  /** Runs after the user has changed a field. */
  onChange?: (form: Of, field: Name) => unknown
  /**
   * Updates what follows from the rows of a list, such as a total, or reloads what hangs on a field. `name` is what
   * has changed. Unlike `onChange`, it also runs after merging a concurrent edit. For a value that follows from other
   * fields, give its field a `computed` formula.
   */
  derive?: (form: Of, name: Name | ListNames<Of>) => unknown
  /** Runs once the record has loaded or, for a new one, its initial values have. */
  onLoad?: (form: Of) => unknown
  /** Completes the record before each save, also before one that skips the checks. */
  beforeSave?: (form: Of) => unknown
  /** Runs after each successful save. For a new record it is awaited before the rows are loaded. */
  onSaved?: (form: Of, wasNew: boolean) => unknown
  /** Runs after a save has failed. Validation errors don't count. */
  onSaveFailed?: (form: Of) => unknown
  /** A request that a save needs to be complete. Until then, rows and attachments stay locked. */
  followUp?: FollowUp<Of>
  /**
   * Guards by step kind, run in order: e.g. `{ next: requireFiles('…') }`. The steps `next` and `over` save
   * pending changes before their guards.
   */
  before?: Partial<Record<GuardPoint, Guard<Of> | readonly Guard<Of>[]>>
  /** Shown when a step is attempted on a new record. Without it, the record is saved first. */
  unsavedMessage?: string
  /** Steps that always save an existing record, changed or not: after their guards, silently and without checks. */
  alwaysSaveBefore?: readonly StepKind[]
  /** Runs once the server has accepted the `next` step. May return a custom success message. */
  afterNext?: (form: Of) => Promise<string | void>

  /** The text of the save button. Defaults to 保存. */
  saveLabel?: string
  /** The `id` of the save button. Defaults to `saveinfobtn`. */
  saveControl?: string
  /** Keeps the save button on a locked record, where it shows this message. By default the button is hidden. */
  lockedMessage?: string
  /** Extra buttons for the bottom bar. Entries that are false are skipped. */
  actions?: (form: Of) => readonly (Action | false)[]
}

/** The definition of one page, with all overrides applied. */
export type PageDefinition = FormDefinition & { fields: Fields; lists: Record<string, KeyedList> }

/** A request that follows a save. It is retried with each save or `next` step until it has succeeded. */
export interface FollowUp<Of = Form> {
  /** Whether the request is still outstanding. */
  isMissing: (form: Of) => boolean
  send: (form: Of) => Promise<unknown>
}

/** Fields of the record that are edited and saved separately from the main ones. */
export interface Section {
  title: string
  fields: Fields
  /** The `id` of its save button. */
  control: string
  /** Saves the values; returns whether the server accepted them. */
  save(form: Form, values: Row): Promise<boolean>
}

export type FormOptions<F extends Fields, H, L extends string, Options> = Options &
  FormDefinition<Values<F> & H, keyof F & string, Form<Values<F> & H, Record<L, Rows>>>

/** Overrides for a page or a page set. `fields` and `lists` are merged by name; other options are replaced. */
type Patch<F extends Fields, H, L extends string, Options> = Partial<FormOptions<F, H, L, Options>> & {
  fields?: Partial<Record<keyof F, Field>>
  lists?: Partial<Record<L, KeyedList>>
}

/** The argument of `requestForm`, `legacyForm`, `recordForm` and `listForm`. */
export type Definition<F extends Fields, H, L extends string, Options> = {
  /** The record's fields by name, in display order. */
  fields: F & Consistent<F, keyof H>
  /** The record's row lists, each defined with `rowList`. Hooks find them under the same names in `form.lists`. */
  lists?: Record<L, KeyedList>
  /** The page sets that have these pages. Defaults to both `views` and `views_wf2`. */
  sets?: readonly string[]
} & NoInfer<
  FormOptions<F, H, L, Options> & {
    /**
     * The pages by name, each with its overrides. A key like `'views_wf2/Examine'` applies to one page set
     * only.
     */
    pages: Record<string, Patch<F, H, L, Options>>
    /**
     * Overrides for the page set `views_wf2`. They win over a page's, except over those of a `'views_wf2/…'`
     * key.
     */
    views_wf2?: Patch<F, H, L, Options>
  }
>

type Loose = Partial<PageDefinition>

/** Merges a definition with its overrides; later ones win. */
export function applyPatches(...layers: (Loose | undefined)[]): PageDefinition {
  const merge = <T>(of: (layer: Loose) => T) =>
    Object.assign({}, ...layers.map((layer) => layer && of(layer))) as T & {}
  const definition = merge((layer) => layer)
  const { omit = [], readonly = [] } = definition
  const allFields = merge(({ fields }) => fields)
  const fields = without(allFields, omit)
  for (const name of readonly) if (fields[name]) fields[name] = { ...fields[name], readonly: () => true }
  const page = {
    ...definition,
    fields,
    lists: merge(({ lists }) => lists),
  } as PageDefinition
  if (page.columns) assertSaved(page.fields, page.columns)
  for (const { fields } of [page, ...Object.values(page.lists)]) assertConsistent(fields)
  return page
}

/**
 * Creates the function that defines forms of one kind. A form's pages are served in the folder named after
 * its file.
 */
export const createFormFactory =
  <H, Options>(kind: FormKind<H, Options>) =>
  <F extends Fields, L extends string = never>(definition: Definition<F, H, L, Options>): PageFamily => {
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
        const [set = '', page = ''] = path.split('/')
        if (!(bothSets as readonly string[]).includes(set)) throw new Error(`There is no page set ${set}`)
        const definition = applyPatches(form, pages[page], set === 'views_wf2' ? views_wf2 : {}, pages[path])
        return [`${set}/*/${page}`, { component: FormPage, props: { definition, kind } }]
      }),
    )
  }
