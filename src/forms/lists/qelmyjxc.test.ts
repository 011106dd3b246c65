/*
 * Plays one session on the form in both page sets: adding a row is refused until a period is
 * chosen, a period is created, a row is saved under another one, and choosing a third must take
 * that row off the screen.
 */
import { expect, test } from 'vitest'
import * as user from '../../../tests/forms'
import { added, expectWrites, mine, picked, stored } from '../../../tests/forms'
import { phone } from '../../../tests/harness'

const lsmc = '杭州市第一人民医院'

test.each(['views', 'views_wf2'])('rows belong to the chosen period, and go with it, in %s', async (set) => {
  const it = await phone()
  await user.openNew(it, `${set}/qelmyjxc/Apply`)
  await user.press('addchanp')
  await user.reply('请选择周期之后再添加。')

  const period = { zq: '元旦档', kssj: '2027-01-01', jssj: '2027-01-07' }
  await expectWrites(
    it,
    added('oa_xs_jxcsz', { oa_xs_jxcsz_id: 0, ...period, station_id: mine('station_id') }),
    async () => {
      await user.press('addzq')
      await user.fill(period)
      await user.press('savezq')
    },
  )

  await user.choose('zqpicker', '秋季档')
  const figures = { sykc: '120', bydxlmb: '300', hdljjg: '80' }
  // The row is tied to its period by oa_xs_jxcsz_id alone; the period's own name and days go out
  // blank.
  const row = {
    oa_xs_jxcsz_dtl_id: 0,
    oa_xs_jxcsz_id: stored('oa_xs_jxcsz', 'oa_xs_jxcsz_id', { zq: '秋季档' }),
    lsmc,
    lsmc_id: stored('xs_unit', 'unit_id', { unit_name: lsmc }),
    cp_name: '复方丹参片',
    cp_id: expect.stringMatching(/^\d+$/),
    ...figures,
    zq: '',
    kssj: '',
    jssj: '',
    station_id: '',
  }
  await expectWrites(it, added('oa_xs_jxcsz_dtl', row), async () => {
    await user.press('addchanp')
    await user.fill({ lsmc: picked(lsmc), cp_name: '复方丹参片', ...figures })
    await user.press('save')
  })
  await expect.poll(user.screenText).toContain(lsmc)

  // With the list refused no new rows can arrive, so the old one disappears only if changing the
  // period clears it.
  it.treat('record/list', 'refuse')
  await user.choose('zqpicker', '冬季档')
  await expect.poll(user.screenText).not.toContain(lsmc)
})
