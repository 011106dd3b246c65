import type { Row } from '../../core/api/answers'
import { signedInUser } from '../../core/api/baseInfo'
import { assertComplete } from '../../fields/assertions'
import { newHeader, type Header } from '../../workflow/model'
import { createFormFactory } from './definition'
import type { FormContext, FormAdapter } from './adapter'

/** The options of `listForm`. Without `save`, the page's fields only filter the rows. */
export interface ListOptions {
  /** The field whose value serves as the rows' parent key. */
  key?: string
  /** Loads the fields' initial values; undefined means failure. Defaults to the signed-in user. */
  loadInitial?(context: FormContext): Promise<Row | undefined>
  /** Saves the page's fields and reports the result; returns whether the server accepted them. */
  save?(context: FormContext): Promise<boolean>
}

const loadUser = async ({ api }: FormContext) => (await signedInUser(api)) as Row | undefined

function createAdapter(
  { key = '', loadInitial = loadUser, save }: ListOptions,
  context: FormContext,
): FormAdapter {
  if (key) assertComplete(context.record, [key])
  return {
    // Lock the filters while a row is being edited, or it would be saved under the newly chosen day or period.
    lock: { record: context.hasOpenRow },
    record: {
      key: () => (context.record[key] ?? '') as string | number,
      isNew: () => false,
      async read() {
        const values = await loadInitial(context)
        if (values) context.assign(values, Object.keys(values))
        return values !== undefined
      },
      save: save && (() => save(context)),
    },
  }
}

/** Defines a page of row lists that has no record of its own. */
export const listForm = createFormFactory<Header, ListOptions>({ blank: newHeader, createAdapter })
