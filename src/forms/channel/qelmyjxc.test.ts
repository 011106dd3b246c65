import { expect, test } from 'vitest'
import * as user from '../../../tests/forms'
import { added, called, expectWrites, mine, newest, picked, stored } from '../../../tests/forms'
import { phone } from '../../../tests/harness'
import { today } from '../../core/utils/dates'
import { goBack } from '../../pages/back'
import { stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'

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

  await user.press('addzq')
  await user.press('savezq')
  await expect.poll(user.screenText).toContain('未填写 删除')

  await user.choose('zqpicker', '上一档期')
  const figures = { sykc: '120', bydxlmb: '300', hdljjg: '80' }
  const row = {
    oa_xs_jxcsz_dtl_id: 0,
    oa_xs_jxcsz_id: stored('oa_xs_jxcsz', 'oa_xs_jxcsz_id', { zq: '上一档期' }),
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

  it.setResponse('record/list', 'refuse')
  await user.choose('zqpicker', '本档期')
  await expect.poll(user.screenText).not.toContain(lsmc)
})

test('a post without periods is told so, and not that they failed to load', async () => {
  const it = await phone()
  it.backend.tables.rows('oa_xs_jxcsz').splice(0)
  await user.openNew(it, 'views/qelmyjxc/Apply')
  await user.press('zqpicker')
  expect(shown.dialogs).toMatchObject([{ kind: 'choice', rows: [] }])
})

const figures = (brjh: string, brdx: string, brkc: string, key: unknown) =>
  called('pro_oa_xs_jxc_dtl_edit', {
    in_oa_xs_jxc_dtl_id: ['integer', key],
    in_oa_xs_jxc_id: ['varchar', newest('oa_xs_jxc')],
    in_brjh: ['integer', brjh],
    in_brdx: ['varchar', brdx],
    in_brkc: ['varchar', brkc],
  })

test.each(['views', 'views_wf2'])(
  'a day is reported under the key that the server returns, in %s',
  async (set) => {
    const it = await phone()
    await user.openNew(it, `${set}/qelmyjxc/Apply2`)
    await user.press('addchanp')
    await user.reply('请先选择上报日期并保存')

    const header = called('pro_oa_xs_jxc_edit', {
      in_oa_xs_jxc_id: ['integer', newest('oa_xs_jxc')],
      in_bz: ['varchar', '周末促销'],
      in_employee_stationid: ['integer', mine('station_id')],
      in_up_date: ['varchar', today()],
    })
    await expectWrites(it, header, () => user.saveNew({ kssj: today(), bz: '周末促销' }))
    // This proposes a fresh key, and the server returns the first one.
    await user.save()
    expect(user.visibleElements('.delbtn')).toEqual([])

    await expectWrites(it, figures('30', '12', '258', newest('oa_xs_jxc_dtl')), async () => {
      await user.press('填写')
      await user.fill({ brjh: '30', brdx: '12', brkc: '258' })
      await user.submitRow()
    })
    await expectWrites(it, figures('5', '4', '771', ''), async () => {
      await user.press('addchanp')
      await user.fill({ brjh: '5', brdx: '4', brkc: '771' })
      await user.press('save')
    })
    await expect.poll(user.screenText).toMatch(/板蓝根颗粒.*258.*771/)

    await user.fill({ kssj: '2020-01-01' })
    await expect.poll(user.screenText).not.toContain('板蓝根颗粒')
  },
)

test('a remark goes with its day, but not without a question while it is unsaved', async () => {
  const it = await phone()
  await user.openNew(it, 'views/qelmyjxc/Apply2')
  await user.saveNew({ bz: '周末促销', kssj: today() })
  await user.fill({ bz: '暴雨', kssj: '2026-01-05' })
  await user.reply('还有内容没有保存，确定放弃吗？', '继续填写')
  await user.save()
  await user.saveNew({ kssj: '2026-01-05' })
  const days = it.backend.tables.rows('oa_xs_jxc')
  expect(days.map(({ up_date, bz }) => [up_date, bz])).toEqual([
    [today(), '暴雨'],
    ['2026-01-05', ''],
  ])
})

test('a remark is not dropped without a question, until it is saved', async () => {
  const it = await phone()
  const page = await user.openNew(it, 'views/qelmyjxc/Apply2')
  await user.fill({ kssj: today(), bz: '周末促销' })
  void goBack()
  await user.reply('还有内容没有保存，确定放弃吗？', '继续填写')
  expect(stack).toEqual([page])
  await user.save()
  await goBack()
  expect(stack).toEqual([])
})

test('a day is not saved without a key, and a refusal is shown', async () => {
  const it = await phone()
  await user.openNew(it, 'views/qelmyjxc/Apply2')
  await user.press('saveinfobtn')
  await user.reply('保存失败请联系系统管理员')

  it.setResponse('function/procedure', 'refuse')
  await expectWrites(it, [], async () => {
    await user.fill({ kssj: today() })
    await user.press('saveinfobtn')
    await user.reply('没有取得单据编号')
  })
})

test('a period without a name is listed by its dates', async () => {
  const it = await phone()
  const period = it.backend.tables.find('oa_xs_jxcsz', 'zq', '本档期')!
  Object.assign(period, { zq: null, kssj: '2027-01-01T00:00:00', jssj: '2027-01-07T00:00:00' })
  await user.openNew(it, 'views/qelmyjxc/Apply')
  await user.choose('zqpicker', '2027-01-01 至 2027-01-07')
  await expect.poll(user.screenText).toContain('板蓝根颗粒')
})

test('a product does not take the place of a missing chain', async () => {
  const it = await phone()
  const period = it.backend.tables.find('oa_xs_jxcsz', 'zq', '本档期')!
  for (const row of it.backend.tables.rows('oa_xs_jxcsz_dtl'))
    if (row.oa_xs_jxcsz_id === period.oa_xs_jxcsz_id) row.lsmc = null
  await user.openNew(it, 'views/qelmyjxc/Apply')
  await user.choose('zqpicker', '本档期')
  await expect.poll(user.screenText).toContain('产品 板蓝根颗粒')
})

test('a double tap saves one day, and a new row replaces no other', async () => {
  const it = await phone()
  await user.openNew(it, 'views/qelmyjxc/Apply2')
  await user.fill({ kssj: today() })
  const button = user.inReach('saveinfobtn')!
  button.click()
  button.click()
  await user.reply('保存成功')
  expect(it.bodies('function/procedure')).toHaveLength(2)

  const out_id = it.backend.tables.rows('oa_xs_jxc_dtl').at(-1)!.oa_xs_jxc_dtl_id
  it.setResponse('function/procedure', () =>
    Response.json({ isSucceed: true, executedModel: JSON.stringify({ out_id }) }),
  )
  await user.press('addchanp')
  await user.fill({ brkc: '771' })
  it.setResponse('function/list', 'lose')
  await user.press('save')
  expect(user.screenText()).toContain('板蓝根颗粒')
})
