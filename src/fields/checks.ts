import { nextTick } from 'vue'
import type { Row } from '../core/api/answers'
import { isEmpty, isEmptyOrZero, isUnset, textOf } from '../core/utils/values'
import { alert } from '../platform/dialogs'
import { labelOf, type Fields } from './field'
import type { FormState } from './formState'

/** A field with the message for a value that fails, by default an empty one; or a rule that answers with a message. */
export type Check<R = Row, Context = unknown> =
  | readonly [field: keyof R & string, message: string, fails?: (value: unknown, record: R) => boolean]
  | ((record: R, context: Context) => string | undefined | false)

export interface ValidationError {
  field?: string
  message: string
}

const atMost = (name: string, maxLength: number): Check => [
  name,
  `最多可以输入 ${maxLength} 个字符`,
  (value) => textOf(value).length > maxLength,
]

/** The checks of a definition, and then what its fields say themselves. */
export const allChecks = <Context>(fields: Fields, checks: readonly Check<Row, Context>[] = []) => [
  ...checks,
  ...Object.entries(fields).flatMap(([name, { required, maxLength }]): Check[] => [
    ...(required ? [[name, required] as const] : []),
    ...(maxLength ? [atMost(name, maxLength)] : []),
  ]),
]

const stem = (name: string) => name.replace(/_?(names?|ids?|no|code|jc|mc)$/i, '')

/** A choice is shown by its name and checked by its key: cw_budget_name and cw_budget_id. */
const placeOf = (fields: Fields, name: string) =>
  fields[name]?.render
    ? name
    : Object.keys(fields).find((other) => fields[other]?.render && stem(other) === stem(name))

/** The fields that must be filled. */
export const requiredFields = (fields: Fields, checks: readonly Check<Row, never>[]) =>
  new Set(
    checks.flatMap((check) =>
      typeof check !== 'function' && [undefined, isEmptyOrZero, isUnset].includes(check[2] as never)
        ? (placeOf(fields, check[0]) ?? [])
        : [],
    ),
  )

/** Typed texts that don't fit their kind of field. A number that the server sent is not judged. */
const malformed = (fields: Fields, formState: FormState): ValidationError[] =>
  Object.entries(fields).flatMap(([name, field]) => {
    const { record } = formState
    const value = record[name]
    const problem = typeof value === 'string' && value && field.validate?.(value)
    if (!problem || field.readonly?.(record, formState) || field.visible?.(record, formState) === false)
      return []
    return { field: name, message: labelOf(field) + problem }
  })

/** All that speaks against a record: the checks in their order, and then what is malformed. */
export function validationErrors<Context>(
  fields: Fields,
  checks: readonly Check<Row, Context>[],
  formState: FormState,
  context: Context,
): ValidationError[] {
  const { record } = formState
  const found: ValidationError[] = []
  const misfits = malformed(fields, formState)
  for (const check of checks) {
    if (typeof check === 'function') {
      // A rule may count on all that was checked before it, and on its numbers.
      const message = !found.length && !misfits.length && check(record, context)
      if (message) found.push({ message })
      continue
    }
    const [name, message, fails = isEmpty] = check
    const field = placeOf(fields, name)
    const applies = fields[field ?? name]?.visible?.(record, formState) ?? true
    if (applies && fails(record[name], record)) found.push({ field, message })
  }
  return [...found, ...misfits]
}

/** Writes objections beside their fields, in place of earlier ones, and leads to the first. */
export function showErrors({ validation }: FormState, found: readonly ValidationError[]) {
  validation.errors = Object.fromEntries(
    [...found].reverse().flatMap(({ field, message }) => (field ? [[field, message]] : [])),
  )
  validation.focused = found[0]?.field ?? ''
}

/** Says the first objection, unless it can stand `quietly` beside its field, and marks them all; tells whether there was none. */
export async function reportValidity(
  formState: FormState,
  found: readonly ValidationError[],
  quietly = false,
): Promise<boolean> {
  showErrors(formState, [])
  if (!found[0]) return true
  // The user is led to a field only once the old marks are gone.
  await (quietly && found[0].field ? nextTick() : alert(found[0].message))
  showErrors(formState, found)
  return false
}
