import { expect, test } from 'vitest'
import {
  addRow,
  expectWrites,
  fill,
  openAsHandler,
  openNew,
  press,
  quiet,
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

async function february(treatments: Record<string, ResponseMode> = {}) {
  const it = await phone()
  await openNew(it, path)
  await fill({ jh_date: '2027-02' })
  for (const [service, treatment] of Object.entries(treatments)) it.treat(service, treatment)
  await saveAnyhow()
  return it
}

/** Saves, and reads whatever is said about it. */
async function saveAnyhow() {
  await press('saveinfobtn')
  while (shown.dialogs.length) await reply('')
}

async function edit(day: number) {
  cards()[day - 1]!.querySelector<HTMLElement>('.editbtn')!.click()
  await quiet()
}

test.each<[string, Record<string, ResponseMode>, boolean]>([
  ['the call is lost', { 'function/procedure': 'lose' }, true],
  ['its answer is lost', { 'function/procedure': 'loseAnswer' }, false],
  ['nobody tells what came of it', { 'function/procedure': 'loseAnswer', 'record/list': 'lose' }, true],
])('the days are made once though %s', async (_, treatments, isUnfinished) => {
  const it = await february(treatments)
  await saveAnyhow()
  expect(screenText().includes('保存未完成')).toBe(isUnfinished)

  for (const service of Object.keys(treatments)) it.treat(service, 'answer')
  await save()
  await save()
  expect(days(it)).toHaveLength(28)
  expect(cards()).toHaveLength(28)
  expect(screenText()).not.toContain('保存未完成')
})

test('who leaves is asked while the days are still to be made, and not afterwards', async () => {
  const it = await february({ 'function/procedure': 'lose' })
  await saveAnyhow()
  void goBack()
  await reply('还有内容没有保存', '继续填写')

  it.treat('function/procedure', 'answer')
  await save()
  void goBack()
  await quiet()
  expect(stack).toEqual([])
})

test('a plan whose days were refused is filled by hand, and does not ask for them again', async () => {
  const it = await february({ 'function/procedure': 'refuse' })
  await addRow('每日计划', { day: '2027-02-08', unit: '市一医院' })
  await save()
  expect(it.bodies('function/procedure')).toHaveLength(1)
  expect(days(it)).toMatchObject([{ unit: '市一医院' }])
})

test('one day leads to the next, offers the units of the others, and stays open when it is refused', async () => {
  const it = await february()
  await edit(1)
  await fill({ unit: '市一医院、省中医院' })
  await press('保存并填写下一天')
  await press('下一天')
  await press('市一医院、省中医院')
  it.treat('record/update', 'refuse')
  await press('保存并填写下一天')
  await reply('服务器拒绝')
  expect(valueShown('day')).toBe('2027-02-03')

  it.treat('record/update', 'answer')
  await press('保存并填写下一天')
  expect(valueShown('day')).toBe('2027-02-04')
  expect(days(it).flatMap(({ day, unit }) => (unit ? [[day, unit]] : []))).toEqual([
    ['2027-02-01', '市一医院、省中医院'],
    ['2027-02-03', '市一医院、省中医院'],
  ])
})

test('a late list does not take back a day that was filled meanwhile', async () => {
  const it = await february()
  const late = Promise.withResolvers<Response>()
  const before = Response.json({ isSucceed: true, executedModel: days(it) })
  // Leaving a row whose save has failed has the list read again.
  await edit(6)
  await fill({ unit: '省中医院' })
  it.treat('*', 'refuse')
  await submitRow()
  await reply('服务器拒绝')
  it.treat('*', () => late.promise)
  await press('取消')
  it.treat('*', 'answer')

  await edit(1)
  await fill({ unit: '市一医院' })
  await submitRow()
  late.resolve(before)
  await expect.poll(() => before.bodyUsed).toBe(true)
  await quiet()
  expect(cards()[0]!.textContent).toContain('市一医院')
})

test('a month that comes back with a time is saved as its first day, and makes no days again', async () => {
  const it = await phone()
  await openNew(it, path)
  await saveNew({ jh_date: '2027-02' })
  await sendOn()
  it.backend.tables.rows('oa_xs_ybfjh')[0]!.jh_date = '2027-02-01T00:00:00'
  await openAsHandler(it, path, 'qelybfjh/Apply')
  expect(valueShown('jh_date')).toBe('2027-02')
  await expectWrites(it, updated('oa_xs_ybfjh', { jh_date: '2027-02-01' }), save)
})
