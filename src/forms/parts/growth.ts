import { Big } from 'big.js'
import { multiply, divide, sumOf } from '../../core/utils/money'
import { isEmpty } from '../../core/utils/values'

export type Figure = string | number | null

/** Growth in percent: empty if both figures are, and null if the base is 0. */
export function growthOf(last: Figure, now: Figure): Figure {
  if (isEmpty(last) && isEmpty(now)) return ''
  return divide(multiply(sumOf(now, -Number(last)), 100), last) ?? null
}

/** The same as text with two decimals: empty if either figure is, and the number 0 if the base is 0. */
export function growthRate(last: Figure, now: Figure): string | 0 {
  if (isEmpty(last) || isEmpty(now)) return ''
  const growth = growthOf(last, now)
  return growth === null ? 0 : new Big(growth).toFixed(2)
}
