import type { Fields } from '../engine'

/** The `required` checks of some fields, for a row list's `updateChecks`. Leave out what can't be changed in a stored row. */
export const requiredChecksOf = <F extends Fields>(fields: F) =>
  Object.entries(fields).flatMap(([name, { required }]) =>
    required ? [[name as keyof F & string, required] as const] : [],
  )
