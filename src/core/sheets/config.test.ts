/*
 * Checks when going back from a page refetches the sheet configuration, and which answer counts
 * when several requests overlap. Most tests open a page on a simulated phone, answer
 * `sheet/config` themselves, go back, and then read the outcome through `checkOpenView`. The
 * request counter and the promise it waits for are module state in `config.ts`, so the order in
 * which requests start and answers arrive decides each result.
 */
import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { phone } from '../../../tests/harness'
import { drain } from '../../../tests/waiting'
import { goBack } from '../../pages/back'
import type { Answer } from '../api/answers'
import { checkOpenView, storeFlowList } from './config'

/**
 * Builds a new response for each request, since a response body can be read only once. The id is
 * the number 12, while the table below looks up '12': both are compared as strings.
 */
const moved = () =>
  Response.json({ isSucceed: true, executedModel: [{ flowversionid: 12, appPagePath: 'other/Apply' }] })

// An exclusion beats an inclusion, and a name must match whole path segments. So `qelnewdxhd`
// covers `qelnewdxhd/Examine` but not `qelnewdxhd1/Examine`, which reloads only under `views_wf2`,
// where everything not excluded does. `jqviews` has no rule at all.
test.each([
  ['views/qelselect/mCtr001', true],
  ['views/mytmpsave', true],
  ['views_wf2/workflow/freeendstep', true],
  ['views/qelnewdxhd/Examine', true],
  ['views/qelnewdxhd1/Examine', false],
  ['views_wf2/qelnewdxhd1/Examine', true],
  ['views/qeljxshzqy/Examine', false],
  ['views/hr/ydkq', true],
  ['views/hr/kqssApply', false],
  ['views/qelselect/mCtr008', false],
  ['views_wf2/qelreport/myxspk', true],
  ['views/workflow/freeendstep', false],
  ['views/qelreport/myxspk', false],
  ['views_wf2/qelselect/select_flow_search', false],
  ['jqviews/qel_changepwd', false],
])('after leaving %s the next form opens with a fresh configuration: %s', async (path, isnew) => {
  const it = await phone()
  it.setResponse('sheet/config', moved)
  it.open(path)
  await goBack()
  expect(await checkOpenView('12', false)).toEqual({ isnew, nurl: isnew ? 'other/Apply' : '' })
})

test('cancelling the back navigation does not reload the configuration', async () => {
  const it = await phone()
  it.setResponse('sheet/config', moved)
  it.open('views/mytmpsave').beforeBack(() => false)
  await goBack()
  expect((await checkOpenView(12, false)).isnew).toBe(false)
})

test('a reload that hangs does not keep the next form from opening', async () => {
  const it = await phone()
  it.open('views/mytmpsave')
  const release = it.hold()
  await goBack()
  // The lookup stops waiting after a short while and reads the stored list, which has no row for
  // 12.
  expect((await checkOpenView(12, false)).isnew).toBe(false)
  release()
})

test('the start menu of views opens a flow by the configuration of the back end that lists it', async () => {
  const it = await phone()
  const fetchSpy = vi.spyOn(globalThis, 'fetch')
  const configurations = () =>
    fetchSpy.mock.calls.map(([url]) => String(url)).filter((url) => url.endsWith('sheet/config'))
  it.open('views/NewallApp')
  await expect.poll(configurations, { timeout: 10_000 }).toHaveLength(1)
  await goBack()
  // One request comes from opening the menu and one from leaving it.
  expect(configurations()).toEqual(Array(2).fill('/office/views_wf2/sheet/config'))
})

test('a late configuration stands in for a newer one that got lost', async () => {
  const late = Promise.withResolvers<Answer>()
  // This request has the lower number, but the lost one after it stores nothing, so the late
  // answer still counts as newer than what is stored.
  const stored = storeFlowList(late.promise)
  await storeFlowList(Promise.resolve(undefined))
  late.resolve({ executedModel: [{ flowversionid: 12 }] })
  await stored
  expect((await checkOpenView(12, false)).isnew).toBe(true)
})

test("the home page's configuration does not replace a newer one when it arrives late", async () => {
  const it = await phone()
  const late = Promise.withResolvers<Response>()
  it.setResponse('sheet/config', () => late.promise)
  const home = it.open('jqviews/qel_mainsubpage')
  // The home page's request must be out before the response is swapped, or it would get the new
  // answer too.
  await expect.poll(() => it.bodies('sheet/config'), { timeout: 10_000 }).toHaveLength(1)
  it.setResponse('sheet/config', moved)
  home.open('/views/mytmpsave')
  await goBack()
  await expect.poll(() => checkOpenView(12, false)).toMatchObject({ isnew: true })
  // An empty list would remove the row for 12 if this older answer were stored.
  late.resolve(Response.json({ isSucceed: true, executedModel: [] }))
  await drain()
  expect((await checkOpenView(12, false)).isnew).toBe(true)
})

test('the start menu keeps its configuration when the reload after leaving a form of views arrives late', async () => {
  const it = await phone()
  const menu = it.open('views/NewallApp')
  await expect.poll(() => it.bodies('flow/startable'), { timeout: 10_000 }).toHaveLength(1)
  menu.open('mytmpsave')
  await expect.element(screen.getByText('没有暂存的单据')).toBeVisible()
  const late = Promise.withResolvers<Response>()
  const responses = [late.promise]
  // The first request from here on hangs, and later ones are answered at once.
  it.setResponse('sheet/config', () => responses.pop() ?? moved())
  await goBack()
  await expect.poll(() => checkOpenView(12, false)).toMatchObject({ isnew: true })
  late.resolve(Response.json({ isSucceed: true, executedModel: [] }))
  await drain()
  expect((await checkOpenView(12, false)).isnew).toBe(true)
})
