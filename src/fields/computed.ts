import type { Row } from '../core/api/answers'
import { isEmpty, textOf } from '../core/utils/values'
import type { Fields } from './field'

/** How a field's value follows from others: `{ from: ['sl', 'dj'], value: multiply }`. */
export interface Formula {
  /** The names of its operands. */
  from: readonly string[]
  /**
   * Calculates the value from those of the operands: NaN if one of them can't be read, and undefined to leave the
   * value as it is.
   */
  value(...operands: unknown[]): unknown
}

/**
 * Updates the values that follow from the `changed` fields, and returns their names. While all operands are as
 * `stored`, so is the result, whatever the formula says, unless none is stored. So is a result that can't be
 * calculated.
 */
export function recalculate(
  fields: Fields,
  record: Row,
  stored?: Row,
  changed: readonly string[] = Object.keys(fields),
): string[] {
  const affected = new Set(changed)
  return Object.entries(fields).flatMap(([name, { computed }]) => {
    if (!computed?.from.some((operand) => affected.has(operand))) return []
    const { from, value } = computed
    const isStored =
      !isEmpty(stored?.[name]) &&
      from.every((operand) => textOf(record[operand]) === textOf(stored?.[operand]))
    const result = isStored ? stored?.[name] : value(...from.map((operand) => record[operand]))
    if (result !== undefined) record[name] = Number.isNaN(result) ? (stored ?? record)[name] : result
    affected.add(name)
    return name
  })
}

/** The operands that keep a value from following the user's changes, because they can't be read. */
export const unreadableOperands = (fields: Fields, record: Row, isChanged: (name: string) => boolean) =>
  Object.values(fields).flatMap(({ computed }) => {
    if (!computed?.from.some(isChanged)) return []
    const { from, value } = computed
    const isUnknown = (...operands: unknown[]) => Number.isNaN(value(...operands))
    if (!isUnknown(...from.map((name) => record[name]))) return []
    return from.filter((name) => isUnknown(...from.map((other) => (other === name ? record[name] : 1))))
  })
