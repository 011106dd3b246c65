/*
 * Checks growth as a raw percentage, as saved text and as a displayed rate, mainly where a figure
 * is empty or the base is 0.
 */
import { expect, test } from 'vitest'
import { formatRate, growthOf, growthRate } from './growth'

// From 20000 to 20201 is 201 × 100 / 20000 = 1.005, which has to round up to 1.01; the native
// `toFixed(2)` would give 1.00.
test.each([
  ['100', '150', 50, '50.00'],
  ['120', '90', -25, '-25.00'],
  ['0.3', '0.39', 30, '30.00'],
  ['20000', '20201', 1.005, '1.01'],
  ['200', '', -100, ''],
  ['0', '5', null, 0],
  ['0', '0', null, 0],
  ['', '5', null, ''],
  ['', '', '', ''],
])('from %j to %j is a growth of %j, written %j', (last, now, growth, rate) => {
  expect([growthOf(last, now), growthRate(last, now)]).toEqual([growth, rate])
})

test.each([
  ['-25.00', '-25.00%'],
  [0, '0%'],
  ['Infinity', ''],
  [null, ''],
])('the stored rate %j is shown as %j', (rate, text) => expect(formatRate(rate, '%')).toBe(text))
