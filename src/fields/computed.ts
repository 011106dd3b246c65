import type { Row } from '../core/api/answers'
import { isEmpty, isSameValue, textOf } from '../core/utils/values'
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
 * `stored`, so is the result, whatever the formula says. One that was never stored is calculated in any case, and one
 * that can't be calculated stays as it is.
 */
export function recalculate(
  fields: Fields,
  record: Row,
  stored: Row = {},
  changed: readonly string[] = Object.keys(fields),
): string[] {
  const affected = new Set(changed)
  return Object.entries(fields).flatMap(([name, { computed }]) => {
    if (!computed) return []
    const { from, value } = computed
    const isStored = !isEmpty(stored[name])
    const isAffected = from.some((operand) => affected.has(operand))
    if (isAffected) affected.add(name)
    else if (isStored || from.every((operand) => isEmpty(record[operand]))) return []
    const isUnchanged = isStored && from.every((operand) => isSameValue(record[operand], stored[operand]))
    const result = isUnchanged ? stored[name] : value(...from.map((operand) => record[operand]))
    if (Number.isNaN(result)) record[name] = (name in stored ? stored : record)[name]
    // A stored null is sent back as null.
    else if (result !== undefined && !(name in stored && textOf(result) === textOf(record[name])))
      record[name] = result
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
