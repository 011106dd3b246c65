export type ParameterType = 'int' | 'varchar' | 'decimal' | 'date' | 'datetime'

/** What differs between the services of the page sets. */
export interface PageSet {
  /** The type names that the set's pages may write, with the types that they mean. */
  types: Record<string, ParameterType>
  /** Whether an insert answers with the new rows, rather than with the first one's key. */
  insertReturnsRows: boolean
  /** Whether a start gives the out parameters of the save function as fields of its answer too. */
  startsWithOutFields: boolean
  /** Whether a goal's completion rate is saved as a fraction, though it is listed in percent. */
  savesRatesAsFractions?: boolean
}

export type SetName = 'views' | 'views_wf2'

const types: PageSet['types'] = {
  int: 'int',
  varchar: 'varchar',
  decimal: 'decimal',
  date: 'date',
  datetime: 'datetime',
}

export const pageSets: Record<SetName, PageSet> = {
  views: {
    types: { ...types, integer: 'int', text: 'varchar' },
    insertReturnsRows: true,
    startsWithOutFields: false,
    savesRatesAsFractions: true,
  },
  views_wf2: { types, insertReturnsRows: false, startsWithOutFields: true },
}
