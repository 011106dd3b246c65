/*
 * Drives the reports on a test phone against a sample backend, and checks both what is sent and
 * what is shown. The helper open starts a page and waits for it to settle, search submits its
 * criteria, and calls turns the recorded requests into one-line strings to compare. Tests replace
 * server responses through setResponse, and expected periods come from the backend's own
 * periods(), so they stay in step with its data.
 */
import { describe, expect, onTestFinished, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import * as user from '../../../tests/forms'
import { phone, type Phone, type ResponseMode } from '../../../tests/harness'
import { periods } from '../../../backend/subjects/rankings/figures'
import { today } from '../../core/utils/dates'

type Body = { FuncName: string; FucParms: { FieldName: string; DBType: string; FieldValue?: unknown }[] }

/** The calls of an endpoint, each as one line; a parameter without a value has no "=". */
const calls = (it: Phone, service = 'function/list2') =>
  (it.bodies(service) as Body[]).map(({ FuncName, FucParms }) => {
    // The test is for the key, not the value: an empty string still gives in_cp_name:text= while a
    // missing key gives in_cp_name:text.
    const parameters = FucParms.map(
      (given) =>
        `${given.FieldName}:${given.DBType}${'FieldValue' in given ? `=${String(given.FieldValue)}` : ''}`,
    )
    return `${FuncName}(${parameters.join(', ')})`
  })

/**
 * Gives a function rather than a Response, so that each request gets a new one: a response body
 * can be read just once.
 */
const rows = (executedModel: unknown[]) => () => Response.json({ isSucceed: true, executedModel })
/**
 * Position decides here: the backend must keep its months at indexes 0 and 1 and its quarters at 3
 * and 4; index 2 is skipped.
 */
const [month, lastMonth, , quarter, lastQuarter] = periods().map(({ period_id: id, period_name: name }) => ({
  id,
  name,
}))

/**
 * Covers the cards of lists and chart details as well as table rows, leaving out the table header.
 */
const listed = () => user.visibleElements('article, [role=row]:not(.head)')

async function open(path: string, reportid = 1, account?: string) {
  const it = await phone({ account })
  it.open(path, { reportid })
  await user.settled()
  return it
}

/**
 * The panel must be open before its fields can be filled. With no values the criteria go out just
 * as the panel offers them.
 */
async function search(values: user.Values = {}) {
  await user.press('search')
  await user.fill(values)
  await user.press('done')
}

// The same pages run in both sets; the declared types differ, but in_lx and in_fl stay varchar in
// both.
describe.each([
  ['views', 'integer', 'text'],
  ['views_wf2', 'int', 'varchar'],
])('in %s', (set, int, text) => {
  // The @ is replaced by a period id once the test knows whether a month or a quarter is due.
  const level = `in_period_id:${int}=@, in_lx:varchar=otc分销, in_fl:varchar=代表`
  const around = `${level}, in_object_id:${int}=3001`
  // Each string extends the one before: paged(5) in views is level, the object id, then
  // in_pagesize:integer=5, in_pageindex:integer=0.
  const paged = (size: number) => `${around}, in_pagesize:${int}=${size}, in_pageindex:${int}=0`
  // The period is varchar in both sets here, unlike in the rankings above.
  const assessed = `in_dep_id:${int}=1001, in_period_id:varchar=@, in_lx:varchar=otc分销, in_fl:varchar=代表`
  const terminals = `in_period_id:${int}=@, in_dep_station_id:${int}=3001, in_unit_name:${text}, in_cp_name:${text}`

  // The flag is the end of the expected period request: '=月度' is a value sent, '=' an empty
  // string, and '' a parameter without any value.
  test.each([
    ['myxsje', 3, '销售额排名', '', `getoaxsjeorderbypage2(${paged(10)})`],
    ['myxsjdmonth', 1, '销售额进度排名', '=月度', `getoaxsprogressmmorderbypage(${paged(10)})`],
    ['myxsjdseason', 2, '季销售进度排名', '=季度', `getoaxsprogressjdorderbypage(${paged(10)})`],
    ['myxsjdtbzz', 4, '同比净增长排名', '=季度', `getoaxstqdborderbypage(${paged(5)})`],
    ['myxsjegrid', 7, '销售额排名', '', `GetOAXSJEOrder (${level})`],
    ['myxsjdmonthgrid', 5, '销售额进度排名', '=月度', `GetOAXSProgressMMOrder (${around})`],
    ['myxsjdseasongrid', 6, '季销售额进度排名', '=季度', `getoaxsprogressjdorder (${around})`],
    ['myxsjdtbzzgrid', 8, '同比净增长排名', '=季度', `getoaxstqdborder(${around})`],
    ['myxsmbkhjdgrid', 9, '绩效进度', '=', `getoaxsmbkhjdmmorder (${assessed}, in_object_id:${int}=3001)`],
    ['myxspk', 10, '销售PK', '=月度', `getoaxspkmminfobyperiod(in_period_id:${int}=@)`],
    ['myzdlygrid', 11, '终端履约报表', '=季度年度', `getoaxsunitperfrominfo(${terminals})`],
  ])(
    '%s opens with the user defaults and offers its period type',
    async (page, id, title, flag, expectedCall) => {
      const it = await open(`${set}/qelreport/${page}`, id)
      // 季度年度 contains 季度 too, so that report is expected to start with a quarter; the others
      // without 季度 start with the month.
      const period = flag.includes('季度') ? quarter! : month!
      expect(user.valueShown('title')).toBe(period.name + title)
      // Charts show a canvas, lists show articles and tables show cells; one of them must be
      // there.
      expect(user.visibleElements('canvas, article, [role=cell]')).not.toEqual([])
      await user.press('search')
      // The order counts as well: defaults, ranking, then the periods for the search panel. The
      // space before the first = belongs to the type, which is sent with a trailing space.
      expect(calls(it)).toEqual([
        `getoachartreprotdefaultinfo(in_oa_report_set_id:${int} =${id}, in_dep_id:${int}=1001, in_dep_station_id:varchar=3001, in_employee_id:varchar=2001)`,
        expectedCall.replace('@', String(period.id)),
        `getcurmbperiodinfo1(in_flag:${text}${flag})`,
      ])
    },
  )

  test('the names of terminal and product filter their report, and are sent as strings once criteria were chosen', async () => {
    const it = await open(`${set}/qelreport/myzdlygrid`, 11)
    await search({ zqpicker: lastQuarter!.name, unit_name: '仁和' })
    // The product was left blank, and now ends in "=": an empty string, where the first request
    // sent no value.
    expect(calls(it).at(-1)).toBe(
      `getoaxsunitperfrominfo(in_period_id:${int}=${lastQuarter!.id}, in_dep_station_id:${int}=3001, in_unit_name:${text}=仁和, in_cp_name:${text}=)`,
    )
    expect(listed()).toHaveLength(3)
  })

  test('a row of the assessment opens its details for the same period, which then follow the chosen one', async () => {
    const it = await open(`${set}/qelreport/myxsmbkhjdgrid`, 9)
    await search({ zqpicker: lastMonth!.name })
    user
      .visibleElements('[role=row]')
      .find((row) => row.textContent.includes('吴俊杰'))!
      .click()
    // The plain click does not wait for the next page, so the screen is polled until both the
    // title and the name appear.
    await expect.poll(user.screenText).toMatch(/绩效明细.*吴俊杰/)
    // 3004 is the post of the clicked row; the user's own is 3001.
    const details = (period: number) =>
      `getoaxsmbkhjdmmbydepstationid(in_dep_station_id:${int}=3004, in_period_id:${int}=${period})`
    // The details page first asks for the defaults of its own set, 12, yet the period handed over
    // by the row wins over them.
    expect(calls(it).slice(-2)).toEqual([
      expect.stringContaining(`set_id:${int} =12,`),
      details(lastMonth!.id),
    ])
    expect(user.valueShown('title')).toBe(`${lastMonth!.name}绩效明细`)
    await search({ zqpicker: quarter!.name })
    expect(calls(it).at(-1)).toBe(details(quarter!.id))
  })
})

test('details without a post are those of the user in the default period', async () => {
  const it = await phone()
  it.open('views/qelreport/myxsmbkhjdlist', { stationid: '', period_id: lastMonth!.id })
  await user.settled()
  // The empty stationid is falsy, so the || in the page's query takes the user's 3001. The last
  // month given in the link is not used either.
  expect(calls(it).at(-1)).toContain(`=3001, in_period_id:integer=${month!.id})`)
})

test.each([
  ['A001', 'myxsjdmonthgrid', ['otc分销'], 3001],
  ['A003', 'myxsjdmonthgrid', ['otc分销', 'KA', '处方药'], 1001],
  ['A003', 'myxsmbkhjdgrid', ['otc分销', '处方药'], 1001],
])(
  '%s is offered their sales lines in %s at each search, and keeps their object id at another level',
  async (account, page, lines, object) => {
    const it = await open(`views/qelreport/${page}`, 5, account)
    // This first round submits the panel untouched, so the lines checked below are those of a
    // second opening.
    await search()
    await user.press('search')
    await user.press('lxpicker')
    expect(user.screenText().match(/otc分销|KA|处方药/g)).toEqual(lines)
    await user.press('otc分销')
    await user.fill({ flpicker: '片区' })
    await user.press('done')
    // The period is empty because none was picked in the panel, while the object id stays although
    // the level is now 片区.
    expect(calls(it).at(-1)).toMatch(
      new RegExp(
        `in_period_id:\\w+=, in_lx:varchar=otc分销, in_fl:varchar=片区, in_object_id:integer=${object}\\)`,
      ),
    )
  },
)

// Untouched, the panel sends department 1 and not the 1001 of the opening request. Cleared, it
// sends an empty string, which must not fall back to 1001.
test.each<[user.Values, string]>([
  [{}, '1'],
  [{ clear: user.press }, ''],
  [{ seldep: '江苏省区' }, '1003'],
])('the assessment is requested for the department of its criteria: %#', async (values, department) => {
  const it = await open('views_wf2/qelreport/myxsmbkhjdgrid', 9)
  await search(values)
  expect(calls(it).at(-1)).toContain(`(in_dep_id:int=${department},`)
  // No period was picked, so nothing stands before the title.
  expect(user.valueShown('title')).toBe('绩效进度')
  expect(user.screenText()).not.toContain('全部')
})

test.each<[ResponseMode, string]>([
  ['refuse', '服务器拒绝'],
  [rows([]), '选择查询条件后显示结果'],
])('without defaults no ranking is requested until criteria are chosen: %#', async (treatment, words) => {
  const it = await phone()
  it.setResponse('function/list2', treatment)
  it.open('views/qelreport/myxsjdmonthgrid', { reportid: 99 })
  await expect.poll(user.screenText).toContain(words)
  // That one call is the request for the defaults.
  expect(calls(it)).toHaveLength(1)
  it.setResponse('function/list2', 'answer')
  await search({ flpicker: '省区' })
  // Without defaults there is no object id to keep, so it goes out empty, and the ranking is still
  // shown.
  expect(calls(it).at(-1)).toContain('in_fl:varchar=省区, in_object_id:integer=)')
  expect(listed()).toHaveLength(5)
})

test('a search with empty criteria counts as a search, with or without results', async () => {
  const it = await open('views/qelreport/myxsje', 3)
  // The empty result comes second, so that the last check finds the message of an empty page.
  for (const found of [[{ order_no: 1, object_name: '甲', je: 5 }], []]) {
    it.setResponse('function/list2', rows(found))
    await search()
    expect(user.screenText()).toContain('未指定条件 重新查询')
    expect(user.screenText()).not.toContain('选择查询条件')
  }
  expect(user.screenText()).toContain('这一页没有排名')
})

test('a ranking of ten columns starts without its departments, and keeps the choice of columns', async () => {
  const it = await open('views/qelreport/myxsjdseasongrid', 6)
  // Both departments are in the row but start hidden, and jd has no column in this table, so 0.5
  // must not appear. The tags in the name must show as text instead of becoming markup.
  const row = { order_no: 1, object_name: '<b>甲</b>', dep_name: '杭州', up_dep: '浙江', je: 3000, jd: 0.5 }
  it.setResponse('function/list2', rows([row]))
  await search()
  expect(listed().map(({ textContent }) => textContent)).toEqual(['1<b>甲</b>3,000.00'])
  await user.press('上级部门')
  await search()
  expect(listed().map(({ textContent }) => textContent)).toEqual(['1<b>甲</b>浙江3,000.00'])
})

test('a column that is switched on comes into view', async () => {
  await open('views_wf2/qelreport/myxsjdseasongrid', 6)
  await user.press('上级部门')
  const header = user.visibleElements('[role=columnheader]').find((one) => one.innerText === '上级部门')!
  const { left, top } = header.getBoundingClientRect()
  // elementFromPoint gives the topmost element, so a header that is scrolled away or covered at
  // this point fails.
  expect(document.elementFromPoint(left + 5, top + 5)).toBe(header)
})

/** What a reader sees of each figure of a table: all of it, none, or a part. */
function visibleFigures() {
  return user.visibleElements('[role=cell] span.number').map((figure) => {
    const { left, right, top, height } = figure.getBoundingClientRect()
    // Probes one pixel inside each end of the figure, at half its height.
    const ends = [left + 1, right - 1].filter(
      (x) => document.elementFromPoint(x, top + height / 2) === figure,
    )
    // The number of visible ends picks the word: 0 is none, 1 is part, 2 is all. A figure with
    // just its middle showing would count as none.
    return { text: figure.textContent, seen: ['none', 'part', 'all'][ends.length] }
  })
}

test.each([123_456.5, 1_234_567_890.12])('a table snaps so that no amount is cut off: %d', async (mb) => {
  const it = await open('views/qelreport/myxsjdtbzzgrid', 8)
  // The six sums are all different, so the set of texts read can tell them apart.
  const sums = { mb, m1: 1, m2: mb + 1, m3: 33_333.33, je: mb + 2, add_je: -mb }
  it.setResponse('function/list2', rows([{ order_no: 7, object_name: '浙江省区', ...sums }]))
  await search()
  const table = user.visibleElements('[role=table]')[0]!
  const read = new Set<string>()
  // Steps of 37 pixels ask for positions that need not match a column edge; what is checked is
  // where the table comes to rest.
  for (let left = 0; left < table.scrollWidth; left += 37) {
    table.scrollTo({ left })
    const figures = visibleFigures()
    expect(figures.filter(({ seen }) => seen === 'part')).toEqual([])
    for (const { text, seen } of figures) if (seen === 'all') read.add(text)
  }
  // Seven different texts must each have been fully visible at some scroll position.
  expect(read.size).toBe(7)
})

test('every figure of a chart is drawn in full and within its edges', async () => {
  const it = await open('views/qelreport/myxsjdtbzz', 4)
  const first = {
    order_no: 1,
    object_name: '浙江省区杭州片区',
    mb: 779_990.25,
    je: 799_999.75,
    add_je: 20_009.125,
  }
  it.setResponse('function/list2', rows([first]))
  // Text on a canvas has no elements to query, so the calls that draw it are recorded. The spy
  // sits on the prototype and would reach later tests if it were not restored.
  const written = vi.spyOn(CanvasRenderingContext2D.prototype, 'fillText')
  onTestFinished(() => written.mockRestore())
  await search()
  const canvas = user.visibleElements('canvas')[0] as HTMLCanvasElement
  const context = canvas.getContext('2d')!
  // Widths depend on the font of the context, which is the one the chart draws with, so it is set
  // before measuring.
  context.font = '12px sans-serif'
  // Takes left as the start of a text, and keeps the texts that begin at 0 or later and end within
  // the canvas.
  const inside = written.mock.calls.filter(
    ([text, left]) => left >= 0 && left + context.measureText(text).width <= canvas.clientWidth,
  )
  expect(inside.map(([text]) => text)).toEqual(
    expect.arrayContaining(['779,990.25', '799,999.75', '20,009.125']),
  )
})

test('sales criteria are submitted while the user is still loading', async () => {
  const it = await open('views/qelreport/myxspk', 10)
  // This promise never settles, so a search that waited for the user would never be submitted.
  it.setResponse('user/info', () => new Promise(() => {}))
  await search({ zqpicker: lastMonth!.name })
  expect(it.bodies('user/info')).toHaveLength(2)
  expect(user.valueShown('title')).toBe(`${lastMonth!.name}销售PK`)
})

test('a chart pages without bounds, also from an empty page, and keeps its page for new criteria', async () => {
  const it = await open('views/qelreport/myxsjdmonth')
  await user.press('prebtn')
  expect(user.screenText()).toContain('这一页没有排名')
  await user.press('nextbtn')
  await user.press('nextbtn')
  await search()
  const indexes = calls(it).flatMap((call) => /in_pageindex:integer=(.+)\)/.exec(call)?.[1] ?? [])
  // Opening asks for 0, the back button for -1, the two next buttons for 0 and 1, and the new
  // search for 1 again instead of returning to 0.
  expect(indexes).toEqual(['0', '-1', '0', '1', '1'])
  // Index 1 is shown as page 2, and with ten entries to a page its first rank is 11.
  expect(user.screenText()).toMatch(/ 11\..* 第 2 页/)

  it.setResponse('function/list2', 'lose')
  await user.press('nextbtn')
  expect(user.screenText()).toMatch(/以下是上次的结果 11\..* 第 2 页/)
  await search({ flpicker: '省区' })
  expect(user.screenText()).toContain('以下是上次的结果：未指定条件')

  it.setResponse('function/list2', 'answer')
  await search()
  // Still 1: the next button whose request was lost did not move the page on.
  expect(calls(it).at(-1)).toContain('in_pageindex:integer=1)')
})

// Both progress charts get the same jd of 0.856; the format of each column makes it 85.6% or
// 0.856%. The flag is false for myxsje, which defines no details.
test.each([
  ['myxsjdmonth', '月进度(百分比) 85.6%', true],
  ['myxsjdseason', '季进度(百分比) 0.856%', true],
  ['myxsjdtbzz', '上年同期 5,000，本季累计 4,280，净增长 -720', true],
  ['myxsje', '数量(元) 4,280', false],
])('%s reads %s; a tapped bar has details until a new search: %s', async (page, figures, hasDetails) => {
  const it = await open(`views/qelreport/${page}`)
  const sales = { jd: 0.856, mb: 5000, je: 4280, add_je: -720 }
  const ranking = ['甲', '乙', '丙'].map((object_name, at) =>
    Object.assign({ order_no: at + 1, object_name }, sales),
  )
  it.setResponse('function/list2', rows(ranking))
  await search()
  expect(user.screenText()).toContain(`1.甲，${figures}`)
  const [canvas] = user.visibleElements('canvas')
  // The click lands on the third entry, as the heading 3.丙 below confirms.
  await userEvent.click(canvas!, { position: { x: 200, y: canvas!.clientHeight - 50 } })
  await expect.poll(listed).toHaveLength(hasDetails ? 1 : 0)
  it.setResponse('function/list2', rows([]))
  await user.press('nextbtn')
  // The next page is empty, yet the details of the tapped bar stay until the search below.
  expect(user.visibleElements('article h3').map(({ innerText }) => innerText.trim())).toEqual(
    hasDetails ? ['3.丙'] : [],
  )
  await search({ flpicker: '省区' })
  expect(listed()).toEqual([])
})

test('only a win gets a star, whichever column holds it', async () => {
  const it = await open('views_wf2/qelreport/myxspk', 10)
  // jg is no column of the report and appears under its own name. 未胜利 contains 胜利, so looking for
  // the word inside the value would mark a loss too.
  it.setResponse('function/list2', rows([{ jg: '胜利' }, { jg: '未胜利' }]))
  await search()
  expect(user.screenText()).toMatch(/jg 胜利★ jg 未胜利$/)
})

test("a contestant's missing figures leave the other's where they belong", async () => {
  const it = await open('views_wf2/qelreport/myxspk', 10)
  const contest = { employee_name: '王芳', pk_employee_name: '赵强', je: { UnityType: 2 }, pk_je: 5000 }
  // The object in je and the empty result both count as missing, so just the name remains for the
  // first contestant.
  it.setResponse('function/list2', rows([{ ...contest, result: '', pk_result: '胜利' }]))
  await search()
  expect(user.visibleElements('article dd').map(({ innerText }) => innerText)).toEqual([
    '王芳',
    '赵强\n销售额 5,000.00\n胜利★',
  ])
})

test('a malformed response is not mistaken for a month without contests', async () => {
  const it = await open('views/qelreport/myxspk', 10)
  it.setResponse('function/list2', 'nonsense')
  await search()
  expect(user.screenText()).toContain('报表没有加载成功')
})

test.each([
  ['zxseDb', 'in_dep_station_id:int=3001', 1],
  ['zxseZg', 'in_dep_id:int=1001', 3],
])('%s waits for a day and a product group', async (page, whose, count) => {
  const it = await open(`views/qelreport/${page}`)
  expect(it.sent).toEqual([])
  await search({ pfrqpicker: '' })
  // The panel stays open after this message, so the fields are filled without pressing search
  // again.
  await user.reply('请选择拜访日期！')
  await user.fill({ pfrqpicker: today(), cpzpicker: '新品' })
  await user.press('done')
  // The group is picked by name but sent by its query_id.
  const group = it.backend.tables.find('pub_query', 'query_name', '新品')!.query_id
  expect(calls(it, 'function/list').at(-1)).toBe(
    `getmonthxsjdbymancpz(in_month:varchar=${today()}, ${whose}, in_cp_group_id:int=${group})`,
  )
  expect(listed()).toHaveLength(count)
})

test.each([
  ['views', '图表报表'],
  ['views_wf2', '反馈系统'],
])('the home page of %s leads to a report with its set', async (set, tab) => {
  const it = await phone()
  it.open(`${set}/qelmainsubpage`)
  await user.openTab(tab)
  await user.press('终端履约报表')
  expect(user.valueShown('title')).toBe(`${quarter!.name}终端履约报表`)
})
