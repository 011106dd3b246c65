/*
 * Checks the arithmetic of shipment totals and the limit on discounts, with numbers and text mixed
 * as forms deliver them.
 */
import { expect, test } from 'vitest'
import { allowedDiscount, shipmentTotal } from './parts/amounts'

const line = (fact_num: unknown, fact_fh_dj: unknown) => ({ fact_num, fact_fh_dj })
/**
 * 10 × 12.5 + 4 × 20 = 205.
 */
const two = [line(10, 12.5), line('4', '20')]

// Lines without a quantity or price add nothing.
test.each([
  [two, '', 205],
  [two, null, 205],
  [two, '5', 195],
  [[...two, line('', 9), line(2, null)], 5, 195],
  [[line(3, 8.1)], 0.1, 24.2],
])('the total of %j with a discount of %j is %d', (lines, discount, total) => {
  expect(shipmentTotal(lines, discount)).toBe(total)
})

// A discount above the total becomes 0, but an empty total sets no limit.
test.each([
  ['205', 205, '205'],
  ['205.01', 205, 0],
  ['9', '100', '9'],
  ['5', 0, 0],
  ['5', '', '5'],
])('a discount of %j on %j becomes %j', (discount, total, allowed) => {
  expect(allowedDiscount(discount, total)).toBe(allowed)
})
