import { expect, test } from 'vitest'
import * as user from '../../../tests/forms'
import { phone, type ResponseMode } from '../../../tests/harness'
import { stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'

const list = 'WebAPI/api/WorkFlow/getMyWFList'
const step = 'WebAPI/api/WorkFlow/WorkFlowDeal'

const refused = () => Response.json({ success: false, mes: '您不能办理' })

/** A saved request whose next step is chosen but not yet sent. */
async function choosing(listMode: ResponseMode) {
  const it = await phone()
  await user.openNew(it, 'views/wcsq/Apply')
  await user.saveNew({ out_area: '杭州', out_date: '2026-12-30 09:00', out_memo: '拜访客户' })
  it.setResponse(list, listMode)
  await user.press('nextbtn')
  await user.settled()
  user.rowWith('', user.tickable)!.click()
  shown.toast = ''
  return it
}

test.each([
  ['refused', refused, [{ message: '您不能办理' }], ''],
  ['lost', 'lose', [], '网络不给力，请稍后重试'],
] as const)(
  'a first step that was %s is not taken for done because the list of drafts is late and lacks it',
  async (_, mode, dialogs, toast) => {
    const it = await choosing(() => new Promise(() => {}))
    it.setResponse(step, mode)
    await user.press('done')
    it.setResponse(list, () => Response.json({ mes: null, wfList: [] }))
    await expect.poll(() => it.bodies(step), { timeout: 5000 }).toHaveLength(1)
    await expect.poll(() => [shown.dialogs, shown.toast]).toMatchObject([dialogs, toast])
    expect(stack).toHaveLength(1)
  },
)

test('a first step whose answer was lost is recognised although the list of drafts was lost before', async () => {
  const it = await choosing('lose')
  it.setResponse(list, 'answer')
  it.setResponse(step, 'loseAnswer')
  await user.press('done')
  await user.reply('办理成功！')
  expect([stack.length, shown.toast]).toEqual([0, ''])
})

test("a legacy step that is refused is not mistaken for the user's other one on another device", async () => {
  const it = await choosing('answer')
  await user.press('done')
  await user.reply('办理成功！')
  await user.openAsHandler(it, 'views/wcsq/Apply')
  await user.press('nextbtn')
  await user.choose('bzpicker', '人事审批')
  const wfDealtList = [{ appDuserName: '王建国', appIdeaFlag: '5' }]
  it.setResponse('WebAPI/api/WorkFlow/GetWFDetailInfoNew', () => Response.json({ wfDealtList }))
  it.setResponse(step, refused)
  await user.finishStep({ person: '', says: '您不能办理' })
  expect(stack).toHaveLength(1)
})
