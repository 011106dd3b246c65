/*
 * Checks the total of a shipment with whole, incomplete and unreadable figures.
 */
import { expect, test } from 'vitest'
import { shipmentTotal } from './parts/shipmentTotal'

const line = (fact_num: unknown, fact_fh_dj: unknown) => ({ fact_num, fact_fh_dj })
const two = [line(10, 12.5), line('4', '20')]

// A discount of 5 counts per line: 125 - 5 + 80 - 5 = 195.
test.each([
  [two, '', 205],
  [two, null, 205],
  [two, '5', 195],
  [[...two, line('', 9), line(2, null)], 5, 195],
  [[line(3, 8.1)], 0.1, 24.2],
  [[...two, line('约10', 9)], 5, NaN],
  [two, '5元', NaN],
])('the total of %j with a discount of %j is %s', (shipped, discountprice, total) => {
  expect(shipmentTotal({ shipped, discountprice })).toBe(total)
})
