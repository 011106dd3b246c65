import type { Row } from '../core/api/answers'
import { isEmpty, isSameValue, isUnset, textOf } from '../core/utils/values'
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

/** Unlike `isSameValue`, tells an empty operand from 0. */
const isSameOperand = (one: unknown, other: unknown) =>
  isEmpty(one) === isEmpty(other) && isSameValue(one, other)

/**
 * Updates the values that follow from the `changed` fields, and returns their names. While all operands are as
 * `stored`, so is the result, whatever the formula says. A missing result is calculated in any case, and one that
 * can't be calculated stays as it is.
 */
export function recalculate(
  fields: Fields,
  record: Row,
  stored: Row = {},
  changed: readonly string[] = Object.keys(fields),
): string[] {
  const affected = new Set(changed)
  /** Results that are neither stored nor can be calculated. */
  const unknown = new Set<string>()
  return Object.entries(fields).flatMap(([name, { computed }]) => {
    if (!computed) return []
    const { from, value } = computed
    const operands = from.map((operand) => (unknown.has(operand) ? NaN : record[operand]))
    if ([name, ...from].some((one) => affected.has(one))) affected.add(name)
    else if (!isEmpty(record[name]) || operands.every(isUnset)) return []
    const isStored = !isEmpty(stored[name])
    const isUnchanged = isStored && from.every((operand) => isSameOperand(record[operand], stored[operand]))
    const result = isUnchanged ? stored[name] : value(...operands)
    if (Number.isNaN(result)) {
      if (!isStored) unknown.add(name)
      record[name] = (name in stored ? stored : record)[name]
    }
    // A stored null is sent back as null.
    else if (result !== undefined && !(name in stored && textOf(result) === textOf(record[name])))
      record[name] = result
    return name
  })
}

/** The operands that keep a value from following the user's changes, because they can't be read. */
export const unreadableOperands = (fields: Fields, record: Row, isChanged: (name: string) => boolean) =>
  Object.values(fields).flatMap(({ computed }) => {
    // A result that was missing has changed, but not by the user.
    const follows = (name: string): boolean =>
      isChanged(name) && (fields[name]?.computed?.from.some(follows) ?? true)
    if (!computed?.from.some(follows)) return []
    const { from, value } = computed
    const isUnknown = (...operands: unknown[]) => Number.isNaN(value(...operands))
    if (!isUnknown(...from.map((name) => record[name]))) return []
    return from.filter((name) => isUnknown(...from.map((other) => (other === name ? record[name] : 1))))
  })
