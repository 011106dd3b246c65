import type { Row } from '../core/api/answers'
import { isLoaded, savedNames, type Fields } from './field'

/** Checks of a definition. Each refuses a mistake that would silently cost the user their input. */

/** What the user enters must not be lost because a save leaves its column out. */
export function assertSaved(fields: Fields, columns: readonly string[]) {
  const missing = savedNames(fields).find((name) => !columns.includes(name))
  if (missing)
    throw new Error(
      `No save sends ${missing}. Add it to the columns or, if it is only shown, say saved: false`,
    )
  const unread = columns.find((name) => fields[name]?.render && !isLoaded(fields[name]))
  if (unread) throw new Error(`${unread} is sent but not loaded, so that the next save would erase it`)
}

/** A server takes all the columns asked for, so one without a value would erase what is stored. */
export function assertComplete(values: Row, columns: readonly string[]) {
  const missing = columns.find((name) => !(name in values))
  if (missing) throw new Error(`There is no ${missing}, only ${Object.keys(values).join()}`)
}

/** A value can't be computed from a field that was misspelled or left out, and what can be typed must be saved. */
export function assertConsistent(fields: Fields) {
  for (const [name, { computed, is, saved }] of Object.entries(fields)) {
    const missing = computed?.from.find((operand) => !(operand in fields))
    if (missing) throw new Error(`${name} is computed from ${missing}, which is no field here`)
    if (is === 'typed' && !saved) throw new Error(`${name} can be typed, but says saved: false`)
  }
}
