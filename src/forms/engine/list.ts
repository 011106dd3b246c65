import type { Row } from '../../core/answers'
import { signedInUser } from '../../core/baseinfo'
import { newHeader, type Header } from '../../workflow/model'
import { formsOf } from './definition'
import type { Basis, Keeping } from './keeping'

/** Lists of rows without a record. The page's fields are never saved; they choose which rows are listed. */
export interface ListRules {
  /** The field whose value the rows hang on. */
  key?: string
  /** What the page begins with; nothing when that was not to be had. By default the signed-in user. */
  begins?(basis: Basis): Promise<Row | undefined>
}

const theUser = async ({ office }: Basis) => (await signedInUser(office)) as Row | undefined

function keep({ key = '', begins = theUser }: ListRules, basis: Basis): Keeping {
  return {
    // A row that is being changed would be saved under the newly chosen day or period.
    lock: { record: basis.hasOpenRow },
    record: {
      key: () => (basis.record[key] ?? '') as string | number,
      isNew: () => false,
      async read() {
        const values = await begins(basis)
        if (values) basis.take(values, Object.keys(values))
        return values !== undefined
      },
    },
  }
}

export const listForm = formsOf<Header, ListRules>({ blank: newHeader, keep })
