/*
 * Checks on two pages that choosing a period proposes a title without overwriting one the user has
 * typed for the same choice.
 */
import { expect, test } from 'vitest'
import { fill, openNew, valueShown } from '../../../tests/forms'
import { phone } from '../../../tests/harness'

test.each([
  ['qeljhzj/jhzjApply', 'period_name', '周绩效检查表', '月绩效检查表'],
  ['qelmbzd/Apply', 'period_name', '半年度', '季度'],
])('%s is named after its %s; the same again fills only an empty title', async (page, name, one, other) => {
  await openNew(await phone(), `views/${page}`)
  await fill({ [name]: one })
  const title = valueShown('flow_title')
  await fill({ flow_title: '加急', [name]: one })
  expect(valueShown('flow_title')).toBe('加急')
  await fill({ flow_title: '', [name]: one })
  expect(valueShown('flow_title')).toBe(title)
  // Another choice replaces the remembered proposal, so returning to the first one counts as new
  // and proposes its title again.
  await fill({ [name]: other })
  await fill({ [name]: one })
  expect(valueShown('flow_title')).toBe(title)
})
