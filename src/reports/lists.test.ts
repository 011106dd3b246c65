/*
 * Drives a phone from the test harness through report pages and their criteria pages, and compares
 * what was sent and shown with expectations. The `cases` table is built once per page set, with
 * that set's type names for integers and strings, and feeds one parameterised test. Small helpers
 * pair a service with a request body, and `hasSent` looks for that pair among the recorded bodies.
 * The later tests cover what follows a load: opening another page, photos, editing, filters and
 * returned criteria. Loading is asynchronous, so a test waits for the screen or for settling
 * before it inspects what was sent.
 */
import { expect, test } from 'vitest'
import { dayText, inDays } from '../../backend/server/dates'
import * as user from '../../tests/forms'
import { phone, type Phone } from '../../tests/harness'
import * as requests from '../../tests/pickers'
import type { Parameter } from '../../tests/pickers'
import { stack } from '../pages/pages'
import { filesIn } from '../platform/files'

/**
 * Computed once when the module loads, so expectations follow the clock instead of fixed days. The
 * cast is needed because `map` yields an array of unknown length, not a tuple.
 */
const [weekAgo, yesterday, today] = [-7, -1, 0].map((days) => dayText(inDays(days))) as [
  string,
  string,
  string,
]
/**
 * The year and month part of the day text; the monthly sales case appends a day to it.
 */
const month = today.slice(0, 7)
/**
 * Returns a factory rather than a response, because a response body can be read only once and a
 * page may ask repeatedly.
 */
const answering = (executedModel: unknown) => () => Response.json({ isSucceed: true, executedModel })

/**
 * With no values the criteria are submitted as the page filled them in, so a test then checks the
 * defaults too.
 */
async function search(values: user.Values = {}) {
  await user.press('search')
  await user.fill(values)
  await user.press('done')
}

type Request = [service: string, body: unknown]

/**
 * Parameters keep their order and type names in the expected body, so swapping two of them in a
 * report fails its case.
 */
const call = (service: string, name: string, ...parameters: Parameter[]): Request => [
  `function/${service}`,
  requests.call(name, parameters),
]
const query = (...asked: Parameters<typeof requests.query>): Request => [
  'record/list',
  requests.query(...asked),
]
const member = (path: string, body: object): Request => [`WebAPI/api/${path}`, body]

/**
 * One matching body is enough; repeated or additional requests go unnoticed. Tests that care about
 * the number of requests count `it.bodies` or `it.sent` themselves.
 */
const hasSent = (it: Phone, [service, body]: Request) => expect(it.bodies(service)).toContainEqual(body)

interface Case {
  /** The criteria, where the report waits for some. */
  criteria?: user.Values
  /**
   * Handed to `phone`. Where it is left out, the expected numbers and ids are those of account
   * A001.
   */
  account?: string
  /**
   * Values the page receives on opening, as if another page had led to it.
   */
  extras?: Record<string, string>
  request: Request
  /**
   * A string has to occur somewhere in the screen text. A pattern is used where order or the end
   * of the text matters, such as a `$` proving that nothing follows.
   */
  shows: string | RegExp
}

/**
 * Ids that the expected requests carry. They have to agree with the demo server's data for the
 * default account.
 */
const [employee, department, post] = [2001, 1001, 3001]

/** The reports of a page set, given its type names for integers and strings. */
function cases(integer: string, text: string): Record<string, Case> {
  // The cases that use this fill in at most the first day, so its second entry also checks that
  // the last day defaults to today.
  const week: Parameter[] = [
    ['in_day1', 'varchar', weekAgo],
    ['in_day2', 'varchar', today],
  ]
  // Two reports send this same request and differ only in the account number and in what they show
  // of the answer.
  const ownDay = (number: string) =>
    call('list', 'GetOAMyBFInfo', ['in_employee_no', 'varchar', number], ['in_day', 'varchar', yesterday])
  // The id is the same string in the extras and in the expected parameter, even where the declared
  // type is an integer.
  const payLines = (name: string, shows: string) => ({
    extras: { pay_detail_id: '2001002' },
    request: call('list2', name, ['in_pay_detail_id', integer, '2001002']),
    shows,
  })
  // Takes its own type name because one of the two reports follows the page set, while the other
  // expects `int` in both sets.
  const chase = (type: string) => ({
    request: call('list2', 'gettradcjinfobydepstationid', ['in_dep_station_id', type, post]),
    shows: '浙江康宁医药有限公司',
  })
  const visitor = { in_employee_name: '陈', in_day: yesterday }
  // Keys are paths below the page set. Those under `qelreport` expect function calls or record
  // queries with typed parameters, those under `report` expect plain member bodies. Type names
  // written out literally hold for both sets, and the spaces around one `text` are part of the
  // expected value.
  return {
    'qelreport/deprybf': {
      criteria: visitor,
      request: call(
        'list2',
        'getoaclientvisittj',
        ['in_lx', 'varchar', '客户拜访'],
        ['in_dep_id', 'int', department],
        ['in_start_date', 'varchar', yesterday],
        ['in_end_date', 'varchar', yesterday],
        ['in_employee_name', 'varchar', '陈'],
      ),
      shows: '陈晓雯 杭州销售代表 2 2',
    },
    'qelreport/depbf': {
      criteria: { ...visitor, in_employee_name: '吴' },
      request: call(
        'list',
        'GetOADepBFInfo',
        ['in_dep_id', integer, department],
        ['in_day', 'varchar', yesterday],
        ['in_employee_name', 'varchar', '吴'],
      ),
      shows: /吴俊杰.*有效 照片1.*无效$/,
    },
    'report/depbf': {
      criteria: visitor,
      request: member('mybf/GetOADepBFInfo', {
        in_dep_id: department,
        in_day: yesterday,
        in_employee_name: '陈',
      }),
      shows: /陈晓雯.*文三路90号 照片1$/,
    },
    'qelreport/depxf': {
      criteria: { in_day1: weekAgo },
      request: call('list2', 'getoadepxfInfo1', ['in_dep_id', integer, department], ...week, [
        'in_employee_name',
        'varchar',
        '',
      ]),
      shows: /王建国.*照片1/,
    },
    'report/depxf': {
      criteria: {},
      request: member('mybf/GetOADepXFInfo', {
        in_dep_id: department,
        in_day1: yesterday,
        in_day2: today,
        in_employee_name: '',
      }),
      shows: /王建国.*照片1/,
    },
    'report/depkq': {
      criteria: { in_day1: weekAgo },
      request: member('mybf/GetOADepKQInfo', {
        in_dep_id: department,
        in_employee_name: '',
        in_day1: weekAgo,
        in_day2: today,
      }),
      shows: '江南大道',
    },
    'qelreport/mykqrecord': {
      criteria: { starttime: weekAgo },
      request: call('list2', 'GetOAMyKQInfo', ['in_employee_no', 'varchar', 'A001'], ...week),
      shows: '江南大道',
    },
    'qelreport/khbf': {
      criteria: { starttime: yesterday },
      request: ownDay('A001'),
      shows: /补货两件.*照片1/,
    },
    'qelreport/khxf': {
      account: 'A002',
      criteria: { starttime: yesterday },
      request: ownDay('A002'),
      shows: /协访对象.*照片1/,
    },
    'report/khbf': {
      criteria: { starttime: yesterday },
      request: member('mybf/GetOAMyBFInfo', { in_employee_no: employee, in_day: yesterday }),
      shows: /补货两件.*照片1/,
    },
    'qelreport/mykhlp': {
      criteria: { starttime: weekAgo },
      request: call('list2', 'getoamyclientvisitlpinfo', ['in_makeman_id', integer, employee], ...week),
      shows: '健康手册',
    },
    'report/mykhlp': {
      criteria: {},
      request: member('mybf/GetOAMyClientVisitLPINFO', { in_day1: yesterday, in_day2: today }),
      shows: '健康手册',
    },
    'qelreport/mysalary': {
      request: call('list2', 'GetOAHrGZInfo', ['in_dep_id', 'varchar', 'A001']),
      shows: '实发工资',
    },
    'report/mysalary': { request: member('mybf/GetOAMyGZInfo', {}), shows: '实发工资' },
    'qelreport/SeeKK': payLines('getdeductinfodetailbyBypaydetailid', '社会保险 日期 2022-03-25 金额 682.50'),
    'qelreport/SeeJJ': payLines('gethremployeebonusdetailinfobypaydetailid', '销售达成奖'),
    'qelreport/SeeFL': payLines('gethremployeewelfaredetailinfoBypaydetailid', '交通补贴'),
    'qelreport/myyearsalary': {
      request: query('hr_employee_year_pay', ['employee_no', '=', 'A001', 'varchar']),
      shows: '2022年 工号 A001 应发合计',
    },
    'qelreport/myoaggl': {
      request: call('list2', 'GetMyOAGGL', ['in_dep_id', 'varchar', 'A001']),
      shows: '新员工入职培训',
    },
    'qelreport/mytgf': {
      request: call('list2', 'getmyspreadfeedtlinfo', [
        'in_employee_no',
        text === 'text' ? 'text' : ' text ',
        'A001',
      ]),
      shows: '感冒灵颗粒',
    },
    'qelreport/lxcjreport': chase(integer),
    'qelreport/sylxcj': chase('int'),
    'qelreport/xlbb': {
      request: call(
        'list2',
        'getsalestjmxbystationid',
        ['station_id', 'varchar', post],
        ['rq', 'varchar', `${month}-15`],
      ),
      shows: '感冒灵颗粒',
    },
    'qelreport/zeusbzycx': {
      criteria: { jnd: '宁波' },
      request: call(
        'list',
        'gettesbozyinfo',
        ['in_service_provider', text, ''],
        ['in_Social_address', text, '宁波'],
        ['in_name', text, ''],
      ),
      shows: /重新查询 徐国庆[^林]*$/,
    },
    'qelreport/yxsmx': {
      criteria: { searchMonth: '2024-05' },
      request: call(
        'salesdata',
        'GetEffuseSalesmanTjForOA',
        ['in_employee_id', integer, employee],
        ['in_date', 'varchar', '2024-05'],
      ),
      shows: '杭州市第一人民医院',
    },
    'report/yxsmx': {
      criteria: { searchMonth: '2024-05' },
      request: member('yxsmx/GetyxsmxList', { in_date: '2024-05' }),
      shows: '杭州市第一人民医院',
    },
  }
}

/**
 * Prefixes the set, so `qelreport/khbf` becomes `views/qelreport/khbf`. `as const` keeps each pair
 * a tuple, which lets `test.each` pass path and case as separate, correctly typed arguments.
 */
const inSet = (set: string, pages: Record<string, Case>) =>
  Object.entries(pages).map(([page, expected]) => [`${set}/${page}`, expected] as const)

test.each([...inSet('views', cases('integer', 'text')), ...inSet('views_wf2', cases('int', 'varchar'))])(
  '%s requests its rows and shows them',
  async (path, { criteria, account, extras, request, shows }) => {
    const it = await phone({ account })
    it.open(path, extras)
    // An empty object still opens and submits the criteria; only a case without `criteria` skips
    // this and relies on the page loading by itself.
    if (criteria) await search(criteria)
    await expect.poll(user.screenText).toMatch(shows)
    // Has to follow the poll: it looks at the recorded requests once and does not wait.
    hasSent(it, request)
    // Every column that the demo server sends has a label.
    expect(user.screenText()).not.toMatch(/[a-z]_[a-z]/)
  },
)

test("a person's count leads to their visits of that day, which are listed at once", async () => {
  const it = await phone()
  it.open('views/qelreport/deprybf')
  await search({ in_day: yesterday })
  user
    .visibleElements('[role=row]')
    .find((row) => row.innerText.includes('吴俊杰'))!
    .click()
  // No criteria are submitted on the second page; its heading and visits come from the extras that
  // the tapped row passed on.
  await expect.poll(user.screenText).toContain(`吴俊杰 · ${yesterday} 重新查询`)
  await expect.poll(() => user.visibleElements('article')).toHaveLength(3)
  expect(stack.at(-1)!.extras).toEqual({ employeename: '吴俊杰', date: yesterday, depid: department })
})

test("a department's visits opened from a menu are requested without values", async () => {
  const it = await phone()
  it.open('views_wf2/qelreport/depbf')
  // The prompt to choose criteria appears although a request has gone out. Its three parameters
  // are still expected by name and type, with undefined values.
  await expect.poll(user.screenText).toContain('选择查询条件后显示结果')
  hasSent(
    it,
    call(
      'list',
      'GetOADepBFInfo',
      ['in_dep_id', 'int', undefined],
      ['in_day', 'varchar', undefined],
      ['in_employee_name', 'varchar', undefined],
    ),
  )
})

test.each(['qelreport', 'report'])('in %s a photo is fetched only when it is tapped', async (folder) => {
  const it = await phone()
  // A function, so that each poll counts afresh. It counts from the start of the visit, so a photo
  // fetched while the rows were being shown would add to the tapped one.
  const fetched = () => it.sent.filter(({ service }) => /download/i.test(service))
  it.open(`views/${folder}/depbf`)
  await search({ in_day: yesterday })
  await user.press('照片1')
  await expect.poll(fetched).toHaveLength(1)
  expect(user.visibleElements('article img')).toEqual([])
})

// The same five rows are served to both sets. The first offers the bonus for two of them, the
// second for all five, including the year-end row that is not a month.
test.each([
  ['views', ['2022年3月', '2021年12月']],
  ['views_wf2', ['2022年10月', '2022年4月', '2022年3月', '2021年12月', '年终']],
])('in %s these months lead to their bonus: %j', async (set, withBonus) => {
  const it = await phone()
  const months = ['2022年10月', '2022年4月', '2022年3月', '2021年12月', '年终']
  it.open(`${set}/qelreport/mysalary`)
  await user.settled()
  // Replaced only after the first load has settled; the press on the search button then brings
  // these rows.
  it.setResponse('function/list2', answering(months.map((monthname) => ({ monthname, pay_detail_id: 7 }))))
  await user.press('search')
  const offering = user.visibleElements('article').filter((card) => card.innerText.includes('奖金明细'))
  expect(offering.map((card) => card.querySelector('h3')!.innerText)).toEqual(withBonus)
  await user.press('奖金明细')
  // The row holds the number 7, but the opened page receives the text `'7'`.
  expect(stack.at(-1)).toMatchObject({ path: `${set}/qelreport/SeeJJ`, extras: { pay_detail_id: '7' } })
})

test("the user's requests are loaded only by the button", async () => {
  const it = await phone()
  it.open('views/report/mysq')
  // Without this wait the empty list below would prove nothing, as a request could still be on its
  // way.
  await user.settled()
  expect(it.bodies('WebAPI/api/mybf/GetMyOASQInfo')).toEqual([])
  await user.press('search')
  expect(it.bodies('WebAPI/api/mybf/GetMyOASQInfo')).toEqual([{}])
  expect(user.screenText()).toContain('还没有申请')
})

test("a legacy page's photo is saved under its kind and the time", async () => {
  const it = await phone()
  it.open('views_wf2/report/depxf')
  await search({ in_day1: weekAgo })
  await user.press('照片1')
  // Saving finishes some time after the tap, hence the poll. The moment is unknown beforehand, so
  // only the kind, fourteen digits and the extension are checked.
  await expect
    .poll(() => filesIn('documents'))
    .toContainEqual(expect.objectContaining({ name: expect.stringMatching(/^协访\d{14}\.jpg$/) }))
})

test.each(['views/report', 'views_wf2/qelreport'])(
  'in %s another department is asked for, with the name as it was typed',
  async (folder) => {
    const it = await phone()
    // The id is looked up by name in the demo data, since the user types a name but the request
    // carries the id.
    const { dep_id } = it.backend.people.find(({ dep_name }) => dep_name === '江苏省区')!
    it.open(`${folder}/depkq`)
    await search({ in_employee_name: "O'\\", in_dep_name: '江苏省区' })
    expect(user.screenText()).toContain("江苏省区 · O'\\ ·")
    // The folders use different services, so both lists are joined and one check serves both; the
    // last body is the latest of the last list that has any.
    const asked = [...it.bodies('function/list2'), ...it.bodies('WebAPI/api/mybf/GetOADepKQInfo')].at(-1)
    // The colon directly before the digits means an unquoted value, so an id sent as text would
    // not match.
    expect(JSON.stringify(asked)).toContain(`:${dep_id}`)
    // Compares the complete quoted JSON value: a quote that was doubled or a backslash that was
    // dropped or escaped twice would fail.
    expect(JSON.stringify(asked)).toContain(JSON.stringify("O'\\"))
  },
)

test.each([
  ['views', 'integer', 'text'],
  ['views_wf2', 'int', 'varchar'],
])("in %s a distributor's remark and flag travel as text, also unchanged", async (set, integer, text) => {
  const it = await phone()
  // The values are deliberately not text: the null remark has to leave as an empty string and the
  // flag 1 as `'1'`, while the id stays the number 7. Set before the page opens, so the first load
  // already gets it.
  it.setResponse(
    'function/list2',
    answering([{ comp_name: '康宁', comp_id: 7, beizhu: null, is_complete: 1 }]),
  )
  it.open(`${set}/qelreport/lxcjreport`)
  await user.press('编辑')
  expect(user.valueShown('is_complete')).toBe('结束')
  await user.submitRow()
  hasSent(
    it,
    call(
      'procedure',
      'pro_trade_cj_update',
      ['in_comp_id', integer, 7],
      ['in_beizhu', text, ''],
      ['in_is_complete', text, '1'],
    ),
  )
})

test('a refused list of distributors is requested three times', async () => {
  const it = await phone()
  it.setResponse('function/list2', 'refuse')
  it.open('views/qelreport/sylxcj')
  await expect.poll(user.screenText).toContain('服务器拒绝')
  // Counted after the message is on screen. `failureOf` shows the server's own words only for a
  // confirmed refusal, so the text also tells which kind of failure was reached.
  expect(it.bodies('function/list2')).toHaveLength(3)
})

test('figures are saved for the row opened last, and another month ends the editing', async () => {
  const it = await phone()
  it.open('views/qelreport/xlbb')
  await user.press('编辑')
  await user.fill({ ss_xs_num: '1' })
  await user.press('编辑')
  // An empty field shows that the 1 typed for the previous row was not carried over to this one.
  expect(user.valueShown('ss_xs_num')).toBe('')
  await user.fill({ ss_xs_num: '30', ss_xs_je: '456.5' })
  await user.submitRow()
  // The row opened last is the second from the end in the server's table, so this depends on the
  // order of the demo data.
  const key = it.backend.tables.rows('sale_tj_mx').at(-2)!.sale_tj_mx_id
  hasSent(
    it,
    call(
      'procedure',
      'pro_update_sales_tj_mx',
      ['mx_id', 'int', key],
      ['xs_je', 'int', '456.5'],
      ['xs_num', 'int', '30'],
    ),
  )
  // After an accepted save the editor puts the sent row into the loaded rows without asking the
  // server again, so these figures come from the form; the amount 456.5 is shown with two
  // decimals.
  expect(user.screenText()).toContain('填报销量 30 填报金额 456.50')
  await user.press('编辑')
  await user.fill({ ss_xs_num: '2', selzq: '2024-03' })
  await user.reply('还有内容没有保存，确定放弃吗？', '继续填写')
  // Declining to discard makes `onChange` put the month back to the last chosen or initial value,
  // while the unsaved figure stays in the form.
  expect([user.valueShown('selzq'), user.valueShown('ss_xs_num')]).toEqual([month, '2'])
  await user.fill({ selzq: '2024-03' })
  await user.reply('还有内容没有保存，确定放弃吗？', '放弃')
  expect(it.bodies('function/list2').at(-1)).toMatchObject({ FucParms: [{}, { FieldValue: '2024-03-15' }] })
  // Discarding lets `onChange` call `load`, which starts the request and then cancels the editor.
  expect(user.visibleElements('[data-rows]')).toEqual([])
  // Remembers the number of requests, so the check below can show that emptying the month sends
  // none. The field returns to the month chosen last, not to the initial one.
  const asked = it.sent.length
  await user.fill({ selzq: '' })
  expect([user.valueShown('selzq'), it.sent.length]).toEqual(['2024-03', asked])
  // A month without rows is still a successful load: an empty list counts as found, so the page
  // shows its empty text instead of a failure.
  await user.fill({ selzq: '2099-01' })
  expect(user.screenText()).toContain('这个月没有销量')
})

test("plans default to the user's department and are then filtered by the given criteria", async () => {
  const it = await phone()
  // The condition expected both before and after the search; there it comes last, behind the
  // submitted criteria, and the order matters to the comparison.
  const own: [string, string, string, string] = ['employee_deptname', 'Contains', '浙江省区', 'text']
  it.open('views/qelreport/rcjhbb')
  await user.settled()
  await expect.poll(() => user.visibleElements('article')).toHaveLength(12)
  hasSent(it, query('oa_plan_2021_v', own))
  // The user picks the period by its name, but the query has to carry its id, so both are read
  // from the same row.
  const { period_id, period_name } = it.backend.tables.get('pub_period', 'period_class', '月')
  await search({ period_name: String(period_name), in_employee_name: '吴' })
  hasSent(
    it,
    query(
      'oa_plan_2021_v',
      ['employee_name', 'Contains', '吴', 'varchar'],
      ['plan_period_id', '=', period_id, 'int'],
      own,
    ),
  )
  expect(user.screenText()).toMatch(/吴俊杰.*无效/)
  expect(user.visibleElements('article')).toHaveLength(1)
})

test("today's order counts as reported, and a tap opens an order", async () => {
  const it = await phone()
  it.open('views/qelreport/zdgjjzpmx')
  await expect.poll(user.screenText).toMatch(/百姓缘.*已上报 康寿堂.*未上报/)
  hasSent(it, query('oa_xs_clientpurchase', ['employee_stationid', '=', post, 'integer']))
  // The second card is matched with the second row of the server's table, so the page has to keep
  // the server's order.
  user.visibleElements('article')[1]!.click()
  const pkid = it.backend.tables.rows('oa_xs_clientpurchase')[1]!.oa_xs_clientpurchase_id
  expect(stack.at(-1)).toMatchObject({ path: 'views/qelzdjgzpmx/view', extras: { pkid } })
})

// The default status has a numeric id, whereas a picked one has its id as text; the comparison
// tells the two apart.
test.each([
  [{}, { status_id: 9, status_name: '拟稿' }],
  [{ status_name: '结束' }, { status_id: '-1', status_name: '结束' }],
])('the criteria of requests return their status: %j', async (values, status) => {
  const it = await phone()
  const opener = it.open('views/report/mysq')
  const answers: unknown[] = []
  // Registered before the criteria page opens, under the name it answers to. Collecting into an
  // array also proves that exactly one answer came.
  opener.answers.statuscallback = (text) => answers.push(JSON.parse(text))
  opener.open('../qelselect/tobereadSearch', { selectnum: 'x' })
  await user.fill(values)
  await user.press('done')
  // The value passed in on opening comes back unchanged beside the status, and both days default
  // to today.
  expect(answers).toEqual([{ selectnum: 'x', ...status, in_day1: today, in_day2: today }])
})
