import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { waiting } from '../backend/workflow/instance'
import { todoRow } from '../backend/workflow/views'
import { answer, button, control, phone, picture, type Phone } from './harness'

vi.mock(import('../src/platform/camera'), async (camera) => ({
  ...(await camera()),
  takePhoto: () => picture('proof.png'),
}))

type Set = 'views' | 'views_wf2'

const choose = (name: string, row: string) => async () => {
  await control(name).click()
  await button(row).click()
}

async function proof() {
  await screen.getByRole('tab', { name: '附件' }).click()
  await control('imageuploader').click()
  await button('拍照').click()
  await answer('上传成功')
}

/** What the applicant fills in, and what else he does before and after the first save. */
const forms: Record<
  string,
  {
    fields: Record<string, string>
    first?: () => Promise<void>
    proves?: () => Promise<void>
    approve?: string
  }
> = {
  'qelwcsq/Apply': { fields: { out_area: '杭州', out_date: '2026-12-30', out_memo: '拜访客户' } },
  'qelbfkqss/Apply': {
    fields: { bf_rq: '2026-12-24', lx_memo: '手机没有信号' },
    first: choose('dnpicker', '人事档案室'),
  },
  'qelccsq/Apply': { fields: { trip_area: '宁波', trip_date: '2026-12-28', trip_end_date: '2026-12-30' } },
  'qelbfxfss/Apply': {
    fields: { sq_rq: '2026-12-24', sq_yy: '客户临时外出' },
    first: choose('sq_lx', '协同拜访'),
  },
  'qelhr/kqssApply': {
    fields: { sskssj: '2026-12-01', ssjssj: '2026-12-20' },
    first: choose('dnpicker', '人事档案室'),
    approve: 'qelhr/kqssApprove',
  },
  'qelxjsq/Apply': {
    fields: { rest_start_date: '2026-12-28', rest_end_date: '2026-12-29', rest_memo: '家中有事' },
    first: choose('rest_lx', '年假'),
  },
  'qelsqxj/Apply': {
    fields: { bz: '已痊愈' },
    async first() {
      await control('xzxj').click()
      await screen.getByText('病假 2天').click()
      await control('done').click()
    },
    proves: proof,
  },
}

/** Opens the newest request as the to-do list of its present handler does. */
async function handle(it: Phone, set: Set, page: string) {
  const instance = it.backend.flows[set].instances.at(-1)!
  const turn = waiting(instance)[0]!
  await it.signIn(turn.person.employee_no)
  const item = todoRow(instance, turn)
  it.open(`${set}/${page}`, {
    buzPKID: item.buzpkid,
    flow_instanceid: item.instanceid,
    flow_versionid: item.flow_versionid,
    flow_bookmark: item.bookmark,
    flow_todolistid: item.todolistid,
    flow_id: item.flowid,
  })
}

async function send(person?: string) {
  await control('nextbtn').click()
  if (person) await screen.getByRole('radio', { name: person }).click()
  await control('done').click()
  await answer('办理成功！')
}

test.each(
  Object.keys(forms).flatMap((page) => (['views', 'views_wf2'] as Set[]).map((set) => [set, page] as const)),
)('%s/%s goes from its applicant through two approvers to its end, and once back', async (set, page) => {
  const { fields, first, proves, approve = page.replace('Apply', 'Examine') } = forms[page]!
  const it = await phone()
  const version = it.backend.versions.find(({ mobile_start_viewname }) => mobile_start_viewname === page)!
  const { status } = { status: () => it.backend.flows[set].instances.at(-1)!.status }

  it.open(`${set}/${page}`, { flow_versionid: version.id, flow_attach_savetype: 1 })
  await first?.()
  for (const [name, value] of Object.entries(fields)) await control(name).fill(value)
  await control('saveinfobtn').click()
  await answer('保存数据成功')
  await proves?.()
  await send('王建国')

  await handle(it, set, approve)
  await control('backbtn').click()
  await screen.getByRole('radio', { name: '陈晓雯' }).click()
  await control('done').click()
  await answer('办理成功！')
  expect(status()).toBe('退回')

  await handle(it, set, page)
  await send('王建国')
  await handle(it, set, approve)
  await control('appIdea').fill('同意"\\\'\n<b>')
  await control('nextbtn').click()
  await choose('bzpicker', '人事审批')()
  await screen.getByRole('radio', { name: '李静' }).click()
  await control('done').click()
  await answer('办理成功！')

  await handle(it, set, approve)
  await control('overbtn').click()
  await control('finish').click()
  await answer('结束成功！')
  expect(status()).toBe('结束')
  expect(it.bodies('flow/process').at(-2)).toMatchObject({ flow_commit: '同意"\\\'\n<b>', isagree: 'true' })
})
