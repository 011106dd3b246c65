import { nextTick } from 'vue'
import type { Row } from '../core/api/answers'
import { isEmpty, textOf } from '../core/utils/values'
import { alert } from '../platform/dialogs'
import { unreadableOperands } from './computed'
import { labelOf, type Fields } from './field'
import { reversedPeriod, type FormState } from './formState'

/**
 * A validation rule: either `[field, message, fails?]`, where `fails` defaults to `isEmpty`, or a function
 * that returns an error message.
 */
export type Check<R = Row, Context = unknown> =
  | readonly [field: keyof R & string, message: string, fails?: (value: unknown, record: R) => boolean]
  | ((record: R, context: Context) => string | undefined | false)

export interface ValidationError {
  field?: string
  message: string
}

const maxLengthCheck = (name: string, maxLength: number): Check => [
  name,
  `最多可以输入 ${maxLength} 个字符`,
  (value) => textOf(value).length > maxLength,
]

/** A definition's own checks, followed by those that its fields declare with `required` and `maxLength`. */
export const allChecks = <Context>(fields: Fields, checks: readonly Check<Row, Context>[] = []) => [
  ...checks,
  ...Object.entries(fields).flatMap(([name, { required, maxLength }]): Check[] => [
    ...(required ? [[name, required] as const] : []),
    ...(maxLength ? [maxLengthCheck(name, maxLength)] : []),
  ]),
]

const stem = (name: string) => name.replace(/_?(names?|ids?|no|code|jc|mc)$/i, '')

/** The field that shows an error. For a hidden key (cw_budget_id) that is its visible name (cw_budget_name). */
const visibleFieldOf = (fields: Fields, name: string) =>
  fields[name]?.render
    ? name
    : Object.keys(fields).find((other) => fields[other]?.render && stem(other) === stem(name))

/** The names of the fields that must be filled in: those whose check fails while the record is empty. */
export const requiredFields = (fields: Fields, checks: readonly Check<Row, never>[]) =>
  new Set(
    checks.flatMap((check) => {
      if (typeof check === 'function') return []
      const [name, , fails = isEmpty] = check
      return fails('', {}) ? (visibleFieldOf(fields, name) ?? []) : []
    }),
  )

/**
 * Format errors in what the user has typed. A stored value is wrong only if it is in the way of calculating
 * another.
 */
function formatErrorsOf(fields: Fields, formState: FormState): ValidationError[] {
  const { record, isChanged } = formState
  const unreadable = unreadableOperands(fields, record, isChanged)
  // Together, the changes of two editors can reverse a period.
  const reversed = formState.reversedEnds()
  return Object.entries(fields).flatMap(([name, field]) => {
    if (reversed.includes(name)) return { field: name, message: reversedPeriod }
    const value = record[name]
    const problem = typeof value === 'string' && value && field.validate?.(value)
    if (unreadable.includes(name))
      return { field: name, message: labelOf(field) + (problem || '无法用于计算，请更正!') }
    const isTyped =
      isChanged(name) && !field.readonly?.(record, formState) && field.visible?.(record, formState) !== false
    return problem && isTyped ? { field: name, message: labelOf(field) + problem } : []
  })
}

/** Validates a record. Returns the failed checks in order, followed by the format errors. */
export function validationErrors<Context>(
  fields: Fields,
  checks: readonly Check<Row, Context>[],
  formState: FormState,
  context: Context,
): ValidationError[] {
  const { record } = formState
  const errors: ValidationError[] = []
  const formatErrors = formatErrorsOf(fields, formState)
  for (const check of checks) {
    if (typeof check === 'function') {
      // A function runs only if all is valid so far, so it can rely on earlier checks and well-formed numbers.
      const message = !errors.length && !formatErrors.length && check(record, context)
      if (message) errors.push({ message })
      continue
    }
    const [name, message, fails = isEmpty] = check
    const field = visibleFieldOf(fields, name)
    const applies = fields[field ?? name]?.visible?.(record, formState) ?? true
    if (applies && fails(record[name], record)) errors.push({ field, message })
  }
  return [...errors, ...formatErrors]
}

/**
 * Shows errors beside their fields, replacing earlier ones, and focuses the first. A date that its period has refused stays
 * marked until the record is saved.
 */
export function showErrors({ record, validation }: FormState, errors: readonly ValidationError[]) {
  const refused = Object.entries(validation.errors).filter(
    ([name, message]) => message === reversedPeriod && !record[name],
  )
  validation.errors = Object.fromEntries([
    ...refused,
    ...[...errors].reverse().flatMap(({ field, message }) => (field ? [[field, message]] : [])),
  ])
  validation.focused = errors[0]?.field ?? ''
}

/**
 * Alerts the first error and marks all invalid fields; returns whether there were no errors. With `quietly`,
 * the alert is skipped if that error can be shown beside a field.
 */
export async function reportValidity(
  formState: FormState,
  errors: readonly ValidationError[],
  quietly = false,
): Promise<boolean> {
  showErrors(formState, [])
  if (!errors[0]) return true
  // The reset above must take effect first, or the same field would not be focused again.
  await (quietly && errors[0].field ? nextTick() : alert(errors[0].message))
  showErrors(formState, errors)
  return false
}
