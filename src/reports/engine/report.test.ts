import { expect, test } from 'vitest'
import * as user from '../../../tests/forms'
import { quiet } from '../../../tests/forms'
import { phone, type Treatment } from '../../../tests/harness'
import { formatDate, today } from '../../core/dates'

const monthAgo = formatDate(Date.now() - 30 * 86_400_000, 'yyyy-MM-dd')
const rows = (executedModel: unknown[]) => () => Response.json({ isSucceed: true, executedModel })

async function search(values: user.Values = {}) {
  await user.press('search')
  await user.fill(values)
  await user.press('done')
}

test.each([
  ['views', 'integer'],
  ['views_wf2', 'int'],
])('in %s criteria become one request, and the photos of all rows another', async (set, integer) => {
  const it = await phone()
  const punch = it.backend.tables.rows('oa_work_inout').at(-1)!
  const owner = { form_id: String(punch.oa_work_inout_id), form_type: '下班签退', file_clienttype: 2 }
  const { file_id } = it.backend.files.keep(new Blob(['x']), 'out.jpg', owner)
  it.open(`${set}/qelreport/depkq`)
  await search({ in_employee_name: '陈', in_day1: monthAgo })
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
  expect(it.bodies('record/list').at(-1)).toEqual({
    TableName: 'file_info',
    SQLQueryFields: [
      { FieldName: 'form_id', OP: 'in', Value: expect.stringMatching(/^\d+(,\d+)+$/), FieldType: 'int' },
      { FieldName: 'form_type', OP: 'in', Value: '上班签到,下班签退', FieldType: 'text' },
    ],
  })
  expect(user.screenText()).toContain(`浙江省区 · 陈 · ${monthAgo} · ${today()}`)
  await user.press('下载')
  expect(it.bodies('file/download')).toMatchObject([{ file_id: String(file_id) }])
})

test('the first generation asks its controller, for the user whom its own server names', async () => {
  const it = await phone()
  it.open('views/report/mykqrecord')
  await search({ starttime: '' })
  await user.reply('请选择开始日期！')
  await user.fill({ starttime: monthAgo })
  await user.press('done')
  expect(it.bodies('WebAPI/api/mybf/GetOAMyKQInfo')).toEqual([
    { in_employee_no: it.backend.people[0]!.employee_id, in_day1: monthAgo, in_day2: today() },
  ])
  expect(user.screenText()).toContain('江南大道')
})

test.each<[Treatment, string]>([
  [rows([]), '没有符合条件的记录'],
  ['refuse', '服务器拒绝'],
  ['lose', '报表没有加载成功'],
  ['nonsense', '报表没有加载成功'],
])(
  'no rows, a refusal and a lost answer read differently, and never leave the former rows: %#',
  async (treatment, words) => {
    const it = await phone()
    it.open('views/qelreport/mykqrecord')
    await search({ starttime: monthAgo })
    it.treat('function/list2', treatment)
    await search()
    expect(user.screenText()).toContain(words)
    expect(user.screenText()).not.toContain('江南大道')
  },
)

test('a refresh that fails leaves the rows, and says so', async () => {
  const it = await phone()
  it.open('views/qelreport/mysalary')
  await expect.poll(user.screenText).toContain('实发工资')
  it.treat('function/list2', 'lose')
  await user.press('search')
  expect(user.screenText()).toMatch(/刷新没有成功.*实发工资/)
  it.treat('function/list2', rows([]))
  await user.press('刷新没有成功，重试')
  expect(user.screenText()).toContain('还没有工资记录')
})

test('rows whose photos did not come say so, until they have', async () => {
  const it = await phone()
  it.treat('record/list', 'refuse')
  it.open('views/qelreport/depxf')
  await search({ in_day1: monthAgo })
  expect(user.screenText()).toMatch(/照片没有加载成功.*王建国/)
  it.treat('record/list', 'answer')
  await user.press('照片没有加载成功，重试')
  expect(user.screenText()).not.toContain('照片没有加载成功')
  expect(user.seen('.downloadimg')).not.toEqual([])
})

test('a late answer to former criteria is dropped', async () => {
  const it = await phone()
  const late = Promise.withResolvers<Response>()
  it.open('views/qelreport/depkq')
  it.treat('function/list2', () => late.promise)
  await search()
  it.treat('function/list2', rows([{ employee_name: '新的' }]))
  await search()
  late.resolve(rows([{ employee_name: '旧的' }])())
  await quiet()
  expect(user.screenText()).toMatch(/共 1 条 新的$/)
})

test('columns that nobody expected are shown all the same, but for keys and empty ones', async () => {
  const it = await phone()
  it.treat(
    'function/list2',
    rows([{ employee_name: '陈晓雯', dep_id: 7, 迟到次数: 2, 备注: { UnityType: 2 } }]),
  )
  it.open('views/qelreport/depkq')
  await search()
  expect(user.screenText()).toMatch(/陈晓雯 迟到次数 2$/)
})

test('of 5,000 rows only those near the screen are drawn', async () => {
  const it = await phone()
  it.treat(
    'function/list2',
    rows(Array.from({ length: 5000 }, (_, at) => ({ employee_name: `第${at + 1}人`, in_flag: '正常' }))),
  )
  it.open('views/qelreport/depkq')
  await search()
  const [list] = user.seen('main')
  await expect.poll(() => (list?.scrollTo(0, list.scrollHeight), user.screenText())).toContain('第5000人')
  await expect.poll(() => document.querySelectorAll('article').length).toBeLessThan(100)
})

test('an edited row keeps what was typed after a refusal or a refresh, and is changed in its place', async () => {
  const it = await phone()
  it.open('views/qelreport/lxcjreport')
  await user.press('编辑')
  await user.fill({ beizhu: '下周补传', is_complete: '结束' })
  await user.press('search')
  await user.reply('还有内容没有保存', '继续填写')
  it.treat('function/procedure', 'refuse')
  await user.submitRow()
  await user.reply('服务器拒绝')
  it.treat('function/procedure', 'answer')
  await user.submitRow()
  expect(it.backend.tables.rows('trade_cj').at(-1)).toMatchObject({ beizhu: '下周补传', is_complete: '1' })
  expect(user.screenText()).toMatch(/仁泽堂.*状态 结束 备注 下周补传/)
  expect(it.bodies('function/list2')).toHaveLength(1)
})
