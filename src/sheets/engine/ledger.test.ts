/*
 * Checks what a list page can do with its sheets: start one, open it, mark it as read, delete it
 * and be returned to. The backend is simulated, and results are read from the page stack, the
 * screen and the calls to reload the list.
 */
import { expect, test, vi } from 'vitest'
import { fill, reply, valueShown } from '../../../tests/userActions'
import { phone } from '../../../tests/harness'
import { begin, newest, saveSheet } from '../../../tests/sheets'
import { stack } from '../../pages/pages'
import { backToList, createStartFlowBtn, FlowDelInQueryPage, OpenSheetInQueryPage, UpdateToRead } from '.'

const pageName = 'kaw_oa_plan_ejdkh'

test('each version that can be started gets a button, which replaces the list with its sheet', async () => {
  const it = await phone()
  const list = it.open('jqviews/letters')
  const [button] = await createStartFlowBtn(list, 802, { mobile: true })
  button?.run()
  // The stack must hold exactly this one page, so the list has been closed.
  expect(stack).toMatchObject([
    {
      path: `jqviews/${pageName}`,
      extras: { fid: 802, fvi: 802, svt: 1, ff: 0, openfrom: 'jqviews/letters' },
    },
  ])

  // Version 2 has `showonstart` 2 and gets no button, as just 1 and 3 qualify. `in_test` runs from
  // -1 to 1, so version 3 alone is marked as being tested.
  const executedModel = [1, 2, 3].map((version) => ({ version, showonstart: version, in_test: version - 2 }))
  it.setResponse('flow/versions', () => Response.json({ isSucceed: true, executedModel }))
  const buttons = await createStartFlowBtn(list, 802, {})
  expect(buttons.map(({ text }) => text)).toEqual(['新增(V1)', '新增(V3,测试中)'])
})

test('a list opens its sheets, and is reloaded when one was marked as read or deleted', async () => {
  const it = await begin(pageName)
  await fill({ period_id: '季度', memo: '已签字' })
  await saveSheet()
  const { instanceid, readers, creator } = newest(it)
  const ledger = { page: it.open('jqviews/letters'), pageName, loadData: vi.fn() }
  void OpenSheetInQueryPage(ledger, instanceid)
  await expect.poll(() => valueShown('memo')).toBe('已签字')

  // The promise is not awaited, since it settles only after the dialogs below have been answered.
  void UpdateToRead(ledger, instanceid)
  await reply('您确定设置此信息为已阅吗?', '是')
  await reply('没有您的待阅')
  expect(ledger.loadData).not.toHaveBeenCalled()

  readers.push({ person: creator, notice: '' })
  void UpdateToRead(ledger, instanceid)
  await reply('您确定设置此信息为已阅吗?', '是')
  void FlowDelInQueryPage(ledger, instanceid)
  await reply('您确定删除吗?', '是')
  // One reload comes from marking as read, the other from the deletion.
  await expect.poll(() => ledger.loadData.mock.calls.length).toBe(2)
})

// A plain name is resolved beside the sheet, while `qel_` names lie one folder up. Without a list
// to return to, the sheet just closes.
test.each([
  ['qel_myflowportal', ['jqviews/qel_myflowportal']],
  ['letters', ['jqviews/plans/letters']],
  ['winopen', []],
  [undefined, []],
])('navigating back to %s', async (openfrom, paths) => {
  backToList((await phone()).open('jqviews/plans/letter', { openfrom }))
  expect(stack.map(({ path }) => path)).toEqual(paths)
})
