import type { Row } from '../../core/api/answers'
import { signedInUser } from '../../core/api/baseInfo'
import { newHeader, type Header } from '../../workflow/model'
import { createFormFactory } from './definition'
import type { FormContext, FormAdapter } from './adapter'

/** Lists of rows without a record. The page's fields are never saved; they choose which rows are listed. */
export interface ListOptions {
  /** The field whose value the rows hang on. */
  key?: string
  /** What the page begins with; nothing when that was not to be had. By default the signed-in user. */
  loadInitial?(context: FormContext): Promise<Row | undefined>
}

const theUser = async ({ api }: FormContext) => (await signedInUser(api)) as Row | undefined

function keep({ key = '', loadInitial = theUser }: ListOptions, context: FormContext): FormAdapter {
  return {
    // A row that is being changed would be saved under the newly chosen day or period.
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

export const listForm = createFormFactory<Header, ListOptions>({ blank: newHeader, createAdapter: keep })
