/*
 * Drives report pages the way a user does: each test opens a path, presses and types, then checks
 * the screen text and the requests that the backend received. A response mode set for an endpoint
 * stays in force until the test sets another, so a test can switch it between two searches to see
 * what a failure leaves on the screen.
 */
import { expect, test } from 'vitest'
import * as user from '../../../tests/forms'
import { settled } from '../../../tests/forms'
import { phone, type ResponseMode } from '../../../tests/harness'
import { formatDate, today } from '../../core/utils/dates'
import { leaveLegacyServer } from '../../core/auth/logins'
import { stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'

/**
 * Lies 30 days back and so differs from `today()`; swapped bounds would show up in a request.
 */
const monthAgo = formatDate(Date.now() - 30 * 86_400_000, 'yyyy-MM-dd')
/**
 * Returns a function, so that each request gets a Response of its own: a body can be read only
 * once.
 */
const rows = (executedModel: unknown[]) => () => Response.json({ isSucceed: true, executedModel })

/**
 * Goes from the report to its criteria page and back. Without values it submits the page as it
 * stands.
 */
async function search(values: user.Values = {}) {
  await user.press('search')
  await user.fill(values)
  await user.press('done')
}

// The page declares `in_dep_id` as 'integer' for both sets, but requests from `views_wf2` must say
// 'int'.
test.each([
  ['views', 'integer'],
  ['views_wf2', 'int'],
])('in %s criteria become one request, and the photos of all rows another', async (set, integer) => {
  const it = await phone()
  // The photo belongs to an existing punch and has one of the two form types that the listing asks
  // for.
  const punch = it.backend.tables.rows('oa_work_inout').at(-1)!
  const owner = { form_id: String(punch.oa_work_inout_id), form_type: '下班签退', file_clienttype: 2 }
  const { file_id } = it.backend.files.keep(new Blob(['x']), 'out.jpg', owner)
  it.open(`${set}/qelreport/depkq`)
  await search({ in_employee_name: '陈', in_day1: monthAgo })
  // Exactly one request, with the parameters in their declared order. The department and the last
  // day weren't typed, so they come from the page's initial values.
  expect(it.bodies('function/list2')).toEqual([
    {
      FuncName: 'getoadepkqInfo1',
      FucParms: [
        { FieldName: 'in_dep_id', DBType: integer, FieldValue: it.backend.people[0]!.dep_id },
        { FieldName: 'in_employee_name', DBType: 'varchar', FieldValue: '陈' },
        { FieldName: 'in_day1', DBType: 'varchar', FieldValue: monthAgo },
        { FieldName: 'in_day2', DBType: 'varchar', FieldValue: today() },
      ],
    },
  ])
  // The pattern demands at least two ids, such as `12,13`, so one query per row would fail here.
  expect(it.bodies('record/list').at(-1)).toEqual({
    TableName: 'file_info',
    SQLQueryFields: [
      { FieldName: 'form_id', OP: 'in', Value: expect.stringMatching(/^\d+(,\d+)+$/), FieldType: 'int' },
      { FieldName: 'form_type', OP: 'in', Value: '上班签到,下班签退', FieldType: 'text' },
    ],
  })
  expect(user.screenText()).toContain(`浙江省区 · 陈 · ${monthAgo} · ${today()}`)
  await user.press('照片1')
  // A single entry also proves that no other photo was fetched.
  expect(it.bodies('file/download')).toMatchObject([{ file_id: String(file_id) }])
})

test('a legacy report calls its controller with the user from the legacy server', async () => {
  const it = await phone()
  it.open('views/report/mykqrecord')
  // A blank first day keeps the form open with a message, so the next lines correct it and submit
  // again.
  await search({ starttime: '' })
  await user.reply('请选择开始日期！')
  await user.fill({ starttime: monthAgo })
  await user.press('done')
  // The controller takes a plain object keyed by parameter name. One entry shows that the rejected
  // attempt sent nothing.
  expect(it.bodies('WebAPI/api/mybf/GetOAMyKQInfo')).toEqual([
    { in_employee_no: it.backend.people[0]!.employee_id, in_day1: monthAgo, in_day2: today() },
  ])
  expect(user.screenText()).toContain('江南大道')
})

// An empty list is a success, so it replaces the old rows, and `$` ensures that nothing follows
// the message. The other three modes fail, each with its own words above the old rows.
test.each<[ResponseMode, RegExp]>([
  [rows([]), /没有符合条件的记录$/],
  ['refuse', /服务器拒绝，重试 以下是上次的结果：.*江南大道/],
  ['lose', /刷新没有成功，重试 以下是上次的结果：.*江南大道/],
  ['nonsense', /报表没有加载成功，重试 以下是上次的结果：.*江南大道/],
])(
  'only a search that succeeds replaces the rows, and one that fails says so: %#',
  async (treatment, words) => {
    const it = await phone()
    it.open('views/qelreport/mykqrecord')
    await search({ starttime: monthAgo })
    // Set after the first search, which must succeed to leave rows behind.
    it.setResponse('function/list2', treatment)
    await search()
    expect(user.screenText()).toMatch(words)
  },
)

test('rows that outlast a failed search name their own criteria and open their details by them', async () => {
  const it = await phone()
  it.open('views/qelreport/deprybf')
  it.setResponse('function/list2', rows([{ employee_name: '王建国' }]))
  await search({ pfrqpicker: monthAgo })
  it.setResponse('function/list2', 'lose')
  await search()
  // The rows belong to the first search, so the line above them and the link behind a row both
  // carry its day.
  expect(user.screenText()).toContain(`以下是上次的结果：浙江省区 · ${monthAgo} `)
  user.visibleElements('[role=row].clickable')[0]?.click()
  expect(stack.at(-1)).toMatchObject({ path: 'views/qelreport/depbf', extras: { date: monthAgo } })
})

const editButtons = () => user.visibleElements('.editbtn').length

test('rows that outlast a failed search cannot be edited under the new criteria', async () => {
  const it = await phone()
  it.open('views/qelreport/xlbb')
  await user.settled()
  const before = editButtons()
  it.setResponse('function/list2', 'lose')
  await user.fill({ selzq: '2024-03' })
  expect(user.screenText()).toContain(`以下是上次的结果：${today().slice(0, 7)} 感冒灵颗粒`)
  // Without the check of `before`, a page that never had edit buttons would pass.
  expect([before > 0, editButtons()]).toEqual([true, 0])
  // Once the original month loads again, the rows match their filter and the buttons return.
  it.setResponse('function/list2', 'answer')
  await user.fill({ selzq: today().slice(0, 7) })
  expect(editButtons()).toBe(before)
})

test('a refresh that fails keeps the rows and shows the failure', async () => {
  const it = await phone()
  it.open('views/qelreport/mysalary')
  // This page loads on opening, so the test waits for the rows instead of searching first.
  await expect.poll(user.screenText).toContain('实发工资')
  it.setResponse('function/list2', 'lose')
  await user.press('search')
  expect(user.screenText()).toMatch(/刷新没有成功.*实发工资/)
  it.setResponse('function/list2', rows([]))
  // The failure message is itself the retry button. The empty answer then counts as a success and
  // removes the old rows.
  await user.press('刷新没有成功，重试')
  expect(user.screenText()).toContain('还没有工资记录')
})

test('a failed photo listing is shown until a retry succeeds', async () => {
  const it = await phone()
  // Rows and photos come from different endpoints, so refusing this one must leave the rows
  // visible.
  it.setResponse('record/list', 'refuse')
  it.open('views/qelreport/depxf')
  await search({ in_day1: monthAgo })
  expect(user.screenText()).toMatch(/照片没有加载成功.*王建国/)
  it.setResponse('record/list', 'answer')
  await user.press('照片没有加载成功，重试')
  expect(user.screenText()).not.toContain('照片没有加载成功')
  expect(user.visibleElements('.downloadimg')).not.toEqual([])
})

test('a late response to earlier criteria is dropped', async () => {
  const it = await phone()
  // Keeps the first search waiting until the second has been answered.
  const late = Promise.withResolvers<Response>()
  it.open('views/qelreport/depkq')
  it.setResponse('function/list2', () => late.promise)
  await search()
  it.setResponse('function/list2', rows([{ employee_name: '新的' }]))
  await search()
  // The older answer arrives last; `settled` gives the page time to show it, which would break the
  // match below.
  late.resolve(rows([{ employee_name: '旧的' }])())
  await settled()
  expect(user.screenText()).toMatch(/\d 重新查询 新的$/)
})

// In the first case `oa_client_visit_id` is left out because its name ends in `_id`, while the
// undeclared `sfyx` and `zd` appear under their raw names. As `zd` occurs in the second row alone,
// columns must be collected from all rows.
test.each<[string, object[], RegExp]>([
  [
    'depbf',
    [
      { unit_name: '仁和堂', client_name: '林', oa_client_visit_id: 7, sfyx: 1, bz: { UnityType: 2 } },
      { zd: '康寿堂' },
    ],
    /重新查询 仁和堂 客户 林 sfyx 1 zd 康寿堂$/,
  ],
  ['depbf', [{ status: '1' }, { status: null }], /重新查询 状态 有效 状态 无效$/],
  [
    'deprybf',
    [{ employee_name: '陈', station_name: '代表', bfcs: 3 }],
    /重新查询 岗位 bfcs 姓名 岗位 bfcs 陈 代表 3$/,
  ],
])('%s shows the received columns except keys, and no others: %j', async (page, answer, shows) => {
  const it = await phone()
  // Both list endpoints get the answer, so a case needn't say which one its page calls.
  it.setResponse('function/list', rows(answer))
  it.setResponse('function/list2', rows(answer))
  it.open(`views/qelreport/${page}`)
  await search()
  expect(user.screenText()).toMatch(shows)
})

test.each<[string, ResponseMode]>([
  ['xlbb', 'refuse'],
  ['mysalary', 'nonsense'],
])('%s blames a failed user lookup neither on the network nor on missing rows', async (page, treatment) => {
  const it = await phone()
  it.setResponse('user/info', treatment)
  it.open(`views/qelreport/${page}`)
  // Only the refusal brings up a message that must be answered first.
  if (treatment === 'refuse') await user.reply('服务器拒绝')
  await expect.poll(user.screenText).toContain('获取用户信息失败！')
})

test('criteria show why they cannot be submitted without a legacy login', async () => {
  const it = await phone()
  leaveLegacyServer()
  it.open('views/report/depkq')
  await user.press('search')
  // Cleared so that only a toast from this submit can satisfy the check.
  shown.toast = ''
  await user.press('done')
  expect(shown.toast).toBe('获取用户信息失败！')
})

test('of 5,000 rows only those near the screen are rendered', async () => {
  const it = await phone()
  it.setResponse(
    'function/list2',
    rows(Array.from({ length: 5000 }, (_, at) => ({ employee_name: `第${at + 1}人`, in_flag: '正常' }))),
  )
  it.open('views/qelreport/depkq')
  await search()
  const [list] = user.visibleElements('main')
  // The scroll is repeated on each poll, because the list's height may change while rows are
  // rendered and a single jump could stop short of the end.
  await expect.poll(() => (list?.scrollTo(0, list.scrollHeight), user.screenText())).toContain('第5000人')
  await expect.poll(() => document.querySelectorAll('article').length).toBeLessThan(100)
})

test('an edited row keeps what was typed after a refusal, and is changed in its place', async () => {
  const it = await phone()
  it.open('views/qelreport/lxcjreport')
  await user.press('编辑')
  await user.fill({ beizhu: '下周补传', is_complete: '结束' })
  it.setResponse('function/procedure', 'refuse')
  await user.submitRow()
  await user.reply('服务器拒绝')
  it.setResponse('function/procedure', 'answer')
  // Nothing is typed again, so the values saved below must have survived the refusal. The choice
  // 结束 is stored as '1'.
  await user.submitRow()
  expect(it.backend.tables.rows('trade_cj').at(-1)).toMatchObject({ beizhu: '下周补传', is_complete: '1' })
  expect(user.screenText()).toMatch(/仁泽堂.*状态 结束 备注 下周补传/)
  // The only list request is the one from opening the page: the saved row changes without a
  // reload.
  expect(it.bodies('function/list2')).toHaveLength(1)
})

test('an unconfirmed save is verified at once or when editing ends', async () => {
  const it = await phone()
  it.open('views/qelreport/xlbb')
  // The procedure runs but its response is lost, so the page can't tell from it whether the row
  // was saved.
  it.setResponse('function/procedure', 'loseAnswer')
  await user.press('编辑')
  await user.fill({ ss_xs_num: '30', ss_xs_je: '450' })
  await user.submitRow()
  // The editor has closed without a toast, because loading the list again confirmed the save.
  expect([user.visibleElements('[data-rows]'), shown.toast]).toEqual([[], ''])
  expect(user.screenText()).toContain('填报销量 30')

  await user.press('编辑')
  await user.fill({ ss_xs_num: '31' })
  // Now the check fails as well, so the editor stays open with 31 and a toast reports the network.
  it.setResponse('function/list2', 'lose')
  await user.submitRow()
  expect([user.valueShown('ss_xs_num'), shown.toast]).toEqual(['31', '网络不给力，请稍后重试'])
  it.setResponse('function/list2', 'answer')
  // Cancelling loads the list again, which shows that 31 had been saved after all.
  await user.press('取消')
  expect(user.screenText()).toContain('填报销量 31')
})

test('the row being edited stays rendered, so that scrolling back to it does not jump', async () => {
  const it = await phone()
  it.setResponse(
    'function/list2',
    rows(Array.from({ length: 200 }, (_, at) => ({ comp_id: at, comp_name: `第${at + 1}家` }))),
  )
  it.open('views/qelreport/lxcjreport')
  await user.press('编辑')
  // Holds the element itself, since an editor that was removed and rendered anew would look the
  // same.
  const editor = document.querySelector('[data-rows]')!
  const [list] = user.visibleElements('main')
  await expect.poll(() => (list?.scrollTo(0, list.scrollHeight), user.screenText())).toContain('第200家')
  // Row 16 has to vanish first. This proves that distant rows are dropped, so the editor's
  // survival isn't due to everything being rendered.
  await expect.poll(() => document.body.textContent).not.toContain('第16家')
  expect(editor.isConnected).toBe(true)
})
