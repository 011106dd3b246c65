/*
 * Checks how date and time fields show stored text, and when a date typed on an iPhone reaches the
 * record. The first test calls `format` directly, while the others drive whole pages as a user
 * would, with the user agent faked before the page is set up.
 */
import { expect, test, vi } from 'vitest'
import * as user from '../../tests/forms'
import { phone } from '../../tests/harness'
import { today } from '../core/utils/dates'
import { shown } from '../platform/dialogs'
import { date, time } from './date'
import type { FormState } from './formState'

// Text without a recognisable year or time must come back untouched: "9", "7.30" and "12" fail
// `isReadable`, although a browser would parse them as dates. "1/8/2027" passes through its
// four-digit year and is read month first.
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

async function iPhone() {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(
    'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X)',
  )
  return phone()
}

test('on an iPhone a date counts once its picker closes, not with each turn of the wheel', async () => {
  const it = await iPhone()
  await user.openNew(it, 'views/qelccsq/Apply')
  for (const [name, turns] of Object.entries({
    trip_date: ['2026-12-28', '2027-01-04'],
    trip_end_date: ['2026-12-28', '2027-01-01', '2027-01-05'],
  })) {
    // With the start at 2027-01-04, the first two turns of the end date lie before it. Taking
    // either one over would raise the reversed-period alert, so an empty dialog list shows that
    // only the value at blur, 2027-01-05, counted.
    const input = document.querySelector<HTMLInputElement>(`[name=${name}]`)!
    for (const turn of turns) user.typeInto(input, turn)
    input.dispatchEvent(new Event('blur'))
    await user.settled()
    expect(shown.dialogs).toEqual([])
  }
  expect(user.valueShown('trip_day_num')).toBe('2')

  // There, a tap on a button leaves the focus in the field.
  const input = document.querySelector<HTMLInputElement>('[name=trip_end_date]')!
  input.focus()
  // No blur is dispatched here, so the message proves that the save sees the pending date.
  user.typeInto(input, '2027-01-01')
  await user.press('saveinfobtn')
  await user.reply('结束日期不能小于开始日期！')
  expect(it.bodies('flow/start')).toEqual([])
  input.focus()
  user.typeInto(input, '2027-01-06')
  await user.save()
  expect(it.backend.tables.rows('oa_hr_trip').at(-1)).toMatchObject({ trip_end_date: '2027-01-06' })
})

test('on an iPhone a tap goes through, although the page puts another date into the cleared field', async () => {
  await user.openNew(await iPhone(), 'views/qelwdrwjhzj3/Apply')
  const input = document.querySelector<HTMLInputElement>('[name=datetime]')!
  input.focus()
  user.typeInto(input, '')
  await user.press('addchanp')
  expect(user.valueShown('task_content')).toBe('')
  expect(user.valueShown('datetime')).toBe(today())
})
