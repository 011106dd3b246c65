/*
 * Takes four request forms from filling in to the final approval, in both page sets. Each test
 * keeps one phone and so one demo server; only the signed-in user changes as the request passes
 * from the applicant to the approvers. `forms` supplies what differs between the forms, `handle`
 * opens the request for the next person and `decide` sends it on.
 */
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { answer, button, control, phone, type Phone } from './harness'

/**
 * Returns a function, so that the table below can hold it before any page is open; entries with
 * further steps call the result at once.
 */
const fill = (fields: Record<string, string>) => async () => {
  for (const [name, value] of Object.entries(fields)) await control(name).fill(value)
}

/** The forms of the first generation: what the applicant fills in, and how lists call the request. */
const forms: Record<string, { fills: () => Promise<void>; title: string; returns?: boolean }> = {
  'wcsq/Apply': {
    fills: fill({ out_area: '杭州', out_date: '2026-12-30T09:00', out_memo: '拜访客户' }),
    title: '外出申请',
    returns: false,
  },
  'xjsq/Apply': {
    async fills() {
      await control('rest_lx').click()
      await button('病假').click()
      await fill({ rest_start_date: '2026-12-28', rest_end_date: '2026-12-29' })()
    },
    title: '休假申请',
  },
  'hr/kqssApply': {
    async fills() {
      await control('dnpicker').click()
      await button('人事档案室').click()
      await fill({ SSKSSJ: '2026-12-01', SSJSSJ: '2026-12-20', in_sp_caption: '十二月考勤申诉' })()
    },
    title: '考勤申诉',
  },
  'finance/fybxApply': {
    async fills() {
      await fill({ in_sp_caption: '市场推广费报销' })()
      await control('xglc').click()
      await screen.getByRole('radio').first().click()
      await control('done').click()
    },
    title: '报销',
  },
}

/** Opens the newest request of the present user's to-do list. */
async function handle(it: Phone, name: string, title: string) {
  await it.signIn(name)
  it.open('views/toberead')
  await screen.getByRole('button', { name: title }).first().click()
}

async function decide(button: string, person?: string) {
  await control(button).click()
  if (person) await screen.getByRole('radio', { name: person }).click()
  // The last step names no person, and its page may offer either of these buttons.
  await control('done').or(control('finish')).click()
  await answer('办理成功！')
}

const cases = Object.keys(forms).flatMap((page) => ['views', 'views_wf2'].map((set) => [set, page] as const))

test.each(cases)(
  '%s/%s goes through two approvers to its end, and once back where it can',
  async (set, page) => {
    const { fills, title, returns = true } = forms[page]!
    const it = await phone()
    it.open(`${set}/${page}`)
    await fills()
    await control('saveinfobtn').click()
    await expect.element(screen.getByRole('status').getByText('保存成功')).toBeVisible()
    await decide('nextbtn', '王建国')

    if (returns) {
      await handle(it, 'A002', title)
      await decide('backbtn', '陈晓雯')
      await handle(it, 'A001', title)
      await decide('nextbtn', '王建国')
    }
    await handle(it, 'A002', title)
    // Quotes, a backslash, a line break and a tag in one remark. The next approver must see the
    // tag as text; rendered as markup, it would leave nothing to find.
    await control('appIdea').fill('同意"\\\'\n<b>')
    // Spelled out because `decide` picks only a person, and here the next step has to be chosen
    // first.
    await control('nextbtn').click()
    await control('bzpicker').click()
    await button('人事审批').click()
    await screen.getByRole('radio', { name: '李静' }).click()
    await control('done').click()
    await answer('办理成功！')
    await handle(it, 'A007', title)
    await screen.getByRole('tab', { name: '办理情况' }).click()
    await expect.element(screen.getByText('<b>')).toBeVisible()
    await decide('overbtn')
  },
)
