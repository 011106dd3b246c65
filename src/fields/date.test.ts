import { expect, test } from 'vitest'
import { date, time } from './date'
import type { FormState } from './formState'

test.each([
  [time('开始时间'), '08:30', '08:30'],
  [time('开始时间'), '2027-01-08T08:30:00', '08:30'],
  [time('开始时间'), '9', '9'],
  [time('开始时间'), '7.30', '7.30'],
  [date('开始日期'), '2027/1/8 0:00:00', '2027-01-08'],
  [date('开始日期'), '1/8/2027', '2027-01-08'],
  [date('开始日期'), '12', '12'],
])('$0.label shows the stored value $1 as $2', (field, stored, shown) => {
  expect(field.format?.(stored, {} as FormState)).toBe(shown)
})
