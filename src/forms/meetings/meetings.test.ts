/*
 * Checks the meeting records from the first save to the end of the request. The table given to
 * testSaves covers what each kind writes; the tests after it follow single sessions through
 * absentees, dates around midnight, ending, reopening and deletion. Several of them change the
 * simulated server's rows, clock or answers directly, to create states that a user could not bring
 * about by typing.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import {
  fill,
  inReach,
  openNew,
  openTab,
  photo,
  picked,
  press,
  settled,
  reply,
  save,
  saveNew,
  screenText,
  started,
  stored,
  testSaves,
  updated,
  valueShown,
  type Entry,
} from '../../../tests/forms'
import { phone, type Phone } from '../../../tests/harness'
import { stack } from '../../pages/pages'

/**
 * Looks only at the views set, so a test that uses it must open its form there.
 */
const requestOf = (it: Phone) => it.backend.flows.views.instances.at(-1)!
const absent = (name: string) => picked(name, { in_employee_name: name })
const held = { meet_fs: '视频', meet_time: '08:30' }

/**
 * Only Date is faked, so timers and polling still run, and the faked time moves on with them. The
 * real clock comes back when the test finishes, also after a failure.
 */
function setClock(now: string) {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(now), shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
}

async function end() {
  await press('nextbtn')
  await reply('办理成功！')
}

/** A meeting has no approver: its organiser reopens it. */
const meeting = (input: Entry['input'], record: Record<string, unknown>): Entry => ({
  input,
  expected: started({ ...record, approvestatus: 0 }),
  secondSave: updated('oa_meet_record', record),
  submit: false,
})

const routine = { meet_period_id: 0, meet_period_name: '无', ...held, meet_status: 2 }
const nobody = { no_man: '无未请假人员', no_man_id: '0' }
const placed = { meet_address: '三楼会议室', meet_date: '2027-01-08' }
const month = (column: string) => stored('pub_period', column, { period_class: '月' })

// The morning meeting is saved with no place and no day typed, so it must send 无 and a full UTC
// time stamp; the others send the typed day as it stands.
testSaves({
  'qelchjl/Apply': meeting(held, {
    ...routine,
    ...nobody,
    meet_lx: '晨会',
    meet_address: '无',
    meet_date: expect.stringMatching(/^[\d-]{10}T[\d:]{8}\.\d{3}Z$/),
  }),
  'qelzhjl/Apply': meeting({ ...held, ...placed }, { ...routine, ...nobody, ...placed, meet_lx: '周会' }),
  'qelwhjl/Apply': meeting({ ...held, ...placed }, { ...routine, ...nobody, ...placed, meet_lx: '晚会' }),
  'qelhyjy/Apply': meeting(
    { meet_period_name: '月', ...placed },
    {
      meet_period_id: month('period_id'),
      meet_period_name: month('period_name'),
      meet_lx: '月会',
      meet_fs: '集中式面对面',
      meet_time: '0',
      meet_status: 1,
      ...placed,
      ...nobody,
    },
  ),
})

test('absentees add up in place of the placeholders, until they are cleared', async () => {
  const it = await phone()
  const record = () => it.backend.tables.rows('oa_meet_record').at(-1)
  await openNew(it, 'views/qelzhjl/Apply')
  await saveNew(held)
  // The first pick replaces the placeholder and the later ones are appended, without removing
  // repeats: 周敏 picked twice gives 2003 twice.
  for (const name of ['周敏', '李静', '周敏']) await fill({ no_man: absent(name) })
  await save()
  expect(record()).toMatchObject({ no_man: '周敏,李静,周敏,', no_man_id: '2003,2007,2003,' })
  // Clearing empties both fields, but only the name gets its placeholder back on saving, so the id
  // stays blank and does not return to 0.
  await press('clear')
  await save()
  expect(record()).toMatchObject({ no_man: '无未请假人员', no_man_id: '' })
})

test("an early meeting keeps today's date, in whatever form the server stores its time stamp", async () => {
  // In a time zone eight hours ahead of UTC this moment is 23:30 on 29 February in UTC, so the
  // date part of the stamp is the day before.
  setClock('2024-03-01T07:30')
  const it = await phone()
  const record = () => it.backend.tables.rows('oa_meet_record').at(-1)!
  await openNew(it, 'views/qelchjl/Apply')
  await saveNew(held)
  const stamp = record().meet_date
  // The same day as a UTC time without its Z, as a local time and with slashes. None may count as
  // a change by someone else, and each save must send the original stamp again.
  for (const reformatted of ['2024-02-29T23:30:01.123', '2024-03-01 07:30:01', '2024/3/1 0:00:00']) {
    record().meet_date = reformatted
    await save()
    expect([valueShown('meet_date'), record().meet_date]).toEqual(['2024-03-01', stamp])
  }
  // This day matches neither reading of the known stamp, so now the conflict must be reported, and
  // the server's day is shown after 先看看.
  record().meet_date = '2024-03-04T00:00:00'
  await press('saveinfobtn')
  await reply('单据已被他人修改', '先看看')
  expect(valueShown('meet_date')).toBe('2024-03-04')
})

test('a record that is begun before midnight and saved after it still gets its photo', async () => {
  setClock('2024-03-01T23:50')
  const it = await phone()
  await openNew(it, 'views/qelwhjl/Apply')
  await fill(held)
  vi.setSystemTime('2024-03-02T00:10')
  // A server may report 审批中 for a request that has only been started.
  const { fetch } = it.backend
  // The original fetch is taken out beforehand, since calling it through the backend here would
  // run this mock again.
  vi.spyOn(it.backend, 'fetch').mockImplementation(async (request) => {
    const response = await fetch(request)
    return new Response((await response.text()).replaceAll('拟稿', '审批中'), response)
  })
  // Status and date now both speak for a locked record; that this very page has saved it is what
  // keeps the photo and the ending possible.
  await save()
  expect(screenText()).toContain('审批中')
  await photo()
  await end()
})

test('the organiser ends a saved record that has a photo, and can correct it on that day only', async () => {
  const it = await phone()
  await openNew(it, 'views/qelchjl/Apply')
  await press('nextbtn')
  await reply('请保存后再结束！')
  await saveNew(held)
  await press('nextbtn')
  await reply('请上传照片！')
  await photo()
  await end()
  const request = requestOf(it)
  // Exactly one request was sent, so the two refused attempts reached no server. The next approver
  // is the organiser, as the record has no other.
  expect(it.bodies('flow/process')).toEqual([
    {
      CurrentToDoListID: '',
      instanceid: request.instanceid,
      bookmarkname: expect.stringMatching(/./),
      flow_commit: '',
      isagree: true,
      gonext: true,
      NextApprovers: [{ approver_employee_id: 2001, approver_employee_name: '陈晓雯' }],
    },
  ])

  // The second round backdates the same request, so only the day of filing differs between the two
  // results.
  for (const isSameDay of [true, false]) {
    if (!isSameDay) request.creationtime = '2024-03-01 08:00:00'
    // Empties the page stack, so that buttons of the earlier page cannot be found in place of the
    // reopened one's.
    stack.splice(0)
    it.open('views/qelchjl/Examine', { flow_instanceid: request.instanceid })
    await press('nextbtn')
    await reply('流程已经结束！')
    await openTab('附件')
    expect([!!inReach('saveinfobtn'), !!inReach('imageuploader')]).toEqual([isSameDay, isSameDay])
  }

  // Another user gets neither button, not even the one that explains why the record cannot be
  // ended.
  await it.signIn('A002')
  stack.splice(0)
  it.open('views/qelchjl/Examine', { flow_instanceid: request.instanceid })
  await settled()
  expect([inReach('saveinfobtn'), inReach('nextbtn')]).toEqual([undefined, undefined])
})

test('a weekly record can be deleted; a monthly one, which is named after its period, cannot', async () => {
  const it = await phone()
  await openNew(it, 'views/qelzhjl/Apply')
  await saveNew(held)
  await press('Delbtn')
  await reply('您确定删除吗?', '是')
  await reply('办理成功！')
  expect(it.backend.tables.rows('oa_meet_record')).toEqual([])

  await openNew(it, 'views/qelhyjy/Apply')
  await saveNew({ meet_period_name: '月', ...placed })
  await settled()
  expect(requestOf(it).flow_title).toBe(`浙江省区${valueShown('meet_period_name')}会议记录`)
  expect(inReach('Delbtn')).toBeUndefined()
})
