import type { Row } from './tables'

export type ParameterType = 'int' | 'varchar' | 'decimal' | 'date' | 'datetime'

/** What differs between the services of the page sets. */
export interface PageSet {
  /** The type names that the set's pages may write, with the types that they mean. */
  types: Record<string, ParameterType>
  /** How an insert gives back the new key: bare, in its row, or in the list of the new rows. */
  inserted: 'key' | 'row' | 'rows'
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

export const pageSets = (): Record<SetName, PageSet> => ({
  views: {
    types: { ...types, integer: 'int', text: 'varchar' },
    inserted: 'rows',
    startsWithOutFields: false,
    savesRatesAsFractions: true,
  },
  views_wf2: { types, inserted: 'key', startsWithOutFields: true },
})

export function insertedAnswer({ inserted }: PageSet, key: string, rows: Row[]) {
  if (inserted === 'rows') return { BuzData: rows }
  return inserted === 'row' ? rows[0] : rows[0]?.[key]
}
