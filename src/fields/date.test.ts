import { expect, test } from 'vitest'
import * as types from './date'
import type { FormState } from './formState'

test.each([
  ['time', '08:30', '08:30'],
  ['time', '2027-01-08T08:30:00', '08:30'],
  ['time', '9', '9'],
  ['time', '7.30', '7.30'],
  ['date', '2027/1/8 0:00:00', '2027-01-08'],
  ['date', '1/8/2027', '2027-01-08'],
  ['date', '12', '12'],
] as const)('a %s field shows the stored value %s as %s', (type, stored, shown) => {
  expect(types[type]('').format?.(stored, {} as FormState)).toBe(shown)
})
