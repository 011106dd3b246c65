/*
 * Walks each request in `forms` through its whole life, once per view set: the applicant saves and
 * sends it, the first approver returns it unless it is `oneWay`, and the second ends it. The table
 * holds what differs between the forms, while the test body keeps one fixed order: `first`,
 * `fields`, save, `after`, send. The status is read from the last instance of the set's flows, so
 * the request under test has to stay the newest one.
 */
import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { answer, button, control, handle, phone, picture } from './harness'

// Spreads the real module first, so that only `takePhoto` is replaced.
vi.mock(import('../src/platform/camera'), async (camera) => ({
  ...(await camera()),
  takePhoto: () => picture('proof.png'),
}))

type Set = 'views' | 'views_wf2'

/**
 * Returns a function instead of acting at once, so that the table can hold it as `first`. Called
 * inside another step it needs a second pair of brackets, as in `budget`.
 */
const choose = (name: string, row: string) => async () => {
  await control(name).click()
  await button(row).click()
}

/** Chooses a row on a picker's page. */
async function pick(name: string, row: string) {
  await control(name).click()
  // Layers below the open picker are inert. Leaving them out keeps a row from being confused with
  // the same text on the page underneath.
  await screen.getByCSS('.layer:not([inert])').getByText(row).click()
  await control('done').click()
}

async function budget() {
  // getMonth counts from 0, and the month has no leading zero: a day in March 2026 gives 2026年3月.
  await choose('cw_period_name', `${new Date().getFullYear()}年${new Date().getMonth() + 1}月`)()
  await pick('depselect', '浙江省区')
}

/** Adds a row under a saved request. */
const adds =
  (
    list: string,
    [add, save]: [string, string],
    picks: Record<string, string>,
    fields: Record<string, string>,
  ) =>
  async () => {
    await screen.getByRole('tab', { name: list }).click()
    await control(add).click()
    // Pickers come before text boxes, in the order in which the table lists them. Each picker is
    // closed through `done` before the next one is opened.
    for (const [name, row] of Object.entries(picks)) await pick(name, row)
    for (const [name, value] of Object.entries(fields)) await control(name).fill(value)
    await control(save).click()
    // Holds the step until the add button shows, since `send` follows directly.
    await expect.element(control(add)).toBeVisible()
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
    after?: () => Promise<void>
    /**
     * The approver's page, needed where replacing Apply with Examine gives the wrong path:
     * qelhr/kqssApply would become qelhr/kqssExamine.
     */
    approve?: string
    /** Whether nobody can send the request back. */
    oneWay?: boolean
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
    after: proof,
  },
  'qelfysq/Apply': {
    fields: {},
    first: budget,
    after: adds(
      '费用明细',
      ['addchanp', 'save'],
      { kmmxselect: '陈列费' },
      { apply_num: '3', apply_dj: '0.7', apply_je: '2.1' },
    ),
  },
  'qelfyft/Apply': {
    fields: {},
    first: budget,
    after: adds(
      '分摊明细',
      ['addchanp', 'save'],
      { depdtlselect: '市场部', kmmxselect: '培训费' },
      { fee_ft_je: '100' },
    ),
  },
  'qelclfbx/Apply': {
    fields: { trip_no: 'BX-001' },
    async first() {
      await budget()
      await pick('kmmxselect', '差旅费')
      await choose('dnpicker', '浙江档案室')()
    },
    after: adds(
      '行程明细',
      ['adddxfa', 'adddxfasave'],
      {},
      { start_date: '2026-12-20', end_date: '2026-12-22', trip_fee: '238.5' },
    ),
  },
  'qelfeepay/Apply': {
    fields: {},
    after: adds(
      '单据明细',
      ['addchanpdj', 'djsave'],
      {},
      { dj_lx: '合同', use_memo: '会议场地', ht_je: '3000.5' },
    ),
  },
  'qelfybx/Apply': {
    fields: { wipe_memo: '订货会已经结束' },
    // `pick` acts as soon as it is called, unlike `choose`, so it is wrapped to keep it from
    // running while the table is built.
    first: () => pick('xglc', '浙江省区订货会费用申请'),
    after: adds(
      '支付明细',
      ['addfeiy', 'new-savebtn'],
      {},
      { pay_flag: '银行转账', bank_name: '工商银行', pay_je: '1860.5' },
    ),
  },
  'qeljksq/Apply': {
    fields: { yj_memo: '预借会议场地费' },
    after: adds(
      '借资明细',
      ['addchanp', 'save'],
      { khdwlxselect: '三级医院' },
      { yj_je: '800', khdw: '杭州市第一人民医院' },
    ),
    oneWay: true,
  },
}

async function send(person?: string) {
  await control('nextbtn').click()
  if (person) await screen.getByRole('radio', { name: person }).click()
  await control('done').click()
  await answer('办理成功！')
}

// Pairs each form with both sets, so qelwcsq/Apply runs as views/qelwcsq/Apply and as
// views_wf2/qelwcsq/Apply.
test.each(
  Object.keys(forms).flatMap((page) => (['views', 'views_wf2'] as Set[]).map((set) => [set, page] as const)),
)('%s/%s goes from its applicant through two approvers to its end, and once back', async (set, page) => {
  const { fields, first, after, approve = page.replace('Apply', 'Examine'), oneWay } = forms[page]!
  const it = await phone()
  const version = it.backend.versions.find(({ mobile_start_viewname }) => mobile_start_viewname === page)!
  // A function, because the status changes along the way and has to be read anew at each check.
  const { status } = { status: () => it.backend.flows[set].instances.at(-1)!.status }

  it.open(`${set}/${page}`, { flow_versionid: version.id, flow_attach_savetype: 1 })
  await first?.()
  for (const [name, value] of Object.entries(fields)) await control(name).fill(value)
  await button('保存').click()
  await answer('保存数据成功')
  await after?.()
  await send('王建国')

  await handle(it, set, approve)
  // The detour ends where it began, with the request at the first approver, so the steps below are
  // the same with or without it.
  if (!oneWay) {
    await control('backbtn').click()
    await screen.getByRole('radio', { name: '陈晓雯' }).click()
    await control('done').click()
    await answer('办理成功！')
    expect(status()).toBe('退回')

    await handle(it, set, page)
    await send('王建国')
    await handle(it, set, approve)
  }
  // Quotes, a backslash, a line break and a tag would reveal any escaping or loss on the way to
  // the server; the last line expects them back unchanged.
  await control('appIdea').fill('同意"\\\'\n<b>')
  await control('nextbtn').click()
  await choose('bzpicker', '省区经理审批')()
  await screen.getByRole('radio', { name: '周敏' }).click()
  await control('done').click()
  await answer('办理成功！')

  await handle(it, set, approve)
  await control(oneWay ? 'nextbtn' : 'overbtn').click()
  await control('finish').click()
  await answer('结束成功！')
  expect(status()).toBe('结束')
  // The last body belongs to the step that ended the request, so the one before it carries the
  // first approver's comment.
  expect(it.bodies('flow/process').at(-2)).toMatchObject({ flow_commit: '同意"\\\'\n<b>', isagree: 'true' })
})
