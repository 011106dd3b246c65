import { Big } from 'big.js'

/** An amount as it was typed or stored; an empty one counts 0. */
const decimal = (amount: unknown) => new Big(Number(amount) || 0)

/** Uses decimal arithmetic to avoid floating-point errors: three times 0.7 is 2.1. */
export const sumOf = (...amounts: unknown[]) =>
  amounts.reduce<Big>((sum, amount) => sum.plus(decimal(amount)), new Big(0)).toNumber()

export const multiply = (quantity: unknown, price: unknown) =>
  decimal(quantity).times(decimal(price)).toNumber()

/** Undefined if the divisor is 0. */
export const divide = (dividend: unknown, divisor: unknown) =>
  Number(divisor) ? decimal(dividend).div(decimal(divisor)).toNumber() : undefined
