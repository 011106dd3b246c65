import { nextTick } from 'vue'
import type { Row } from '../core/answers'
import { isEmpty, isNothing, isUnset, textOf } from '../core/values'
import { alert } from '../platform/dialogs'
import { wordOf, type Fields } from './field'
import type { Filling } from './filling'

/** A field with the message for a value that fails, by default an empty one; or a rule that answers with a message. */
export type Check<R = Row, Context = unknown> =
  | readonly [field: keyof R & string, message: string, fails?: (value: unknown, record: R) => boolean]
  | ((record: R, context: Context) => string | undefined | false)

export interface Objection {
  field?: string
  message: string
}

const atMost = (name: string, longest: number): Check => [
  name,
  `最多可以输入 ${longest} 个字符`,
  (value) => textOf(value).length > longest,
]

/** The checks of a definition, and then what its fields say themselves. */
export const allChecks = <Context>(fields: Fields, checks: readonly Check<Row, Context>[] = []) => [
  ...checks,
  ...Object.entries(fields).flatMap(([name, { missing, longest }]): Check[] => [
    ...(missing ? [[name, missing] as const] : []),
    ...(longest ? [atMost(name, longest)] : []),
  ]),
]

const stem = (name: string) => name.replace(/_?(names?|ids?|no|code|jc|mc)$/i, '')

/** A choice is shown by its name and checked by its key: cw_budget_name and cw_budget_id. */
const placeOf = (fields: Fields, name: string) =>
  fields[name]?.draw
    ? name
    : Object.keys(fields).find((other) => fields[other]?.draw && stem(other) === stem(name))

/** The fields that must be filled. */
export const demanded = (fields: Fields, checks: readonly Check<Row, never>[]) =>
  new Set(
    checks.flatMap((check) =>
      typeof check !== 'function' && [undefined, isNothing, isUnset].includes(check[2] as never)
        ? (placeOf(fields, check[0]) ?? [])
        : [],
    ),
  )

/** Typed texts that don't fit their kind of field. A number that the server sent is not judged. */
const malformed = (fields: Fields, filling: Filling): Objection[] =>
  Object.entries(fields).flatMap(([name, field]) => {
    const { record } = filling
    const value = record[name]
    const problem = typeof value === 'string' && value && field.validate?.(value)
    if (!problem || field.closed?.(record, filling) || field.when?.(record, filling) === false) return []
    return { field: name, message: wordOf(field) + problem }
  })

/** All that speaks against a record: the checks in their order, and then what is malformed. */
export function objections<Context>(
  fields: Fields,
  checks: readonly Check<Row, Context>[],
  filling: Filling,
  context: Context,
): Objection[] {
  const { record } = filling
  const found: Objection[] = []
  const misfits = malformed(fields, filling)
  for (const check of checks) {
    if (typeof check === 'function') {
      // A rule may count on all that was checked before it, and on its numbers.
      const message = !found.length && !misfits.length && check(record, context)
      if (message) found.push({ message })
      continue
    }
    const [name, message, fails = isEmpty] = check
    const field = placeOf(fields, name)
    const applies = fields[field ?? name]?.when?.(record, filling) ?? true
    if (applies && fails(record[name], record)) found.push({ field, message })
  }
  return [...found, ...misfits]
}

/** Writes objections beside their fields, in place of earlier ones, and leads to the first. */
export function mark({ marks }: Filling, found: readonly Objection[]) {
  marks.errors = Object.fromEntries(
    [...found].reverse().flatMap(({ field, message }) => (field ? [[field, message]] : [])),
  )
  marks.leadsTo = found[0]?.field ?? ''
}

/** Says the first objection, unless it can stand `quietly` beside its field, and marks them all; tells whether there was none. */
export async function passes(
  filling: Filling,
  found: readonly Objection[],
  quietly = false,
): Promise<boolean> {
  mark(filling, [])
  if (!found[0]) return true
  // The user is led to a field only once the old marks are gone.
  await (quietly && found[0].field ? nextTick() : alert(found[0].message))
  mark(filling, found)
  return false
}
