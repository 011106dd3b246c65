/*
 * Drives the position forms through the test phone, as applicant and as approver, and checks the
 * rules that go beyond a plain save: required fields, join date and probation, edits by somebody
 * else, the exit interview, the work history and the transfer announcement. `opened` starts a new
 * request, and `openAsHandler` reopens it for its next step, so the order of saving, sending on
 * and reopening matters. Results are read from the screen, from the requests sent or from the
 * backend's tables.
 */
import { expect, test } from 'vitest'
import { todoRow } from '../../../backend/server/workflow/views'
import {
  called,
  expectWrites,
  fill,
  inReach,
  mine,
  newest,
  openAsHandler,
  openNew,
  openTab,
  picked,
  press,
  reply,
  rowWith,
  save,
  saveNew,
  sendOn,
  takeStep,
  tickable,
  valueShown,
  type Values,
} from '../../../tests/forms'
import { phone, type Phone } from '../../../tests/harness'
import { today } from '../../core/utils/dates'
import { stack } from '../../pages/pages'

const filing = { dnpicker: '人事档案室' }
/**
 * Searches the picker by name and takes the row with the same text. Where a name is not unique,
 * `picked` needs something else to tell the rows apart, as in the work history test.
 */
const named = (name: string) => picked(name, { in_employee_name: name })
const resignation = {
  ...filing,
  lz_employee_name: named('吴俊杰'),
  leave_reason: '回家乡发展',
  apply_date: '2027-01-31',
}

async function opened(page: string) {
  const it = await phone()
  await openNew(it, `views/${page}`)
  return it
}

/**
 * The last row is the request under test only as long as nothing has been added to the table after
 * it.
 */
const newestRow = ({ backend }: Phone, table: string) => backend.tables.rows(table).at(-1)

// Each step holds the message expected while something is missing, then the values that satisfy
// that check. In `qelzgrm` the post is supplied through `holder`, which shows that this route
// passes the post check as well.
test.each<[string, [message: string, then: Values][]]>([
  [
    'qelhrctsq/Apply',
    [
      ['请选择档案室!', filing],
      ['请选择人员姓名!', { lz_employee_name: named('吴俊杰') }],
      ['请填写辞退原因!', { leave_reason: '旷工' }],
      ['请选择辞退申请日期!', { apply_date: '2027-01-31' }],
    ],
  ],
  [
    'qelhrqxhost/Apply',
    [
      ['请选择档案室!', filing],
      ['请选择托管人员姓名!', { tgy_employee_name: named('吴俊杰') }],
      ['请选择接管人员姓名!', { tg_employee_name: named('吴俊杰') }],
      ['请填写托管原因!', { tg_memo: '已返岗' }],
      ['请选择托管周期!', { tg_date: '三个月' }],
    ],
  ],
  [
    'qelzgrm/Apply',
    [
      ['请选择档案室!', filing],
      ['请选择转入岗位!', { holder: named('钱伟') }],
    ],
  ],
  [
    'qeltransstation/Apply',
    [
      ['请选择档案室!', filing],
      ['请选择转入岗位!', { station_name: '南京销售代表' }],
    ],
  ],
  [
    'qelhrzz/Examine',
    [
      ['请选择档案室!', filing],
      ['请选择人员姓名!', { zz_employee_name: named('吴俊杰') }],
      ['请填写实战成果!', { fact_jg: '达标' }],
      ['请选择转正申请日期!', { apply_zz_date: '2027-01-01' }],
    ],
  ],
])('%s reports exactly its required fields, in order', async (page, steps) => {
  await opened(page)
  for (const [message, values] of steps) {
    await press('saveinfobtn')
    await reply(message)
    await fill(values)
  }
  // Nothing more may be asked for now; a required field that the steps do not list would stop this
  // save.
  await save()
})

test.each([
  ['qelhrleave', '陈晓雯离职申请(2020-03-02)'],
  ['qelhrzz', '陈晓雯的转正申请(2020-03-02)'],
])(
  '%s unlocks the join date after a pick, and only a date entered by hand sets the title',
  async (folder, title) => {
    await opened(`${folder}/Apply`)
    // The date is read-only until somebody is picked, so there is no input to find yet.
    expect(document.querySelector('input#rssjpicker')).toBeNull()
    await fill({ flow_title: '自拟标题', ryxm: named('吴俊杰') })
    // The pick counts as a change of the name, not of `join_date`, so the title typed by hand
    // survives although the join date was filled.
    expect(valueShown('flow_title')).toBe('自拟标题')
    expect(valueShown('join_date')).toMatch(/^\d{4}-\d\d-01$/)
    await fill({ join_date: '2020-03-02' })
    expect(valueShown('flow_title')).toBe(title)
  },
)

test('the probation runs from the join date of the picked employee, if it is known', async () => {
  const it = await opened('qelhrzz/Apply')
  await fill({ ryxm: named('吴俊杰') })
  expect(valueShown('test_date')).toBe(`由${valueShown('join_date')}至${today()}`)
  const place = { dep_id: 4, dep_name: '江苏省区', dep_station_id: 13, dep_station_name: '销售代表' }
  const executedModel = [
    { employee_id: 9, employee_no: 'A013', employee_name: '冯雪梅', ...place, join_date: null },
  ]
  // The picker gets its rows from `function/list`, so this puts an employee without a join date
  // into the next search.
  it.setResponse('function/list', () => Response.json({ isSucceed: true, executedModel }))
  await fill({ ryxm: named('冯雪梅') })
  // The first employee's period has to disappear; left in place, it would seem to belong to the
  // second one.
  expect([valueShown('zz_employee_name'), valueShown('test_date')]).toEqual(['冯雪梅', undefined])
})

test('a probation that another editor has changed is taken over as stored, and shown without times', async () => {
  const it = await opened('qelhrzz/Apply')
  await saveNew({ ...filing, ryxm: named('吴俊杰'), fact_jg: '达标', apply_zz_date: '2027-01-01' })
  const theirs = { join_date: '2026-07-01T00:00:00', test_date: '由2026-07-01T00:00:00至2026-12-01' }
  // Changes the stored row in place, as another editor would between two saves of this phone.
  // `request` is that same row, so it also shows what the next save leaves behind.
  const request = Object.assign(newestRow(it, 'oa_hr_zz')!, theirs)
  await press('saveinfobtn')
  await reply('单据已被他人修改', '继续保存')
  expect(request).toMatchObject(theirs)
  // Only the display drops the time: the row checked above still holds
  // `由2026-07-01T00:00:00至2026-12-01`.
  expect(valueShown('test_date')).toBe('由2026-07-01至2026-12-01')
})

test('a picked employee keeps their own department when another editor has picked somebody else', async () => {
  const it = await opened('qelhrzz/Apply')
  await saveNew({ ...filing, ryxm: named('吴俊杰'), fact_jg: '达标', apply_zz_date: '2027-01-01' })
  const row = newestRow(it, 'oa_hr_zz')!
  const { dep_id, dep_name } = it.backend.tables.get('pub_employee', 'employee_name', '陈晓雯')
  // The first employee was in her department, so picking her changes only the person.
  expect(row.zz_dep_id).toBe(dep_id)
  await fill({ ryxm: named('陈晓雯') })
  // The department was not altered by the second pick, so a merge field by field would take over
  // 99 and store the picked person in a department that is not hers.
  Object.assign(row, { zz_employee_name: '李静', zz_dep_id: 99, zz_dep_name: '人事部' })
  await press('saveinfobtn')
  await reply('单据已被他人修改', '继续保存')
  await expect
    .poll(() => row)
    .toMatchObject({ zz_employee_name: '陈晓雯', zz_dep_id: dep_id, zz_dep_name: dep_name })
})

test('approvers record the exit interview, which is required only at its own step and hidden from the applicant', async () => {
  const path = 'views/qelhrleave/Apply'
  const it = await opened('qelhrleave/Apply')
  await saveNew(resignation)
  await sendOn()

  await openAsHandler(it, path)
  // The first approver saves without any interview text, and this must go through, as only
  // `ExamineZw` demands it.
  await saveNew({ jjzt: '1', place_man: '郑雅琴' })
  await openTab('附件')
  expect(inReach('imageuploader')).toBeUndefined()
  await sendOn('李静')

  const request = await openAsHandler(it, path, 'qelhrleave/ExamineZw')
  expect(todoRow(request, request.current.tasks[0]!).mobile_direct_view_name).toBe('qelhrleave/ExamineZw')
  // The handover box was ticked by the previous approver and comes back as 1; the other was never
  // touched and shows 0.
  expect([valueShown('jjzt'), valueShown('closeoa')]).toEqual(['1', '0'])
  await press('saveinfobtn')
  await reply('请填写访谈内容!')
  const interview = { talk_xs: '面谈', talk_date: '2027-01-05', talk_memo: '去意已决', sp_date: '2027-02-15' }
  // One box is unticked and the other ticked, so the applicant's later update has to repeat a 0 as
  // well as a 1.
  await saveNew({ ...interview, jjzt: '0', closeoa: '1' })

  await openAsHandler(it, path, 'qelhrleave/Apply')
  expect(valueShown('talk_memo')).toBeUndefined()
  await saveNew({ leave_reason: '继续深造' })
  expect(JSON.parse((it.bodies('record/update').at(-1) as { BuzJSON: string }).BuzJSON)).toMatchObject({
    ...interview,
    place_man: '郑雅琴',
    place_status: 0,
    oa_flag: 1,
    leave_reason: '继续深造',
  })

  // Even where the to-do list opens the interview, its applicant corrects a returned request without it.
  await takeStep('backbtn', { step: '申请人', person: '' })
  await openAsHandler(it, path, 'qelhrleave/ExamineZw')
  // The start page is the only one on the stack, so the interview page was replaced and not left
  // underneath.
  expect(stack.map((page) => page.path)).toEqual([path])
})

test('a supervisor’s post that is chosen by its holder brings its department along', async () => {
  const it = await opened('qelzgrm/Apply')
  // Two posts are chosen in turn, and the later one, through `holder`, must replace the first
  // together with its department.
  await saveNew({ ...filing, station_name: '南京销售代表', holder: named('孙立群') })
  const { station_id, dep_id, dep_name } = it.backend.people.find((one) => one.employee_name === '孙立群')!
  expect(newestRow(it, 'oa_hr_transsuper')).toMatchObject({
    station_name: '宁波大区经理',
    station_id,
    trans_dep_name: dep_name,
    trans_dep_id: dep_id,
  })
})

const history = () => document.querySelector('[data-field=rsjllist]')?.textContent

test("the work history is the nominee's own, never a namesake's or the previous nominee's", async () => {
  const it = await phone()
  // Creates a namesake, so that the search finds two people and only the number A004 singles out
  // the nominee.
  it.backend.people.find(({ employee_no }) => employee_no === 'A014')!.employee_name = '吴俊杰'
  await openNew(it, 'views/qelgbxb/Apply')
  await fill({ ryxm: picked('A004', { in_employee_name: '吴俊杰' }) })
  expect(it.bodies('function/list').at(-1)).toEqual({
    FuncName: 'getrygzjl',
    FucParms: [{ FieldName: 'in_zj', DBType: 'varchar', FieldValue: '吴俊杰' }],
  })
  expect(history()).toContain('宁波销售代表')
  // The request above carries only the name that both share, yet the namesake's post must not
  // appear.
  expect(history()).not.toContain('苏州销售代表')

  await press('ryxm')
  await fill({ in_employee_name: '郑雅琴' })
  await press('seach')
  // The picker's search uses `function/list` too, so the connection fails only once the rows are
  // on the screen.
  it.setResponse('function/list', 'lose')
  rowWith('郑雅琴', tickable)?.click()
  await press('done')
  await expect.poll(history).toContain('没有加载成功')
  // After a failed load the previous nominee's history must be gone, not stand under the new name.
  expect(history()).not.toContain('宁波销售代表')
  it.setResponse('function/list', 'answer')
  await press('重新加载')
  expect(history()).toContain('温州销售代表')
})

test('in the work history an empty cell keeps its place, as the cells have no labels', async () => {
  const it = await phone()
  const posts = [
    { begins: '2019-03-01', ends: '2021-02-28', station_name: '见习生', memo: null },
    { begins: null, ends: '2023-12-31', station_name: '代表', memo: null },
  ]
  await openNew(it, 'views/qelgbxb/Apply')
  await press('ryxm')
  await fill({ in_employee_name: '郑雅琴' })
  await press('seach')
  // Set after the search, which would otherwise receive these posts as its list of employees.
  it.setResponse('function/list', () => Response.json({ isSucceed: true, executedModel: posts }))
  rowWith('郑雅琴', tickable)?.click()
  await press('done')
  // `textContent` joins the cells without a gap. The second row has no begin, and without a dash
  // its end date 2023-12-31 would move into the first column and read as one.
  expect(history()).toContain('2019-03-012021-02-28见习生—2023-12-31代表')
})

/** Takes a transfer to the superior of the new post; no step before that announces it. */
async function atNewSuperior(set: string) {
  const it = await phone()
  const path = `${set}/qeltransstation/Apply`
  await openNew(it, path)
  await saveNew({ ...filing, flow_title: '调往南京', station_name: '南京销售代表' })
  await sendOn()
  await openAsHandler(it, path)
  await sendOn('钱伟')
  await openAsHandler(it, path)
  expect(it.bodies('function/procedure')).toEqual([])
  return it
}

test.each(['views', 'views_wf2'])(
  'a transfer is announced once its new superior’s step is accepted, in %s',
  async (set) => {
    const it = await atNewSuperior(set)
    it.setResponse('flow/process', 'refuse')
    // While the server refuses the step, nothing may be written, the announcement included, as the
    // transfer has not been accepted.
    await expectWrites(it, [], () => takeStep('nextbtn', { person: '李静', says: '服务器拒绝' }))
    it.setResponse('flow/process', 'answer')
    const announcement = called('pro_oa_hr_changestation_message_send', {
      in_dep_station_id: ['integer', mine('station_id', 'A013')],
      in_title: ['varchar', '调往南京'],
      in_zgsq_id: ['integer', newest('oa_hr_transstation')],
    })
    await expectWrites(it, announcement, () => sendOn('李静'))
    // Checks the effect as well as the call: the backend has stored a chat message that contains
    // the request's title.
    expect(newestRow(it, 'oa_chat_msg')?.content).toContain('调往南京')
  },
)

test('a transfer is announced once when only the response to its approval was lost', async () => {
  const it = await atNewSuperior('views')
  it.setResponse('flow/process', 'loseAnswer')
  await sendOn('李静')
  // Polled because `afterNext` does not wait for the announcement. No call would leave the
  // transfer unannounced, and two would announce it twice.
  await expect.poll(() => it.bodies('function/procedure')).toHaveLength(1)
})

test.each([
  ['refuse', '服务器拒绝'],
  ['lose', '转岗通知可能没有发出'],
] as const)('a failed announcement (%s) is reported, and the approval stands', async (mode, message) => {
  const it = await atNewSuperior('views')
  // `announce` treats the two modes apart: a refusal shows the server's own message, a lost call
  // the form's fixed warning.
  it.setResponse('function/procedure', mode)
  await sendOn('李静')
  await reply(message)
  // The flow has moved on to the next step, so the failure did not undo the approval.
  expect(it.backend.flows.views.instances.at(-1)?.current.step.actname).toBe('人事审批')
})
