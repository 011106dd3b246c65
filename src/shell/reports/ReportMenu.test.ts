/*
 * These browser tests check which entries the report menu shows for an account and a page set, and
 * that a click opens the report in the set the menu came from.
 */
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { phone } from '../../../tests/harness'
import { stack } from '../../pages/pages'

const names = () =>
  screen
    .getByCSS('[tabname]')
    .elements()
    .map((entry) => entry.getAttribute('tabname'))

// The full `qelreport` menu has 13 entries. A026 loses the two marked `forLeaders` (11), and
// `views_wf2` loses the six marked `onlyViews` (7).
test.each([
  ['A001', 'views', 13],
  ['A026', 'views', 11],
  ['A001', 'views_wf2', 7],
])('for %s the report menu of %s has %i entries', async (account, set, count) => {
  const it = await phone({ account })
  const release = it.hold()
  it.open(`${set}/qelreport`)
  await expect.element(screen.getByText('部门考勤记录')).toBeVisible()
  // While answers are held, an entry for leaders must stay hidden rather than appear and vanish.
  expect(names()).not.toContain('depbf')
  release()
  await expect.poll(() => it.bodies('record/list'), { timeout: 5000 }).toHaveLength(1)
  await expect.poll(names, { timeout: 5000 }).toHaveLength(count)
})

test('an entry opens its report in the same page set', async () => {
  const it = await phone()
  it.open('views_wf2/Newreport')
  await screen.getByText('商业流向采集报表').click()
  expect(stack.at(-1)).toMatchObject({ path: 'views_wf2/qelreport/lxcjreport', extras: {} })
})
