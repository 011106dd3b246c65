/*
 * Checks that a new monthly plan gets its day rows exactly once, even when calls fail or answers
 * are lost. Most tests start from february(), which saves a plan for 2027-02 under chosen failure
 * modes; they then restore the service or go on by hand. Results are compared both in the
 * backend's table and in the cards on screen, since either could be wrong alone. The last two
 * tests cover stale list responses and months loaded with a time.
 */
import { expect, test } from 'vitest'
import {
  addRow,
  expectWrites,
  fill,
  openAsHandler,
  openNew,
  press,
  settled,
  reply,
  save,
  saveNew,
  screenText,
  visibleElements,
  sendOn,
  submitRow,
  updated,
  valueShown,
} from '../../../tests/forms'
import { phone, type Phone, type ResponseMode } from '../../../tests/harness'
import { goBack } from '../../pages/back'
import { stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'

const path = 'views/qelybfjh/Apply'
const days = ({ backend }: Phone) => backend.tables.rows('oa_xs_ybfjh_dtl')
const cards = () => visibleElements('article')

/**
 * The failure modes are set after the page is opened and filled, so they affect the save but not
 * the loading.
 */
async function february(modes: Record<string, ResponseMode> = {}) {
  const it = await phone()
  await openNew(it, path)
  await fill({ jh_date: '2027-02' })
  for (const [service, mode] of Object.entries(modes)) it.setResponse(service, mode)
  await saveAnyhow()
  return it
}

/** Saves and dismisses any message. */
async function saveAnyhow() {
  await press('saveinfobtn')
  while (shown.dialogs.length) await reply('')
}

/**
 * Days count from 1 while the cards count from 0, so edit(6) opens cards()[5].
 */
async function edit(day: number) {
  cards()[day - 1]!.querySelector<HTMLElement>('.editbtn')!.click()
  await settled()
}

// The last value tells whether the page should still report an unfinished save after the second
// attempt. When just the procedure's answer is lost, the list can still show that the rows exist;
// when the list is lost too, nothing can confirm it.
test.each<[string, Record<string, ResponseMode>, boolean]>([
  ['the call is lost', { 'function/procedure': 'lose' }, true],
  ['its response is lost', { 'function/procedure': 'loseAnswer' }, false],
  ['its outcome stays unconfirmed', { 'function/procedure': 'loseAnswer', 'record/list': 'lose' }, true],
])('the days are created once though %s', async (_, modes, isUnfinished) => {
  const it = await february(modes)
  await saveAnyhow()
  expect(screenText().includes('保存未完成')).toBe(isUnfinished)

  // Once the services answer again, two more saves must leave 28 rows, one for each day of
  // February 2027. A repeated creation would give 56.
  for (const service of Object.keys(modes)) it.setResponse(service, 'answer')
  await save()
  await save()
  expect(days(it)).toHaveLength(28)
  expect(cards()).toHaveLength(28)
  expect(screenText()).not.toContain('保存未完成')
})

test('leaving needs confirmation only until the days are created', async () => {
  const it = await february({ 'function/procedure': 'lose' })
  await saveAnyhow()
  // Not awaited, so that the test can go on to answer the question that leaving raises. Answering
  // 否 keeps the page open for the next save.
  void goBack()
  await reply('保存还没有完成', '否')

  it.setResponse('function/procedure', 'answer')
  await save()
  void goBack()
  await settled()
  expect(stack).toEqual([])
})

test('if creating the days is refused, the plan is filled by hand and the call is not repeated', async () => {
  const it = await february({ 'function/procedure': 'refuse' })
  await addRow('每日计划', { day: '2027-02-08', unit: '市一医院' })
  await save()
  // The single call is the refused one from february(); the save after adding a row must not make
  // another.
  expect(it.bodies('function/procedure')).toHaveLength(1)
  expect(days(it)).toMatchObject([{ unit: '市一医院' }])
})

test('a late list response does not overwrite a day that was filled meanwhile', async () => {
  const it = await february()
  const late = Promise.withResolvers<Response>()
  // The body is serialized here, so it keeps the rows as they were before any day was filled.
  const before = Response.json({ isSucceed: true, executedModel: days(it) })
  // Leaving a row after a failed save reloads the list.
  await edit(6)
  await fill({ unit: '省中医院' })
  it.setResponse('*', 'refuse')
  await submitRow()
  await reply('服务器拒绝')
  expect(valueShown('unit')).toBe('省中医院')
  it.setResponse('*', () => late.promise)
  await press('取消')
  it.setResponse('*', 'answer')

  await edit(1)
  await fill({ unit: '市一医院' })
  await submitRow()
  late.resolve(before)
  // Waits until the page has read the outdated response. Without this, the last check could pass
  // before that response had a chance to overwrite anything.
  await expect.poll(() => before.bodyUsed).toBe(true)
  await settled()
  expect(cards()[0]!.textContent).toContain('市一医院')
})

test('a month loaded with a time is saved as its first day, without creating the days again', async () => {
  const it = await phone()
  await openNew(it, path)
  await saveNew({ jh_date: '2027-02' })
  await sendOn()
  // Changed directly in the backend, so the handler loads a date in a form that the page itself
  // doesn't save.
  it.backend.tables.rows('oa_xs_ybfjh')[0]!.jh_date = '2027-02-01T00:00:00'
  await openAsHandler(it, path, 'qelybfjh/Apply')
  expect(valueShown('jh_date')).toBe('2027-02')
  await expectWrites(it, updated('oa_xs_ybfjh', { jh_date: '2027-02-01' }), save)
})
