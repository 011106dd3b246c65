import { Big } from 'big.js'
import { multiply, divide, subtract } from '../../core/utils/money'
import { isEmpty, textOf } from '../../core/utils/values'

/** Growth in percent: empty if both figures are, null if the base is 0, and NaN if a figure can't be read. */
export const growthOf = (last: unknown, now: unknown) =>
  isEmpty(last) && isEmpty(now) ? '' : divide(multiply(subtract(now, last), 100), last)

/** The same as text with two decimals: empty if either figure is, and the number 0 if the base is 0. */
export function growthRate(last: unknown, now: unknown) {
  const growth = growthOf(last, now)
  if (Number.isNaN(growth)) return NaN
  if (isEmpty(last) || isEmpty(now)) return ''
  return growth === null ? 0 : new Big(growth).toFixed(2)
}

/** A rate for display. Other clients store "Infinity" or "NaN" where the base is 0, which tells nobody anything. */
export const formatRate = (rate: unknown, unit = '') =>
  isEmpty(rate) || !Number.isFinite(Number(rate)) ? '' : textOf(rate) + unit
