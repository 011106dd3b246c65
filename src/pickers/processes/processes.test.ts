import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { answer, button, control, phone, type Phone } from '../../../tests/harness'
import { call, openOver } from '../../../tests/pickers'
import { press } from '../../../tests/userActions'
import { newcommonOpeners } from '../../core/navigation/pickerOpeners'
import { Page, stack } from '../../pages/pages'
import { openProcess } from '../../workflow/processes'

const process = (number: number) => ({
  flow_title: `申请${number}号`,
  flow_fileno: `2026-${number}`,
  buzpkid: 200 + number,
  instanceid: 300 + number,
  flow_versionid: 103,
  clearbookmark: `b${number}`,
  todolistid: '',
  flowid: 103,
  mobile_start_viewname: number % 2 ? ' qelxjsq/Apply ' : ' ',
})
const processes = (size: number) => Array.from({ length: size }, (_, index) => process(index + 1))

type PageRequest = { pageIndex: number; pageSize: number }

const answerWith = (total: number, data: object[]) =>
  Response.json({ isSucceed: true, executedModel: { total, data } })

/** Mocks the server with this many processes. */
const lists = (it: Phone, size: number) =>
  it.setResponse('flow/own', ({ body }) => {
    const { pageIndex, pageSize } = body as PageRequest
    return answerWith(size, processes(size).slice(pageIndex * pageSize, (pageIndex + 1) * pageSize))
  })
const row = (number: number) => screen.getByText(`申请${number}号`, { exact: true })

const choose = async (name: string, text: string) => {
  await control(name).click()
  await button(text).click()
}

test('processes load page by page and are returned in selection order', async () => {
  const it = await phone()
  lists(it, 25)
  const heard = openOver(it, 'views', newcommonOpeners.openflow, [])
  await expect.element(row(20)).toBeInTheDocument()
  await control('done').click()
  await answer('请选择流程！')
  it.setResponse('flow/own', 'refuse')
  row(20).element().scrollIntoView()
  await answer('服务器拒绝')
  lists(it, 25)
  await button('没有加载成功，点按重试').click()
  for (const number of [25, 1, 22]) await row(number).click()
  await control('done').click()
  expect(heard).toEqual([{ data: [25, 1, 22].map(process) }])
  const pages = (it.bodies('flow/own') as PageRequest[]).map(({ pageIndex }) => pageIndex)
  expect(pages.slice(0, 3)).toEqual([0, 1, 1])
})

test('a row ticked while a new list loads does not select another row of that list', async () => {
  const it = await phone()
  lists(it, 25)
  const heard = openOver(it, 'views', newcommonOpeners.openflow, [])
  await press('加载更多')
  it.setResponse('flow/own', 'lose')
  await choose('flow_type_name', '人事相关')
  await expect.element(button('没有刷新成功，点按重试')).toBeInTheDocument()
  const secondPage = Promise.withResolvers<Response>()
  const found = processes(51).slice(30)
  it.setResponse('flow/own', ({ body }) =>
    (body as PageRequest).pageIndex ? secondPage.promise : answerWith(21, found.slice(0, 20)),
  )
  await press('没有更多了')
  await expect.poll(() => it.bodies('flow/own').at(-1)).toMatchObject({ pageIndex: 1 })
  await row(3).click()
  secondPage.resolve(answerWith(21, found.slice(20)))
  await expect.element(row(33)).toBeInTheDocument()
  await control('done').click()
  expect(heard).toEqual([])
  await answer('请选择流程！')
})

test('a process can be opened for viewing, unless it has no mobile page', async () => {
  const it = await phone()
  lists(it, 2)
  openOver(it, 'views', newcommonOpeners.openflow, [])
  await button('查看').nth(1).click()
  await answer('此流程无法在手机端查看！')
  await button('查看').first().click()
  expect(stack.at(-1)).toMatchObject({
    path: 'views/qelxjsq/Apply',
    id: 'qelxjsq/Apply',
    extras: {
      buzPKID: 201,
      flow_instanceid: 301,
      flow_versionid: 103,
      flow_bookmark: 'b1',
      flow_todolistid: '',
      flow_id: 103,
    },
  })
})

test.each([
  ['views', 'kaw_oa_xs_lsfxhd', 'jqviews/kaw_oa_xs_lsfxhd', { pi: 201, ins: 301, bk: 'b1' }],
  ['views_wf2', 'qelxjsq/Apply', 'views_wf2/qelxjsq/Apply', { buzPKID: 201 }],
])('in %s the process %s opens at %s', (set, mobile_start_viewname, path, extras) => {
  const picker = new Page(`${set}/qelselect/select_flow`, {}, 'picker')
  openProcess(picker, { ...process(1), mobile_start_viewname })
  expect(stack.pop()).toMatchObject({ path, id: mobile_start_viewname, extras })
})

test('the request that refers to others is not offered itself', async () => {
  const it = await phone()
  lists(it, 2)
  openOver(it, 'views', ['qelselect/select_flow', 'flow_fileno', 'flowselectCallback'], ['2026-1'])
  await expect.element(row(2)).toBeVisible()
  expect(row(1).query()).toBeNull()
})

test.each([
  {
    set: 'views',
    service: 'flow/own',
    request: {
      model: {
        flow_title: "出差'\\",
        creator_employee_name: '',
        flow_type_id: 1,
        flowid: 102,
        flow_createtime_start: '2026-01-05',
        flow_createtime_end: '',
        flow_status: -1,
        flow_fileno: '',
      },
      pageIndex: 0,
      pageSize: 20,
    },
  },
  {
    set: 'views_wf2',
    service: 'function/list',
    request: call('pro_bbsp_getmytemplist_paging', [
      ['in_employeestationid', 'int', expect.any(Number)],
      ['in_flow_type_name', 'varchar', '人事相关'],
      ['in_flow_id', 'varchar', 102],
      ['in_flow_type_id', 'varchar', 1],
      ['in_flow_title', 'varchar', "出差'\\"],
      ['in_flow_fileno', 'varchar', ''],
      ['in_creator_employee_name', 'varchar', ''],
      ['in_emergency_levelid', 'int', 0],
      ['in_flow_createtime_start', 'varchar', '2026-01-05'],
      ['in_flow_createtime_end', 'varchar', ''],
      ['in_flow_status', 'int', -3],
      ['in_pageindex', 'int', 0],
      ['in_pagesize', 'int', 10],
    ]),
  },
])('the search page of $set narrows the list and clears the choice', async ({ set, service, request }) => {
  const it = await phone()
  openOver(it, set, newcommonOpeners.openflow, ['lc', 0])
  await screen.getByRole('radio').first().click()
  await control('seach').click()
  await control('flow_title').fill("出差'\\")
  await choose('flow_type_name', '人事相关')
  await choose('flow_name', '出差申请')
  await control('flow_createtime_start').fill('2026-01-05')
  await control('done').click()
  await expect.element(screen.getByText('没有找到流程')).toBeVisible()
  expect(it.bodies(service).at(-1)).toEqual(request)
  await control('done').click()
  await answer('请选择流程！')
})

test('with all types selected a flow can be chosen in the picker, and cleared on the search page', async () => {
  const it = await phone()
  const lastRequest = () => it.bodies('flow/own').at(-1)
  openOver(it, 'views', newcommonOpeners.openflow, [])
  await choose('flow_type_name', '全部')
  await choose('flow_name', '出差申请')
  await expect.poll(lastRequest).toMatchObject({ model: { flow_type_id: '-1', flowid: 102 } })
  await control('seach').click()
  await expect.element(control('flow_title')).toBeVisible()
  await choose('flow_type_name', '人事相关')
  await choose('flow_name', '出差申请')
  await choose('flow_type_name', '全部')
  await choose('flow_name', '全部')
  await control('done').click()
  await expect.poll(lastRequest).toMatchObject({ model: { flow_type_id: '-1', flowid: '' } })
})
