import type { PickerFamily } from '../../pages/family'
import type { Extras } from '../../pages/pages'
import type { Row } from '../../core/answers'
import type { Office } from '../../core/office'
import type { Outcome } from '../../core/transport'
import PickerPage from './PickerPage.vue'

/** What a picker knows when it asks for its rows. */
export interface Asked {
  office: Office
  extras: Extras
  /** What the user has typed, by the names of the search inputs. */
  typed: Record<string, string>
}

/** A page on which the user chooses rows for a field of the page that opened it. */
export interface PickerDefinition {
  title: string
  /** Asks for the rows, in each folder that has the page. */
  rows: Record<string, (asked: Asked) => Promise<Outcome>>
  /** How a row reads, and a second line where one helps. */
  text(row: Row): string
  note?(row: Row): string
  /** Search inputs, with their labels; the server searches when the user says so. */
  search?: Record<string, string>
  /** Whether the rows are asked for only by a search, not when the page opens. */
  searchesFirst?: boolean
  /** What a search without any text says; it is not sent. */
  needsText?: string
  /** Whether the rows are narrowed to what the user types, by their text. */
  filters?: boolean
  /** Whether one row is chosen whatever the opener asks for. */
  single?: boolean
  /** What speaks against a chosen row. */
  objects?(row: Row): string | undefined | false
  /** Whether the answer holds one bare row in place of a list. */
  answersRow?: boolean
  /** What to say when nothing has been chosen. */
  missing: string
  /** The opener's function that takes the choice. */
  callback: string
}

/** A picker with its page, as a rule in both page sets. */
export const picker = (definition: PickerDefinition, sets = ['views', 'views_wf2']): PickerFamily => ({
  folders: Object.keys(definition.rows),
  sets,
  view: (set, folder) => ({
    component: PickerPage,
    props: {
      definition,
      rows: definition.rows[folder],
      reloadOnBack: set === 'views' || folder === 'select',
    },
  }),
})
