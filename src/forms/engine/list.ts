import type { Row } from '../../core/api/answers'
import { signedInUser } from '../../core/api/baseInfo'
import { newHeader, type Header } from '../../workflow/model'
import { createFormFactory } from './definition'
import type { FormContext, FormAdapter } from './adapter'

/** The options of `listForm`. The page's fields are never saved; they filter the rows. */
export interface ListOptions {
  /** The field whose value serves as the rows' parent key. */
  key?: string
  /** Loads the fields' initial values; undefined means failure. Defaults to the signed-in user. */
  loadInitial?(context: FormContext): Promise<Row | undefined>
}

const loadUser = async ({ api }: FormContext) => (await signedInUser(api)) as Row | undefined

function createAdapter({ key = '', loadInitial = loadUser }: ListOptions, context: FormContext): FormAdapter {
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
    },
  }
}

/** Defines a page of row lists that has no record of its own. */
export const listForm = createFormFactory<Header, ListOptions>({ blank: newHeader, createAdapter })
