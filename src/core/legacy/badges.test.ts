/*
 * Runs each change on a stored counter and a total of 5, then compares both with the expected
 * values.
 */
import { expect, test } from 'vitest'
import { storage } from '../../platform/storage'
import { BadgeManager } from './badges'

// Columns are the counter before, the change, then counter and total after. Taking 3 from a
// counter of 2 leaves 0, yet the total drops by the full 3, from 5 to 2.
test.each<[string, string, () => void, string | null, string]>([
  ['an increase', '2', () => BadgeManager.setInc('todo', 3), '5', '8'],
  ['an increase of an unreadable counter', 'many', () => BadgeManager.setInc('todo', 3), '3', '8'],
  ['a decrease beyond the counter', '2', () => BadgeManager.setDec('todo', 3), '0', '2'],
  ['a decrease beyond the total', '2', () => BadgeManager.setDec('todo', 9), '0', '0'],
  ['a removal', '2', () => BadgeManager.removeBadgeNumber('todo'), null, '3'],
  ['the removal of a counter never set', '2', () => BadgeManager.removeBadgeNumber('mail'), '2', '5'],
])('counter and total after %s', (_, before, change, counter, total) => {
  storage.set('badge_todo', before)
  storage.set('badge_total_number', '5')
  change()
  expect([storage.get('badge_todo'), storage.get('badge_total_number')]).toEqual([counter, total])
  // A removed counter is null in storage and reads as 0, which Number(null) gives too.
  expect(BadgeManager.getBadgeNumber('todo')).toBe(Number(counter))
})
