import { expect, test } from 'vitest'
import * as user from '../../../tests/forms'
import { phone } from '../../../tests/harness'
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
  expect([isOpen(), !!user.inReach('gothis')]).toEqual([false, true])
  expect(user.screenText()).not.toContain('保存')

  // Without a lock of its own, the form stays open for its applicant, also if the steps couldn't be loaded.
  await it.signIn('A001')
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
  const { extras } = stack[0]!
  for (const viewflag of [true, false]) {
    it.open('views/wcsq/Apply', { ...extras, viewflag })
    await user.settled()
    expect([user.inReach('nextbtn'), user.inReach('saveinfobtn')].map(Boolean)).toEqual([viewflag, viewflag])
  }
})
