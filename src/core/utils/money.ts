import { Big } from 'big.js'

/**
 * Calculates in decimals, so that three times 0.7 is 2.1. The amounts are as typed or stored: an empty one counts
 * 0, and one that is not a number makes the result NaN.
 */
const inDecimals =
  <Amounts extends Big[], Result>(calculate: (...amounts: Amounts) => Result) =>
  (...amounts: { [K in keyof Amounts]: unknown }): Result | number => {
    const numbers = amounts.map((amount) => Number(amount ?? 0))
    const isKnown = numbers.every(Number.isFinite)
    return isKnown ? calculate(...(numbers.map((number) => new Big(number)) as Amounts)) : NaN
  }

export const sumOf = inDecimals((...amounts: Big[]) =>
  amounts.reduce((sum, amount) => sum.plus(amount), new Big(0)).toNumber(),
)

export const subtract = inDecimals((from: Big, amount: Big) => from.minus(amount).toNumber())

export const multiply = inDecimals((quantity: Big, price: Big) => quantity.times(price).toNumber())

/** Null if the divisor is 0. */
export const divide = inDecimals((dividend: Big, divisor: Big) =>
  divisor.eq(0) ? null : dividend.div(divisor).toNumber(),
)
