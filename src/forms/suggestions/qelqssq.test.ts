/*
 * Checks the free-form request first through the shared save test, then as one flow that is handed
 * on, sent back, handed on again and ended. Both use `sendTo`, which needs the same post twice: in
 * the search, and as the person who finishes the step.
 */
import { expect, test } from 'vitest'
import * as user from '../../../tests/forms'
import { phone } from '../../../tests/harness'

const sendTo = (post: string) => async () => {
  await user.press('nextbtn')
  await user.fill({ in_zj: post })
  await user.press('seach')
  await user.finishStep({ person: post })
}

const zdysq = '申请借用会议室的投影仪'
const fills = { zdysq, flow_archname: '人事档案室' }

user.testSaves({
  'qelqssq/Apply': { fills, arrives: user.started({ zdysq }), sends: sendTo('会计') },
})

test('a free flow goes to the post that each handler names, back, and to its end', async () => {
  const it = await phone()
  const path = 'views/qelqssq/Apply'
  await user.openNew(it, path)
  await user.saveNew(fills)
  await sendTo('会计')()
  await user.openAsHandler(it, path)
  await sendTo('人事专员')()
  await user.openAsHandler(it, path)
  await user.takeStep('backbtn', { person: '陈晓雯' })
  const request = await user.openAsHandler(it, path)
  expect(request.present.turns[0]?.person.employee_name).toBe('陈晓雯')
  await sendTo('会计')()
  await user.openAsHandler(it, path)
  await user.takeStep('freeOver', { says: '流程结束成功！' })
  // `request` was read before this step, so the check relies on it following later changes.
  expect(request.status).toBe('结束')
  expect(it.bodies('flow/freebuttons').at(-1)).toEqual({ instanceid: request.instanceid })
  // The free flow asks for buttons of its own, so the ordinary request must not occur even once.
  expect(it.bodies('flow/buttons')).toEqual([])
})
