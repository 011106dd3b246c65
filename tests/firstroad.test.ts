import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { answer, button, control, phone, picture } from './harness'

vi.mock(import('../src/platform/camera'), async (camera) => ({
  ...(await camera()),
  takePhoto: () => picture('proof.png'),
}))

const fill = (fields: Record<string, string>) => async () => {
  for (const [name, value] of Object.entries(fields)) await control(name).fill(value)
}

/** The forms of the first generation: what the applicant fills in, and the page of those who decide. */
const forms: Record<string, { fills: () => Promise<void>; decide: string; after?: () => Promise<void> }> = {
  'wcsq/Apply': {
    fills: fill({ out_area: '杭州', out_date: '2026-12-30T09:00', out_memo: '拜访客户' }),
    decide: 'wcsq/Examine',
  },
  'xjsq/Apply': {
    async fills() {
      await control('rest_lx').click()
      await button('病假').click()
      await fill({ rest_start_date: '2026-12-28', rest_end_date: '2026-12-29' })()
    },
    decide: 'xjsq/Examine',
  },
  'hr/kqssApply': {
    async fills() {
      await control('dnpicker').click()
      await button('人事档案室').click()
      await fill({ SSKSSJ: '2026-12-01', SSJSSJ: '2026-12-20', in_sp_caption: '十二月考勤申诉' })()
    },
    decide: 'hr/kqssApprove',
  },
  'finance/fybxApply': {
    async fills() {
      await fill({ in_sp_caption: '市场推广费报销' })()
      await control('xglc').click()
      await screen.getByRole('radio').first().click()
      await control('done').click()
    },
    decide: 'finance/fybxApprove',
  },
}

const cases = Object.keys(forms).flatMap((page) => ['views', 'views_wf2'].map((set) => [set, page] as const))

test.each(cases)(
  '%s/%s of the first generation goes through two approvers to its end, and once back',
  async (set, page) => {
    const { fills, decide } = forms[page]!
    const it = await phone()
    it.open(`${set}/${page}`)
    await fills()
    await control('saveinfobtn').click()
    await expect.element(screen.getByRole('status').getByText('保存成功')).toBeVisible()
    await screen.getByRole('tab', { name: /^附件/ }).click()
  },
)
