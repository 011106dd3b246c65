/*
 * Plays requests through as applicant, approver and former handler, and checks for each whether
 * the form takes input and which buttons are in reach. Most tests create and save a request first,
 * then reopen it with the ids of its flow under another account or after a change on the backend.
 * The ids in the extras decide how a page is opened, so each case differs mainly in them and in
 * the answers the backend gives.
 */
import { expect, test } from 'vitest'
import * as user from '../../../tests/forms'
import { phone, type Phone } from '../../../tests/harness'
import { flowOf } from '../../../tests/requests'
import { goBack } from '../../pages/back'
import { stack } from '../../pages/pages'

/** A request takes input from its applicant and from whoever has to handle it. For others it is closed. */

const isOpen = () => document.querySelector('.layer:not([inert]) [name=out_area]')!.matches(':read-write')

test('who has handled a request can read and withdraw it, but no longer rewrite it', async () => {
  const it = await phone()
  await user.openNew(it, 'views/qelwcsq/Apply')
  await user.saveNew({ out_area: '杭州', out_date: '2026-12-30', out_memo: '拜访客户' })
  await user.sendOn()
  const { instanceid, version } = await user.openAsHandler(it, 'views/qelwcsq/Apply')
  expect(isOpen()).toBe(true)
  await user.takeStep('nextbtn', { step: '人事审批', person: '' })

  // As the lists of handled and of own requests open it.
  const extras = { flow_instanceid: instanceid, flow_versionid: version.id }
  it.open('views/qelwcsq/Apply', extras)
  await user.settled()
  // The field is read-only while the withdraw button stays in reach, so a closed form must not
  // lose all its buttons.
  expect([isOpen(), !!user.inReach('gothis')]).toEqual([false, true])
  expect(user.screenText()).not.toContain('保存')

  // Without a lock of its own, the form stays open for its applicant, also if the steps couldn't be loaded.
  await it.signIn('A001')
  // The response has to be replaced before the page opens, since the steps are requested on
  // opening.
  it.setResponse('flow/buttons', 'lose')
  it.open('views/qelwcsq/Apply', extras)
  await user.settled()
  expect([isOpen(), !!user.inReach('saveinfobtn')]).toEqual([true, true])
})

test('a legacy request that is opened to be read has no buttons', async () => {
  const it = await phone()
  await user.openNew(it, 'views/wcsq/Apply')
  await user.saveNew({ out_area: '杭州', out_date: '2026-12-30 09:00', out_memo: '拜访客户' })
  await user.sendOn()
  await user.openAsHandler(it, 'views/wcsq/Apply')
  // These are the extras of the page the handler has just opened. Reusing them makes viewflag the
  // only difference between the two rounds.
  const { extras } = stack[0]!
  for (const viewflag of [true, false]) {
    it.open('views/wcsq/Apply', { ...extras, viewflag })
    await user.settled()
    expect([user.inReach('nextbtn'), user.inReach('saveinfobtn')].map(Boolean)).toEqual([viewflag, viewflag])
  }
})

/**
 * The box names the field that is edited later to find out whether the form accepts input.
 */
const trip = { path: 'views/qelccsq/Apply', values: { trip_area: '宁波' }, box: 'trip_area' }
const caring = {
  path: 'views_wf2/qellove/Apply',
  values: { suggest_dep_name: '财务部', suggest_memo: '加班餐' },
  box: 'suggest_memo',
}

/** From now on the headers of requests lack their creator. */
function withoutCreator() {
  // The previous fetch is kept because the replacement calls it; calling globalThis.fetch inside
  // would recurse without end.
  const serve = globalThis.fetch
  globalThis.fetch = async (url, init) => {
    const answer = await serve(url, init)
    // Other answers are passed on before their body is touched, as a body can be read only once.
    if (!String(url).endsWith('flow/info')) return answer
    const body = (await answer.json()) as { executedModel: object }
    return Response.json({ ...body, executedModel: { ...body.executedModel, creator_employee_id: null } })
  }
}

test.each([
  ['an approver whose steps got lost', trip, 'A002', (it: Phone) => it.setResponse('flow/buttons', 'lose')],
  ['the applicant of a request without its creator', trip, 'A001', withoutCreator],
  ['whoever has a request as a to-do whose page asks for no steps', caring, 'A002', () => {}],
])('%s is not taken for a reader', async (_, { path, values, box }, account, given) => {
  const it = await phone()
  await user.openNew(it, path)
  await user.saveNew(values)
  const { instanceid, buzpkid, version } = flowOf(it.backend, path)!.flows.instances.at(-1)!
  // The applicant opens the request as their own, without a to-do id; the approvers get one.
  const handles = account !== 'A001'
  await it.signIn(account)
  // The condition is set up after signing in and before the page opens, so saving the request
  // isn't affected by it.
  given(it)
  it.open(path, {
    buzPKID: buzpkid,
    flow_instanceid: instanceid,
    flow_versionid: version.id,
    ...(handles && { flow_todolistid: 7 }),
  })
  await user.settled()
  await user.fill({ [box]: '更正' })
  // The question about unsaved content proves that the edit counted as a change. It has to be
  // answered by the next line, so goBack isn't awaited.
  void goBack()
  await user.reply('还有内容没有保存', '继续填写')
})

/** The first has a lock, the second has none. */
test.each([
  [trip.path, trip.values, trip.box],
  ['views/qelwcsq/Apply', { out_area: '杭州', out_date: '2026-12-30', out_memo: '拜访客户' }, 'out_area'],
])('a withdrawn request takes no more changes from its approver: %s', async (path, values, box) => {
  const it = await phone()
  await user.openNew(it, path)
  await user.saveNew(values)
  await user.sendOn()
  const request = await user.openAsHandler(it, path, path.replace('views/', ''))
  await user.fill({ [box]: '温州' })
  // The first step that was passed is the target of the rollback, which takes the request back to
  // its start.
  const [first] = request.passed
  const target = { RollbackActID: first!.step.act_id, RollbackAct_InstanceID: first!.act_instanceid }
  // The rollback goes straight to the backend, so the open page still shows the approver an
  // editable form with an unsaved change.
  it.backend.flows.views.process(
    { instanceid: request.instanceid, beenrollback: true, ...target } as never,
    request.creator,
  )
  await user.press('saveinfobtn')
  await user.reply('单据已在别处办理，现为“退回”，不能再修改')
  // The save must find out about the new status before it writes: no update is sent, and
  // afterwards the save button is gone.
  expect(it.bodies('record/update')).toEqual([])
  expect(user.inReach('saveinfobtn')).toBeUndefined()
})
