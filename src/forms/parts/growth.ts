import { Big } from 'big.js'
import { productOf, quotientOf, sumOf } from '../../core/utils/money'
import { isEmpty } from '../../core/utils/values'

export type Figure = string | number | null

/** The growth in percent: empty without any figure, and null from a base of 0, from which no rate follows. */
export function growthOf(last: Figure, now: Figure): Figure {
  if (isEmpty(last) && isEmpty(now)) return ''
  return quotientOf(productOf(sumOf(now, -Number(last)), 100), last) ?? null
}

/** The same as a text with two decimals: empty while a figure is missing, and the number 0 where no rate follows. */
export function growthRate(last: Figure, now: Figure): string | 0 {
  if (isEmpty(last) || isEmpty(now)) return ''
  const growth = growthOf(last, now)
  return growth === null ? 0 : new Big(growth).toFixed(2)
}
