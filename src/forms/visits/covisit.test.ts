/*
 * Plays co-visits through on a simulated phone and backend, from a new form through saving and
 * sending on to the approver's page. The tests cover the order and date of the times, unsaved and
 * conflicting edits, when photos may be taken, and a save that must precede the approval. Several
 * of them change the backend's rows or responses midway to create a situation that the pages alone
 * would not produce.
 */
import { expect, test } from 'vitest'
import {
  fill,
  finishStep,
  openAsHandler,
  openNew,
  openTab,
  photo,
  press,
  reply,
  save,
  saveNew,
  settled,
  visibleElements,
  valueShown,
  sendOn,
} from '../../../tests/forms'
import { phone } from '../../../tests/harness'
import { today } from '../../core/utils/dates'
import { goBack } from '../../pages/back'
import { stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'
import { inOrder } from './parts/covisit'

const ratings = { gr_xx: '好', ly: '好', yy_cl: '好', kh_gx: '好', cp_zs: '好', sl_jq: '好' }
const texts = {
  visit_kh: '仁和药店',
  find_question: '卖点不熟',
  better_way: '每周演练',
  assist_jg: '进货两件',
}

const complete = { bxfr: '华东商务代表', ...ratings, ...texts, start_date: '09:00', end_date: '10:00' }

// The second and third rows mix the two time formats. Compared as raw text, "T" sorts after a
// space, so the second would wrongly fail and the third wrongly pass. An empty end counts as
// before the start, an empty start as before the end.
test.each([
  ['2026-03-05 09:30', '2026-03-05 09:30', true],
  ['2026-03-05T09:30:00', '2026-03-05 10:00', true],
  ['2026-03-05 10:00', '2026-03-05T09:00:00', false],
  ['2026-03-05 10:00', '', false],
  ['', '2026-03-05 10:00', true],
])('a co-visit from %j to %j is in order: %s', (start_date, end_date, passes) => {
  expect(!inOrder({ start_date, end_date })).toBe(passes)
})

test.each([
  ['views', 'true'],
  ['views_wf2', 'false'],
] as const)(
  "in %s a co-visit's times fall on its own date, also for its approver",
  async (set, is_watermark) => {
    const it = await phone()
    const path = `${set}/qelsales/AssistanceRecord`
    await openNew(it, path)
    // The end precedes the start here, which is reported once on entry and again when saving.
    await fill({ bxfr: '华东商务代表', ...ratings, ...texts, start_date: '10:00', end_date: '09:00' })
    await reply('结束时间不能小于开始时间')
    await press('savebaseinfobtn')
    await reply('协访结束时间不能小于协访开始时间！')
    await saveNew({ end_date: '10:00' }, 'savebaseinfobtn')
    await photo()
    expect(it.bodies('file/upload')).toMatchObject([{ form_type: '客户协访', is_watermark }])
    await sendOn()

    // Moves the flow into the past, so that the co-visit's own date differs from today's.
    it.backend.flows[set].instances.at(-1)!.creationtime = '2020-03-05 08:00:00'
    await openAsHandler(it, path)
    // Of these four controls, the approver is left with zdpicker alone.
    expect(
      visibleElements('.tapped :is(#bxfr, #lypicker, #zdpicker), #refreshaddr').map(({ id }) => id),
    ).toEqual(['zdpicker'])
    await fill({ start_date: '08:30' })
    await save('savebaseinfobtn')
    const record = it.backend.tables.rows('oa_client_visit_assist').at(-1)!
    // The newly picked 08:30 takes the date of the back-dated flow, while the untouched end keeps
    // the day on which it was entered.
    expect(record).toMatchObject({ ...ratings, start_date: '2020-03-05 08:30', end_date: `${today()} 10:00` })
    // The colleague's post is stored under two spellings of the column, which must agree.
    expect(record.assist_dep_station_memo).toBe(record.assist_dep_statioin_memo)
  },
)

test('what an approver has typed and erased again is not unsaved', async () => {
  const it = await phone()
  const path = 'views/qelsales/AssistanceRecord'
  await openNew(it, path)
  await saveNew(complete, 'savebaseinfobtn')
  await sendOn()
  await openAsHandler(it, path)
  await fill({ assist_man_yj: '进步' })
  await fill({ assist_man_yj: '' })
  void goBack()
  await settled()
  // The page has closed, and no dialog has asked about unsaved input.
  expect([stack, shown.dialogs]).toEqual([[], []])
})

test('a colleague whom somebody else has changed meanwhile is named and shown', async () => {
  const it = await phone()
  await openNew(it, 'views/qelsales/AssistanceRecord')
  await saveNew(complete, 'savebaseinfobtn')
  const record = it.backend.tables.rows('oa_client_visit_assist').at(-1)!
  // Changes the stored row behind the open form's back, after the form has saved its own version.
  Object.assign(record, { assist_dep_statioin_memo: '绍兴销售代表', assist_dep_station_id: 3028 })
  await fill({ assist_man_yj: '进步明显' })
  await press('savebaseinfobtn')
  await reply('协访对象：已换成对方的内容', '先看看')
  expect(valueShown('assist_dep_station_memo')).toBe('绍兴销售代表')
  // The first attempt only revealed the conflict. This save must keep the other person's colleague
  // and add the approver's opinion.
  await save('savebaseinfobtn')
  expect(record).toMatchObject({ assist_dep_statioin_memo: '绍兴销售代表', assist_man_yj: '进步明显' })
})

const offers = (control: string) => visibleElements(`#${control}`).length > 0
const filing = { reason: '片区封控', flow_archname: '人事档案室' }

// Each row gives the form to start, the page that its handler opens, whether that page offers
// photos at once, the save button and the values to fill in.
test.each([
  ['qelsales/AssistanceRecord', 'AssistanceRecord', false, 'savebaseinfobtn', complete],
  ['qelsales/AssistanceRecord', 'AssistanceRecordApprove', true, 'savebaseinfobtn', complete],
  ['qelkhbfyqss/Apply', 'Apply', false, 'saveinfobtn', filing],
  ['qelkhbfyqss/Apply', 'Examine', false, 'saveinfobtn', filing],
])(
  'after a return of %s its page %s takes photos before a save: %s',
  async (start, page, isOpen, button, values) => {
    const it = await phone()
    const path = `views/${start}`
    await openNew(it, path)
    await saveNew(values, button)
    // The last idea belongs to the creator again, after one by somebody else, which is how a
    // returned flow looks.
    const executedModel = {
      flow_status_name: '审批中',
      creator_employee_name: '陈晓雯',
      flowIdeas: ['陈晓雯', '王建国', '陈晓雯'].map((name) => ({ approver_employee_name: name })),
      flow_title: '备案',
      flow_archno: 'DA04',
    }
    it.setResponse('flow/info', () => Response.json({ isSucceed: true, executedModel }))
    await openAsHandler(it, path, `${start.split('/')[0]}/${page}`)
    await openTab('附件')
    // The attachments tab offers either the photo control or the save button, not both. Where it
    // is the button, a save must bring the photo control back.
    expect([offers('imageuploader'), offers(button)]).toEqual([isOpen, !isOpen])
    if (isOpen) return
    await openTab('基本信息')
    await save(button)
    await openTab('附件')
    expect(offers('imageuploader')).toBe(true)
  },
)

test('a legacy co-visit needs a photo, and is saved before its approval', async () => {
  const it = await phone()
  const path = 'views/sales/AssistanceRecord'
  await openNew(it, path)
  await saveNew(
    { bxfr: '华东商务代表', in_sp_caption: '协访', in_arch_name: '人事档案室' },
    'savebaseinfobtn',
  )
  await press('nextbtn')
  await reply('请上传拍照图片!')
  await photo()
  await sendOn()

  const request = await openAsHandler(it, path)
  // The approval first tries to save the co-visit, and this makes the server refuse that save.
  it.setResponse('WebAPI/api/khxf/UpdateXFJL', 'refuse')
  await press('nextbtn')
  // Picks the first option not yet chosen, if the step offers one.
  visibleElements('label:has([type=radio], [type=checkbox]):not(:has(:checked))')[0]?.click()
  await press('done')
  await reply('服务器拒绝')
  // Still just the one step from sending on: the refused save has held the approval back. With the
  // save accepted below, the count rises to two.
  expect(request.passed).toHaveLength(1)

  it.setResponse('WebAPI/api/khxf/UpdateXFJL', 'answer')
  await press('nextbtn')
  await finishStep({ person: '' })
  expect(request.passed).toHaveLength(2)
})
