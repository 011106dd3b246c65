/*
 * Plays a user who fills in, saves, sends on, returns, ends and deletes requests against a
 * simulated backend, and compares what the screen shows with what the backend holds. Tests start
 * from `phone`, `openNew` or `saved`, and then switch services with `setResponse`. Under `lose` a
 * request has no effect on the backend, under `loseAnswer` it takes effect but the page does not
 * learn of it, and `refuse` brings an error from the server. A mode holds until the next call for
 * that service, so the order of `setResponse` and the user's actions is what makes each case.
 * `stack` and `shown` are shared with the application: their lengths tell whether a page was left
 * or a dialog is still open.
 */
import { expect, test, vi } from 'vitest'
import * as user from '../../../tests/forms'
import { openAsHandler, openNew, settled } from '../../../tests/forms'
import { phone, type Phone } from '../../../tests/harness'
import { toDoExtras } from '../../../tests/requests'
import { signOut } from '../../core/auth/logins'
import { goBack } from '../../pages/back'
import { stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'

/** The user's input is never lost, altered or submitted twice. */

const out = { out_area: '杭州', out_date: '2026-12-30', out_memo: '拜访客户' }
/**
 * Takes the last row of the table, so call it before a test adds any other row there. Tests also
 * write to the returned row to play another editor, which works only because it is the backend's
 * own object and not a copy.
 */
const newest = (it: Phone, table = 'oa_hr_out') => it.backend.tables.rows(table).at(-1)!

/**
 * Leaves one page on `stack`, with its request stored and nothing unsaved, so that whatever a test
 * sees afterwards comes from its own edits. Pass `values` together with `path`, since the preset
 * ones belong to the outgoing form.
 */
async function saved(path = 'views/qelwcsq/Apply', values: user.Values = out) {
  const it = await phone()
  await openNew(it, path)
  await user.saveNew(values)
  return it
}

/**
 * The promise of `goBack` is deliberately not awaited: control returns once the page has settled,
 * so that the test can answer the confirmation that going back may bring up.
 */
async function back() {
  void goBack()
  await settled()
}

/** Chooses a reader and writes them a notice, on the page that is open. */
async function distribute() {
  // Ends with the confirmation and leaves the server's reply to the caller, because one test
  // expects success here and another a refusal.
  await user.press('fffwbtn')
  await user.press('财务部')
  user.rowWith('杨帆', user.tickable)!.click()
  await user.press('done')
  await user.fill({ tzlr: '请阅' })
  await user.press('finish')
  await user.reply('您确定将此单据分发给选定的人员查看吗?', '是')
}

// The step is tried three times: with an empty required field, with a save that gets lost, and
// with a save that gets through. Only the last may leave the page.
test('an edit is validated and saved before a step, as by the save button', async () => {
  const it = await saved()
  await user.fill({ out_area: '' })
  await user.press('nextbtn')
  await user.reply('请填写外出地点！')
  expect(document.activeElement).toHaveAttribute('name', 'out_area')
  expect(user.screenText()).toContain('请填写外出地点！')

  await user.fill({ out_area: '宁波' })
  // The value is valid now, so the lost save alone can hold the step back. `stack` would have a
  // second page if the step had opened regardless.
  it.setResponse('record/update', 'lose')
  await user.press('nextbtn')
  expect(stack).toHaveLength(1)
  it.setResponse('record/update', 'answer')
  await user.sendOn()
  expect(newest(it).out_area).toBe('宁波')
})

// The row is never submitted in its editor, and the editor's tab is hidden when the step begins.
// So the stored row can only come from the step itself.
test('a row being edited on another tab is saved before a step', async () => {
  const it = await saved('views/qelfeepay/Apply', {})
  await user.openTab('费用明细')
  await user.press('新增')
  await user.fill({ fee_dep: '市场部' })
  await user.openTab('基本信息')
  await user.sendOn()
  expect(newest(it, 'oa_fee_sum_pay_dtl').fee_dep).toBe('市场部')
})

// Choosing another `rest_year` changes the page but nothing that a save would send. Going back
// must therefore not ask, and a return must not warn about lost changes.
test('what no save would send is never unsaved', async () => {
  const it = await saved('views/qelxjsq/Apply', {
    rest_lx: '年假',
    rest_start_date: '2027-01-04',
    starttype: '上午',
    rest_end_date: '2027-01-04',
    endtype: '下午',
    rest_memo: '回乡',
  })
  await user.sendOn()
  await openAsHandler(it, 'views/qelxjsq/Apply')
  await user.choose('rest_year', String(new Date().getFullYear() - 1))
  await back()
  expect(stack).toHaveLength(0)

  await openAsHandler(it, 'views/qelxjsq/Apply')
  await user.choose('rest_year', String(new Date().getFullYear() + 1))
  await user.takeStep('backbtn', { person: '' })
  // Covers the whole test, including both visits as the handler: neither leaving nor returning may
  // have written the record.
  expect(it.bodies('record/update')).toEqual([])
})

// A step forward demands the required field, whereas a return must work without it, since a
// handler may return a request precisely because something is missing.
test('a request can be returned half filled in, without the unsaved changes', async () => {
  const it = await saved()
  await user.sendOn()
  await openAsHandler(it, 'views/qelwcsq/Apply')
  await user.fill({ out_area: '', out_memo: '请写明城市' })
  await user.press('nextbtn')
  await user.reply('请填写外出地点！')
  await user.press('backbtn')
  await back()
  await user.press('termbtn')
  await user.reply('您确定结束此流程吗?', '否')
  // By now a step was refused, a return was begun and left, and an end was answered with 否. None
  // of them may have stored the emptied place or the new memo.
  expect(newest(it)).toMatchObject(out)
  await user.press('nextbtn')
  await user.reply('请填写外出地点！')
  await user.takeStep('backbtn', { person: '', says: '请填写外出地点！' })
  // A return does not save, so the user has to agree to giving up the edits before it goes out.
  // The stored row still equals `out` afterwards.
  await user.reply('修改没有保存', '放弃修改')
  await user.reply('办理成功！')
  expect(newest(it)).toMatchObject(out)
})

test('what was changed in an ended request is saved before it is distributed', async () => {
  const it = await phone()
  await openNew(it, 'views/qelzxfjh/Apply')
  await user.saveNew({ flow_title: '周计划', flow_archname: '浙江档案室' })
  await user.sendOn()
  const [request] = it.backend.flows.views.instances.slice(-1)
  // The status is set directly in the backend before the page opens, so that the page loads a
  // request that has already ended.
  request!.status = '结束'
  it.open('views/qelzxfjh/Apply', toDoExtras(it.backend, request!))
  await user.fill({ d1xfnr: '拜访医院' })
  await user.press('Disbtn')
  await distribute()
  await user.reply('分发成功！')
  expect(newest(it, 'oa_xs_zxfjh')).toMatchObject({ d1xfnr: '拜访医院' })
})

test('a stored request is not asked for a title or an archive room, which no save sends', async () => {
  const it = await saved('views/qelzxfjh/Apply', { flow_title: '周计划', flow_archname: '浙江档案室' })
  await user.sendOn()
  const request = it.backend.flows.views.instances.at(-1)!
  // Blanks the stored title and archive room, so that the save below would be stopped if it
  // checked them as it does for a new request.
  Object.assign(request, { flow_title: '', flow_archno: '', flow_archname: '' })
  await openAsHandler(it, 'views/qelzxfjh/Apply', 'qelzxfjh/Apply')
  await user.saveNew({ d1xfnr: '拜访医院' })
  expect(newest(it, 'oa_xs_zxfjh').d1xfnr).toBe('拜访医院')
  // The title may be shown, but not in a control that can be edited, because no later save would
  // send it.
  expect(document.querySelector('[name=flow_title]:not([readonly])')).toBeNull()
})

test('a stored value that nobody touched is never wrong', async () => {
  const it = await saved('views/qelfeepay/Apply', {})
  await user.addRow('费用明细', { fee_dep: '市场部', fee_je: '28' })
  // This text would fail the check for numbers. It goes straight into the backend, because the
  // form would not accept it from the user.
  newest(it, 'oa_fee_sum_pay_dtl').fee_je = '约28.5元'
  await openAsHandler(it, 'views/qelfeepay/Apply', 'qelfeepay/Apply')
  await user.editRow('费用明细', '市场部', { fee_dep: '财务部' })
  expect(newest(it, 'oa_fee_sum_pay_dtl')).toMatchObject({ fee_dep: '财务部', fee_je: '约28.5元' })

  // The check applies as soon as the user changes the field itself: 约28.5元 passed while untouched,
  // but a typed 约30元 is refused.
  await user.press('编辑')
  await user.fill({ fee_je: '约30元' })
  await user.submitRow()
  await user.reply('请填写数字!')
})

// Both the request and a new row are unsaved here, so going back has to ask twice: first for the
// row, whose editor closes alone, then for the page.
test('back closes the row editor before the page, and confirms before discarding anything', async () => {
  await saved('views/qeljksq/Apply', { yj_memo: '会务' })
  await user.fill({ yj_memo: '会务费' })
  await user.openTab('借资明细')
  await user.press('新增')
  await user.fill({ khdw: '市一医院' })
  await back()
  await user.reply('还有内容没有保存', '继续填写')
  expect(user.valueShown('khdw')).toBe('市一医院')
  await back()
  await user.reply('还有内容没有保存', '放弃')
  // After discarding, the field of the row editor is gone while the page is still on `stack`, so
  // one answer has not thrown away both edits.
  expect([user.valueShown('khdw'), stack.length]).toEqual([undefined, 1])
  await back()
  await user.reply('还有内容没有保存', '继续填写')
  await user.save()
  await back()
  expect(stack).toHaveLength(0)
})

test('untouched values are sent back exactly as they were loaded', async () => {
  const it = await saved('views/qelccsq/Apply', { trip_area: '宁波' })
  // Each value would come back altered if the page normalised it: the text after a number, the
  // decimal comma, the null that a control shows as an empty string, and the time after a date. In
  // `useStored`, `values` turns such an empty string back into null if the stored copy is null.
  const odd = {
    fact_day_num: '3天',
    trip_day_num: '1,5',
    trip_vehicle: null,
    trip_date: '2026-12-28T00:00:00',
  }
  Object.assign(newest(it, 'oa_hr_trip'), odd)
  await openAsHandler(it, 'views/qelccsq/Apply')
  await user.saveNew({ trip_memo: '订货会' })
  expect(newest(it, 'oa_hr_trip')).toMatchObject({ ...odd, trip_memo: '订货会' })
})

// Both fields differ from the last known copy, but the user has edited only `out_memo`. So
// `out_area` is taken over as 上海, while 培训 against 开会 is a conflict that the user has to decide.
test('a save reports concurrent edits, and keeps those to fields that the user has not touched', async () => {
  const it = await saved()
  Object.assign(newest(it), { out_area: '上海', out_memo: '培训' })
  await user.fill({ out_memo: '开会' })
  await user.press('saveinfobtn')
  await user.reply('外出原因：对方改为“培训”', '先看看')
  // 先看看 stops the save but not the merge: the page already shows the other editor's place, and the
  // backend still has the other editor's memo.
  expect([user.valueShown('out_area'), newest(it).out_memo]).toEqual(['上海', '培训'])
  await user.press('saveinfobtn')
  await user.reply('单据已被他人修改', '继续保存')
  expect(newest(it)).toMatchObject({ out_area: '上海', out_memo: '开会' })
})

test('an unconfirmed save is not mistaken for a concurrent edit, and is overwritten if the user reverts it', async () => {
  const it = await saved()
  // The backend now holds 宁波, while the page knows only 杭州 for certain and has sent 宁波 and 温州
  // without an answer. Typing 杭州 again matches the last confirmed value, so comparing with that
  // alone would find no change and leave 宁波 in place. The unconfirmed values in `useStored` keep
  // the field changed, and they also keep 宁波 from counting as somebody else's edit.
  for (const [out_area, mode] of [
    ['宁波', 'loseAnswer'],
    ['温州', 'lose'],
  ] as const) {
    it.setResponse('record/update', mode)
    await user.fill({ out_area })
    await user.press('saveinfobtn')
  }
  it.setResponse('record/update', 'answer')
  await user.fill({ out_area: '杭州' })
  await user.sendOn()
  expect(newest(it).out_area).toBe('杭州')
})

test('concurrent edits to a legacy header, which every save sends, are kept too', async () => {
  const it = await saved('views/wcsq/Apply', {
    ...out,
    out_date: '2026-12-30 09:00',
    in_sp_caption: '去杭州',
  })
  // From here on the server reports a longer title than the one just saved, as if a colleague had
  // changed it. The user has touched nothing.
  it.setResponse('WebAPI/api/wcsq/getdetail', () =>
    Response.json({ isSucceed: true, executedModel: { in_sp_caption: '去杭州拜访' } }),
  )
  await user.press('saveinfobtn')
  await user.reply('请示标题：已换成对方的内容', '继续保存')
  // The header goes out with each save, so sending the page's old title would undo the
  // colleague's. The body must carry the title just read.
  expect(it.bodies('WebAPI/api/wcsq/updateMainInfo')).toMatchObject([{ in_sp_caption: '去杭州拜访' }])
})

const claim = { xglc: '浙江省区订货会费用申请' }

test('a request stays open to its author although its start named no status', async () => {
  const it = await phone()
  // Keeps the current `fetch` to pass every request on to it. Only the answer to `flow/start` is
  // replaced, and by a new response, since reading the body as JSON uses it up.
  const serve = globalThis.fetch
  globalThis.fetch = async (url, init) => {
    const response = await serve(url, init)
    if (!String(url).endsWith('flow/start')) return response
    const answer = (await response.json()) as { executedModel: object }
    return Response.json({ ...answer, executedModel: { ...answer.executedModel, flow_status_name: '' } })
  }
  await openNew(it, 'views/qelfybx/Apply')
  await user.saveNew(claim, 'feiyongmingxibtn')
  // The page was given an empty status by the start, while the backend has a real one. The next
  // save must not take that difference for a request that was handled elsewhere.
  it.backend.flows.views.instances.at(-1)!.status = '审批中'
  await user.saveNew({ wipe_memo: '订货会' }, 'feiyongmingxibtn')
  expect(newest(it, 'oa_fee_wipe').wipe_memo).toBe('订货会')
})

test('neither saving the record nor saving its section undoes a concurrent edit to the section', async () => {
  const it = await phone()
  await openNew(it, 'views/qelfybx/Apply')
  await user.saveNew(claim, 'feiyongmingxibtn')
  // This is the backend's own row: assigning to it plays the other editor, and the expectations
  // read the result of each save from the same object.
  const stored = newest(it, 'oa_fee_wipe')
  stored.deduct_je = 30
  await user.save('feiyongmingxibtn')
  expect(stored.deduct_je).toBe(30)

  stored.deduct_je = 50
  await user.openTab('其它')
  await user.fill({ use_memo: '转账' })
  await user.press('edit-savebtn')
  // The section contains the deduction that was changed to 50 in the meantime. The user has edited
  // only `use_memo`, so the 50 is taken over and announced rather than overwritten with the 30
  // known before.
  await user.reply('扣款(元)：已换成对方的内容', '继续保存')
  expect(stored).toMatchObject({ deduct_je: 50, use_memo: '转账' })
})

test('back asks for confirmation only while a save is incomplete', async () => {
  const it = await phone()
  // The first save of a claim consists of several requests. Losing this one leaves the claim
  // created but its save incomplete.
  it.setResponse('record/batchupdate', 'lose')
  await openNew(it, 'views/qelfybx/Apply')
  await user.saveNew(claim, 'feiyongmingxibtn')
  await back()
  await user.reply('保存还没有完成', '否')
  // Opening the request afresh shows that the incomplete state is recognised from what the server
  // holds, not just remembered by the page that saved.
  await openAsHandler(it, 'views/qelfybx/Apply', 'qelfybx/Apply')
  await back()
  await user.reply('保存还没有完成', '否')
  it.setResponse('record/batchupdate', 'answer')
  await user.saveNew({ wipe_memo: '订货会' }, 'feiyongmingxibtn')
  await back()
  expect(stack).toHaveLength(0)
})

test('the lines that a claim got show although 下一步 has completed its first save', async () => {
  const it = await phone()
  it.setResponse('record/batchupdate', 'lose')
  await openNew(it, 'views/qelfybx/Apply')
  await user.saveNew(claim, 'feiyongmingxibtn')
  it.setResponse('record/batchupdate', 'answer')
  // The step has to complete the save first, and does so without the save button being pressed.
  // The second page on `stack` shows that it went through.
  await user.press('nextbtn')
  await settled()
  expect(stack).toHaveLength(2)
  await back()
  // The lines came into being during the step, after this page had first been shown, so the tab
  // must not keep an earlier, empty list.
  await user.openTab('报销明细')
  expect(user.screenText()).toContain('往返交通和住宿')
})

test('the save button stores what stands on other tabs, which have none beside their own', async () => {
  const it = await phone()
  await openNew(it, 'views/qelfybx/Apply')
  await user.saveNew(claim, 'feiyongmingxibtn')
  await user.openTab('其它')
  // The tab has a save button of its own for its section, and the one for the whole request must
  // be out of reach beside it.
  expect([user.inReach('feiyongmingxibtn'), !!user.inReach('edit-savebtn')]).toEqual([undefined, true])
  await user.fill({ deduct_je: '12' })
  await user.openTab('基本信息')
  await user.save('feiyongmingxibtn')
  // The amount was typed on the other tab and never saved there. It is compared as the text 12,
  // which is how the form sends it.
  expect(newest(it, 'oa_fee_wipe').deduct_je).toBe('12')
  await back()
  expect(stack).toHaveLength(0)
})

test('what is typed while a save is being completed stays unsaved', async () => {
  const it = await phone()
  // The answer is held back until `resolve` is called, which keeps the save open for as long as
  // the test needs.
  const { promise, resolve } = Promise.withResolvers<Response>()
  it.setResponse('record/batchupdate', () => promise)
  await openNew(it, 'views/qelfybx/Apply')
  await user.fill(claim)
  await user.press('feiyongmingxibtn')
  // Waits until the request has really gone out, so that the text typed next cannot be part of
  // what was sent.
  await expect.poll(() => it.bodies('record/batchupdate')).toHaveLength(1)
  user.typeInto(document.querySelector('[name=wipe_memo]')!, '订货会')
  resolve(Response.json({ isSucceed: true }))
  await user.reply('成功')
  // The save has reported success, yet only the values that it sent count as stored. The memo
  // typed meanwhile must still bring up the question.
  await back()
  await user.reply('还有内容没有保存', '继续填写')
})

test('an immutable record does not report edits made after its lost first save as saved', async () => {
  const it = await phone()
  await openNew(it, 'views/finance/fybxApply')
  await user.fill({ ...claim, wipe_memo: '订货会' })
  // With all answers lost, the record is stored as 订货会 while the page must assume that it may not
  // be.
  it.setResponse('*', 'loseAnswer')
  await user.press('saveinfobtn')
  it.setResponse('*', 'answer')
  await user.fill({ wipe_memo: '订货会和餐费' })
  await user.press('saveinfobtn')
  await user.reply('之后的修改不能再保存')
  // The record cannot be changed any more, so the field returns to what was really stored instead
  // of showing 订货会和餐费 as if it had been saved.
  expect(user.valueShown('wipe_memo')).toBe('订货会')
})

test('a title changed between two lost starts is kept if the second start got through', async () => {
  const it = await phone()
  await openNew(it, 'views/qelwcsq/Apply')
  await user.fill({ ...out, flow_title: '去杭州' })
  it.setResponse('flow/start', 'lose')
  await user.press('saveinfobtn')
  await settled()
  await user.fill({ flow_title: '去宁波' })
  // Only the start loses its answer here, so the same save can still look up the request and
  // finish. The request it finds has the title of the second attempt, which must not be replaced
  // by that of the first.
  it.setResponse('flow/start', 'loseAnswer')
  await user.press('saveinfobtn')
  await user.reply('保存数据成功')
  expect(user.valueShown('flow_title')).toBe('去宁波')
})

test('a title changed after a lost start is reverted, with a message', async () => {
  const it = await phone()
  await openNew(it, 'views/qelwcsq/Apply')
  await user.fill({ ...out, flow_title: '去杭州' })
  // The lookup after the start loses its answer too, so this save ends without knowing that the
  // request exists. That leaves time for the edits below.
  it.setResponse('*', 'loseAnswer')
  await user.press('saveinfobtn')
  await settled()
  it.setResponse('*', 'answer')
  // Title and recipient are fixed by the start that got through, while the place belongs to the
  // record and can still be updated. So the title goes back to 去杭州 and 宁波 is stored.
  await user.fill({ flow_title: '去宁波', flow_spman: '王总', out_area: '宁波' })
  await user.press('saveinfobtn')
  await user.reply('之后对标题、档案室和主送的修改不能再保存')
  await user.reply('保存数据成功')
  expect([user.valueShown('flow_title'), newest(it).out_area]).toEqual(['去杭州', '宁波'])
  await back()
  expect(stack).toHaveLength(0)
})

test.each([
  ['views/qelwcsq/Apply', 'flow/start', out],
  ['views_wf2/qelwcsq/Apply', 'flow/start', out],
  ['views/wcsq/Apply', 'WebAPI/api/wcsq/addMainInfo', { ...out, out_date: '2026-12-30 09:00' }],
])(
  '%s looks for a start whose response was lost, and starts no second request',
  async (path, service, values) => {
    const it = await phone()
    // Counts the rows that are there beforehand, so that the last expectation sees exactly those
    // that this test has added.
    const before = it.backend.tables.rows('oa_hr_out').length
    await openNew(it, path)
    await user.fill(values)
    it.setResponse('*', 'loseAnswer')
    // The first save creates the request unnoticed. The second one, with an edit in between,
    // cannot confirm it either, and only the third gets answers.
    await user.press('saveinfobtn')
    await user.fill({ out_area: '宁波' })
    await user.press('saveinfobtn')
    it.setResponse('*', 'answer')
    await user.save()
    await user.sendOn()
    expect(it.bodies(service)).toHaveLength(1)
    // Matching an array also compares its length: a second request would fail here even if its
    // place were right.
    expect(it.backend.tables.rows('oa_hr_out').slice(before)).toMatchObject([{ out_area: '宁波' }])
  },
)

test.each([
  ['views/qelwcsq/Apply', 'flow/start', 'flow/own', { isSucceed: true, executedModel: { data: null } }, out],
  [
    'views/wcsq/Apply',
    'WebAPI/api/wcsq/addMainInfo',
    'WebAPI/api/WorkFlow/getMyWFList',
    { mes: null, wfList: null },
    { ...out, out_date: '2026-12-30 09:00' },
  ],
])(
  '%s repeats a lost start if the server answers null for no requests',
  async (path, start, list, none, values) => {
    const it = await phone()
    await openNew(it, path)
    await user.fill(values)
    // The list of the user's own requests comes back as null instead of an empty array. This has
    // to count as a successful search without a result. Taken for a failed one, it would block the
    // repeated start.
    it.setResponse(list, () => Response.json(none))
    it.setResponse(start, 'lose')
    await user.press('saveinfobtn')
    it.setResponse(start, 'answer')
    await user.save()
    // Requests that were lost are counted as well: one lost start and one that was answered.
    expect(it.bodies(start)).toHaveLength(2)
  },
)

test('a number that could not be loaded is fetched again before the start', async () => {
  const it = await phone()
  it.setResponse('gWorkflowCommon/GetFlowFileNo', 'lose')
  await openNew(it, 'views/qelwcsq/Apply')
  await user.fill(out)
  await user.press('saveinfobtn')
  // Without its number the request must not be started at all, so the save stops before
  // `flow/start` and fetches the number again next time.
  expect(it.bodies('flow/start')).toEqual([])
  it.setResponse('gWorkflowCommon/GetFlowFileNo', 'answer')
  await user.save()
  expect(it.bodies('flow/start')).toMatchObject([{ flow_fileno: expect.stringMatching(/\d/) }])
})

/** A saved request whose photo upload hangs until the test resolves it. */
async function uploading() {
  // The upload stays open until the caller uses `resolve`, with a success or an error. Returning
  // only after the request has been sent guarantees that the photo is really under way.
  const it = await saved()
  await user.openTab('附件')
  const { promise, resolve } = Promise.withResolvers<Response>()
  it.setResponse('file/upload', () => promise)
  await user.press('imageuploader')
  await user.press('拍照')
  await expect.poll(() => it.bodies('file/upload')).toHaveLength(1)
  return { it, resolve }
}

test('a slow upload unblocks the screen, and the step waits for it', async () => {
  const { resolve } = await uploading()
  // Only timeouts are faked, and only once the upload is running. Promises go on as usual, so the
  // page can react while the clock is moved forward.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  user.inReach('nextbtn')!.click()
  // Sixteen seconds are enough for the page to stop blocking the screen. The user then reads that
  // the upload is still going on, and the step has not opened.
  await vi.advanceTimersByTimeAsync(16_000)
  // Real timers have to be back before the upload is answered, because the helpers and the page
  // need them again from here on.
  vi.useRealTimers()
  expect([shown.waiting, shown.toast, stack.length]).toEqual([[], expect.stringContaining('还在上传'), 1])
  resolve(Response.json({ success: true }))
  await user.reply('上传成功')
  await user.sendOn()
})

test('a step names a missing field at once, although a photo is still uploading', async () => {
  const { resolve } = await uploading()
  await user.openTab('基本信息')
  await user.fill({ out_area: '' })
  user.inReach('nextbtn')!.click()
  await settled()
  // The messages are collected before the upload is answered, which proves that the step did not
  // wait for it. They are compared only after `resolve`, so a failing expectation leaves no upload
  // hanging. Dialogs without a message, such as a choice, yield false.
  const messages = shown.dialogs.map((dialog) => 'message' in dialog && dialog.message)
  resolve(Response.json({ success: true }))
  expect(messages).toEqual(['请填写外出地点！'])
})

test('an upload that fails after sign-out is reported, and kept for the same user', async () => {
  const { it, resolve } = await uploading()
  await back()
  signOut()
  resolve(new Response('', { status: 502 }))
  await user.reply('照片没有上传成功，重新登录后可以重试')
  // Somebody else signs in first and must see nothing of the failed photo. The retry is offered
  // only when the first user is back.
  await it.signIn('A002')
  // Empties the shared array in place, since an imported binding cannot be assigned and the
  // application has to see the same array.
  stack.splice(0)
  await settled()
  expect(shown.dialogs).toEqual([])

  signOut()
  await settled()
  await it.signIn('A001')
  stack.splice(0)
  it.setResponse('file/upload', 'answer')
  await user.reply('上传失败', '重试')
  await user.reply('上传成功')
})

test('a return waits for a photo whose upload was lost, and never gives it up', async () => {
  const it = await saved()
  await user.sendOn()
  await openAsHandler(it, 'views/qelwcsq/Apply')
  await user.openTab('附件')
  it.setResponse('file/upload', 'lose')
  await user.press('imageuploader')
  await user.press('拍照')
  await user.reply('上传失败')
  await user.takeStep('backbtn', { person: '', says: '上传失败' })
  await settled()
  // The single `flow/process` is the one from sending the request on, so the return was never
  // sent, and the page is still open.
  expect([shown.dialogs, stack.length, it.bodies('flow/process').length]).toEqual([[], 1, 1])
})

test('a row and a photo whose responses were lost are stored once', async () => {
  const it = await saved('views/qelfeepay/Apply', {})
  await user.openTab('费用明细')
  await user.press('新增')
  await user.fill({ fee_dep: '市场部' })
  // The row gets stored, but its editor stays open as if it had failed. Submitting again with an
  // amount must change that row: one row with 12, not a second one.
  it.setResponse('*', 'loseAnswer')
  await user.submitRow()
  await user.fill({ fee_je: '12' })
  it.setResponse('*', 'answer')
  await user.submitRow()
  expect(it.backend.tables.rows('oa_fee_sum_pay_dtl')).toMatchObject([{ fee_dep: '市场部', fee_je: '12' }])

  await user.openTab('附件')
  it.setResponse('*', 'loseAnswer')
  await user.press('imageuploader')
  await user.press('拍照')
  await user.reply('上传失败')
  await back()
  await user.reply('还有照片没有上传成功', '否')
  it.setResponse('*', 'answer')
  await user.press('重试')
  await user.reply('上传成功')
  // 重试 finds the photo that had already arrived and reports success without sending it again.
  expect(it.bodies('file/upload')).toHaveLength(1)
})

test.each([
  ['views/qelwcsq/Apply', 'flow/process', out],
  ['views/wcsq/Apply', 'WebAPI/api/WorkFlow/WorkFlowDeal', { ...out, out_date: '2026-12-30 09:00' }],
])('%s recognises a step whose answer was lost', async (path, service, values) => {
  const it = await saved(path, values)
  it.setResponse(service, 'loseAnswer')
  await user.sendOn()
  await openAsHandler(it, path)
  await user.takeStep('nextbtn', { step: '人事审批', person: '' })
  // One request is the author's step and the other the handler's. More than two would mean that a
  // step was repeated, and a page left on `stack` that it was not recognised.
  expect([stack.length, it.bodies(service).length]).toEqual([0, 2])
})

/** A saved request with a payment that is filled in but not yet saved. */
async function paying() {
  const it = await saved('views/qelfeepay/Apply', {})
  await user.openTab('费用明细')
  await user.press('新增')
  await user.fill({ fee_dep: '市场部', fee_je: '1860' })
  // Clears what saving the request has shown, so that a later expectation sees only messages about
  // the row.
  shown.toast = ''
  return it
}

// The rows tell the three failures apart: a row that was stored is listed without any message,
// even if its answer or the reload gets lost. Only a row that never arrived is missing, and only
// then is the network blamed.
test.each([
  ['record/add', 'loseAnswer', 1, ''],
  ['record/list', 'lose', 1, ''],
  ['record/add', 'lose', 0, '网络不给力，请稍后重试'],
] as const)(
  'with %s treated as %s a new row is listed %i times, under "%s"',
  async (service, mode, rows, toast) => {
    const it = await paying()
    it.setResponse(service, mode)
    await user.submitRow()
    expect([user.visibleElements('article .delbtn').length, shown.toast]).toEqual([rows, toast])
  },
)

test('a row that the browser sent twice is shown twice, and the user does not wait for that', async () => {
  const it = await paying()
  const { promise: slow, resolve } = Promise.withResolvers<Response>()
  // Holding back the reload shows that the row appears from the add alone and that no waiting
  // message blocks the user.
  it.setResponse('record/list', () => slow)
  await user.submitRow()
  expect([user.visibleElements('article .delbtn').length, shown.waiting]).toEqual([1, []])
  const row = newest(it, 'oa_fee_sum_pay_dtl')
  // The late list has the same row under a second key. Both are shown, so that the user can see
  // and remove the surplus one.
  resolve(Response.json({ isSucceed: true, executedModel: [row, { ...row, oa_fee_sum_pay_dtl_id: 9999 }] }))
  await expect.poll(() => user.visibleElements('article .delbtn')).toHaveLength(2)
})

test('a step waits for the reload after an add, and stops once for a duplicated row', async () => {
  const it = await paying()
  // Without the reload the page cannot tell whether the row was stored twice, so the step may not
  // go on.
  it.setResponse('record/list', 'lose')
  await user.submitRow()
  await user.press('nextbtn')
  await user.reply('明细没有加载成功')

  it.setResponse('record/list', 'answer')
  const table = 'oa_fee_sum_pay_dtl'
  it.backend.tables.rows(table).push({ ...newest(it, table), oa_fee_sum_pay_dtl_id: 9999 })
  await user.openTab('基本信息')
  await user.press('nextbtn')
  await user.reply('有重复的明细')
  expect([stack.length, user.visibleElements('article .delbtn').length]).toEqual([1, 2])
  // The warning about the duplicate was given once. Two equal rows may be intended, so the next
  // attempt goes through.
  await user.sendOn()
})

test('the button that deletes the request is behind 更多, which closes on going back', async () => {
  await saved('views/qelfeepay/Apply', {})
  expect(user.inReach('Delbtn')).toBeUndefined()
  await user.press('更多')
  await back()
  expect(stack).toHaveLength(1)
  // Polled, because the menu may still be closing when `back` returns. The page itself must not
  // have been left.
  await expect.poll(() => user.inReach('Delbtn')).toBeUndefined()
  await user.press('Delbtn')
  await user.reply('删除成功！')
})

test('a lost deletion is recognised even if another request has the same number', async () => {
  const it = await saved()
  const { instances } = it.backend.flows.views
  // The copy differs only in its `instanceid`. A search by number would still find a request and
  // take the deletion for failed.
  instances.push({ ...instances.at(-1)!, instanceid: 9999 })
  it.setResponse('flow/delete', 'loseAnswer')
  await user.press('Delbtn')
  await user.reply('您确定删除吗?', '是')
  await user.reply('办理成功！')
  expect(shown.toast).toBe('')
})

test.each([
  ['still there', '服务器拒绝'],
  ['gone, since a browser has sent the deletion twice', '办理成功！'],
])('a refused deletion of a request that is %s ends with: %s', async (state, message) => {
  const it = await saved()
  const flows = it.backend.flows.views
  const [request] = flows.instances.slice(-1)
  // Removes the request behind the page's back, as an earlier copy of the same deletion would
  // have. The refusal then means that the work is already done.
  if (message === '办理成功！') flows.remove(request!.instanceid, request!.creator)
  it.setResponse('flow/delete', 'refuse')
  // A server that refuses to show a request may refuse everything.
  it.setResponse('flow/info', 'refuse')
  await user.press('Delbtn')
  await user.reply('您确定删除吗?', '是')
  await user.reply(message)
  expect([stack.length, shown.dialogs]).toEqual([state === 'still there' ? 1 : 0, []])
})

test.each([
  ['backbtn', undefined],
  ['nextbtn', '省区经理审批'],
])('%s taken on another device is not mistaken for the step that is refused here', async (button, step) => {
  const it = await saved()
  await user.sendOn()
  await openAsHandler(it, 'views/qelwcsq/Apply')
  const [page] = stack
  await user.press('nextbtn')
  await user.choose('bzpicker', '人事审批')
  // Opens the same request again to play the second device. The step is taken there while the
  // first page has its own step chosen but not sent.
  it.open(page!.path, page!.extras)
  await user.takeStep(button, { step, person: '' })
  // The request has moved on, but not through this page, so the refusal must reach the user
  // instead of being read as a lost answer. The first case moves it back, the second forward to
  // another step than 人事审批.
  await user.finishStep({ person: '', says: '您不能办理' })
})

test('an end that is refused after a step on another device is not reported as done', async () => {
  const it = await saved()
  await user.sendOn()
  await openAsHandler(it, 'views/qelwcsq/Apply')
  const [page] = stack
  // Lets the first page load the request in its old state before the second device changes it.
  await user.settled()
  it.open(page!.path, page!.extras)
  await user.takeStep('nextbtn', { step: '人事审批', person: '' })
  await user.press('termbtn')
  await user.reply('您确定结束此流程吗?', '是')
  await user.reply('您不能强制结束此流程')
  expect(stack).toEqual([page])
})

test('分发 that sends a request on saves it first, as 下一步 does', async () => {
  const it = await phone()
  // Only `dis` is offered, without `gonext`, so here 分发 is what sends the request on and must
  // demand the required fields.
  it.setResponse('flow/buttons', () =>
    Response.json({ isSucceed: true, executedModel: { flowBtn: ['dis'] } }),
  )
  await openNew(it, 'views/qelwcsq/Apply')
  await user.saveNew(out)
  await user.fill({ out_area: '' })
  await user.press('Disbtn')
  await user.reply('请填写外出地点！')
  await user.fill({ out_area: '宁波' })
  await user.press('Disbtn')
  expect([stack.length, newest(it).out_area]).toEqual([2, '宁波'])
})

test('分发 saves a request, but unlike 下一步 it demands no attachment', async () => {
  const it = await phone()
  // With `gonext` offered as well, 分发 only shows the request to others. It stores the edit but
  // leaves the demand for a certificate to 下一步, which makes it at the end.
  it.setResponse('flow/buttons', () =>
    Response.json({ isSucceed: true, executedModel: { flowBtn: ['gonext', 'dis'] } }),
  )
  await openNew(it, 'views/qelsqxj/Apply')
  await user.saveNew({ oa_hr_rest_id: '病假' })
  await user.fill({ bz: '已返岗' })
  await user.press('Disbtn')
  expect([stack.length, newest(it, 'oa_hr_rest_xj').bz]).toEqual([2, '已返岗'])
  await back()
  await user.press('nextbtn')
  await user.reply('请上传证明！')
})

test('a request that was ended elsewhere takes no more changes, but still shows them', async () => {
  const it = await saved('views/qelccsq/Apply', { trip_area: '宁波' })
  await user.sendOn()
  const request = await openAsHandler(it, 'views/qelccsq/Apply')
  await user.fill({ trip_area: '温州' })
  // The status changes after the page has loaded and the user has typed, so the page can learn of
  // it only while saving.
  request.status = '结束'
  await user.press('saveinfobtn')
  await user.reply('单据已在别处办理，现为“结束”，不能再修改')
  expect(newest(it, 'oa_hr_trip').trip_area).toBe('宁波')
  // 温州 stays on the screen for the user to copy, although it was not stored, and the save button
  // disappears.
  expect([user.valueShown('trip_area'), user.inReach('saveinfobtn')]).toEqual(['温州', undefined])
})

test("a colleague's step on a legacy request is not mistaken for the user's", async () => {
  const it = await saved('views/wcsq/Apply', { ...out, out_date: '2026-12-30 09:00' })
  await user.sendOn()
  await openAsHandler(it, 'views/wcsq/Apply')
  // The log shows finished steps, but by colleagues. Looking only for a finished step, without
  // comparing who took it, would turn the refusal below into a success.
  const wfDealtList = ['陈晓雯', '周敏'].map((appDuserName) => ({ appDuserName, appIdeaFlag: '6' }))
  it.setResponse('WebAPI/api/WorkFlow/GetWFDetailInfoNew', () => Response.json({ wfDealtList }))
  it.setResponse('WebAPI/api/WorkFlow/WorkFlowDeal', () => Response.json({ success: 0, mes: '已由他人办理' }))
  await user.takeStep('nextbtn', { step: '人事审批', person: '', says: '已由他人办理' })
  expect(stack).toHaveLength(1)
})

test('a deletion that is confirmed only later is reported then, and not repeated', async () => {
  const it = await saved()
  await user.press('Delbtn')
  // Set after the button was pressed, so that the question still appears and only the deletion and
  // its confirmation lose their answers.
  it.setResponse('*', 'loseAnswer')
  await user.reply('您确定删除吗?', '是')
  it.setResponse('*', 'answer')
  // The second press first finds out that the request is gone. It reports that without asking
  // again and without a second `flow/delete`.
  await user.press('Delbtn')
  await user.reply('办理成功！')
  expect([stack.length, it.bodies('flow/delete').length]).toEqual([0, 1])
})

test('buttons and attachments that could not be loaded are fetched again, and never count as empty', async () => {
  const it = await saved('views/qelsqxj/Apply', { xzxj: '病假' })
  await user.photo()
  it.setResponse('flow/buttons', 'lose')
  it.setResponse('file/list', 'lose')
  await openAsHandler(it, 'views/qelsqxj/Apply', 'qelsqxj/Apply')
  it.setResponse('flow/buttons', 'answer')
  // This brings back the buttons, while the list of files still fails. The step must then stop at
  // the attachments tab, since an unknown list is not an empty one.
  await user.press('重新加载')
  await user.press('nextbtn')
  await user.reply('附件没有加载成功')
  expect(user.visibleElements('[aria-selected=true]')[0]?.innerText).toBe('附件')
  expect(user.screenText()).not.toContain('还没有附件')
  it.setResponse('file/list', 'answer')
  await user.sendOn()
})

test('a choice list that could not be loaded offers a retry instead of showing no items', async () => {
  const it = await phone()
  it.setResponse('record/list', 'lose')
  await openNew(it, 'views/qelfysq/Apply')
  await user.press('cw_period_name')
  it.setResponse('record/list', 'answer')
  // The retry opens the choice directly, with at least one item, so the user need not press the
  // field again.
  await user.reply('没有取得财务周期的可选项', '重试')
  expect(shown.dialogs).toMatchObject([{ kind: 'choice', rows: expect.arrayContaining([expect.anything()]) }])
})

test('a rejected request shows the reason above its fields, and its sender can withdraw it on any page', async () => {
  const it = await saved()
  await user.sendOn()
  const { instanceid } = await openAsHandler(it, 'views/qelwcsq/Apply')
  await user.fill({ appIdea: '请写明客户' })
  await user.takeStep('backbtn', { person: '' })
  await openAsHandler(it, 'views/qelwcsq/Apply', 'qelwcsq/Apply')
  // The pattern also checks the order: the reason has to stand before the label of the first
  // field.
  expect(user.screenText()).toMatch(/王建国 退回 请写明客户.*外出地点/)
  await user.sendOn()
  // Opened with just the request and its version, without what a to-do entry would pass along, and
  // the sender can still withdraw it.
  it.open('views/qelwcsq/Apply', { flow_instanceid: instanceid, flow_versionid: 101 })
  await user.takeStep('gothis', { person: '' })
  expect(it.backend.flows.views.instances.at(-1)!.status).toBe('退回')
  await openAsHandler(it, 'views/qelwcsq/Apply', 'qelwcsq/Apply')
  expect(user.screenText()).toContain('陈晓雯 撤回')
})

test.each([
  ['has another type of key', (row: object) => [row]],
  ['is gone', () => []],
])('the editor stays when its row %s after a late reload', async (_, reloaded) => {
  const it = await paying()
  const { promise: slow, resolve } = Promise.withResolvers<Response>()
  it.setResponse('record/list', () => slow)
  await user.submitRow()
  // The editor is opened and typed in while the reload is still pending, so its answer arrives in
  // the middle of the user's work.
  await user.press('编辑')
  await user.fill({ fee_dep: '财务部' })
  const row = newest(it, 'oa_fee_sum_pay_dtl')
  const key = String(row.oa_fee_sum_pay_dtl_id)
  resolve(Response.json({ isSucceed: true, executedModel: reloaded({ ...row, oa_fee_sum_pay_dtl_id: key }) }))
  await settled()
  expect(user.valueShown('fee_dep')).toBe('财务部')
})

test('a typed opinion is asked about as what it is, and no longer once it has been sent', async () => {
  const it = await saved()
  await user.fill({ appIdea: '请尽快' })
  await user.save()
  await back()
  // Saving the request does not send the opinion, so it is still unsent. The question says so
  // instead of speaking of unsaved content.
  await user.reply('意见只在办理时提交', '继续填写')
  await user.sendOn()

  await openAsHandler(it, 'views/qelwcsq/Apply')
  await user.takeStep('nextbtn', { step: '人事审批', person: '' })
  await openAsHandler(it, 'views/qelwcsq/Apply')
  await user.fill({ appIdea: '已备案' })
  // The opinion goes out with the step, and only the distribution that follows is refused. The
  // page stays open, but going back has nothing left to ask about.
  it.setResponse('flow/distribute', 'refuse')
  await user.press('overbtn')
  await distribute()
  await user.reply('服务器拒绝')
  await back()
  expect(stack).toHaveLength(0)
})
