/*
 * Drives the two stock pages of this form pair through a simulated phone: `Apply`, where periods
 * get their chains and products, and `Apply2`, where a day's figures and remark are reported. Each
 * test makes its own phone, acts through the `user` helpers, and then checks the writes sent, the
 * rows in the backend's tables or what the screen shows. `setResponse` changes how a service
 * answers from that point on, so its place between two steps decides which request is refused or
 * lost. The later tests of remarks depend on saves made earlier on the same page, because the page
 * remembers remarks by day.
 */
import { describe, expect, test } from 'vitest'
import * as user from '../../../tests/forms'
import { added, called, expectWrites, mine, newest, picked, stored } from '../../../tests/forms'
import { phone, type Phone } from '../../../tests/harness'
import { today } from '../../core/utils/dates'
import { goBack } from '../../pages/back'
import { stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'

const lsmc = '杭州市第一人民医院'

// The same steps run against both page sets, so a difference between the sets shows up as one
// failing case.
test.each(['views', 'views_wf2'])('rows belong to the chosen period, and go with it, in %s', async (set) => {
  const it = await phone()
  await user.openNew(it, `${set}/qelmyjxc/Apply`)
  await user.press('addchanp')
  await user.reply('请选择周期之后再添加。')

  const period = { zq: '元旦档', kssj: '2027-01-01', jssj: '2027-01-07' }
  // The period must go out with the user's own station, which the page adds from the record; the
  // user fills in just the name and the two dates.
  await expectWrites(
    it,
    added('oa_xs_jxcsz', { oa_xs_jxcsz_id: 0, ...period, station_id: mine('station_id') }),
    async () => {
      await user.press('addzq')
      await user.fill(period)
      await user.press('savezq')
    },
  )

  // A period with nothing filled in is accepted too, and its card then shows a placeholder instead
  // of a name.
  await user.press('addzq')
  await user.press('savezq')
  await expect.poll(user.screenText).toContain('未填写 删除')

  // The row must be stored under the period chosen here, not under the one just added. `stored`
  // looks up the key by the period's name.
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
  // The last four columns of the row are hidden fields of the list, sent empty although the user
  // never sees them.
  await expectWrites(it, added('oa_xs_jxcsz_dtl', row), async () => {
    await user.press('addchanp')
    await user.fill({ lsmc: picked(lsmc), cp_name: '复方丹参片', ...figures })
    await user.press('save')
  })
  await expect.poll(user.screenText).toContain(lsmc)

  // With the list refused, no new rows can replace the old ones. The rows of the previous period
  // must still go, or they would appear to belong to the one now chosen.
  it.setResponse('record/list', 'refuse')
  await user.choose('zqpicker', '本档期')
  await expect.poll(user.screenText).not.toContain(lsmc)
})

test.each(['views', 'views_wf2'])('a deleted period takes no more rows, in %s', async (set) => {
  const it = await phone()
  await user.openNew(it, `${set}/qelmyjxc/Apply`)
  await user.choose('zqpicker', '本档期')
  // The row is opened while its period still exists, so the check before adding passes. The
  // deletion that follows can be noticed only by the check that runs on saving.
  await user.press('addchanp')
  await user.fill({ sykc: '120' })
  const card = user.visibleElements('article').find(({ innerText }) => innerText.startsWith('本档期'))
  card!.querySelector<HTMLElement>('.delbtn')!.click()
  await user.settled()
  // The empty list means that the save may send no write at all.
  await expectWrites(it, [], async () => {
    await user.press('save')
    await user.reply('请选择周期之后再添加。')
  })
  await user.press('concel')

  // After an add the periods are listed again, and the answer gets lost.
  await user.press('addzq')
  // The lost answer leaves the period list without a loaded state, in which a deletion can't be
  // recognised. The next add must therefore load the periods again before it decides.
  it.setResponse('record/list', 'lose')
  await user.press('savezq')
  it.setResponse('record/list', 'answer')
  await user.press('addchanp')
  await user.reply('请选择周期之后再添加。')
  // The deleted period stays chosen, and its rows stay on the screen.
  expect(user.screenText()).toContain('板蓝根颗粒')

  // Choosing a period that still exists lifts the block, which shows in the row's save button
  // being within reach.
  await user.choose('zqpicker', '上一档期')
  await user.press('addchanp')
  expect(user.inReach('save')).toBeDefined()
})

test('a post without periods is told so, and not that they failed to load', async () => {
  const it = await phone()
  // Empties the backend's table in place, so the request succeeds with no rows. The picker must
  // then open as an empty choice.
  it.backend.tables.rows('oa_xs_jxcsz').splice(0)
  await user.openNew(it, 'views/qelmyjxc/Apply')
  await user.press('zqpicker')
  expect(shown.dialogs).toMatchObject([{ kind: 'choice', rows: [] }])
})

/**
 * The call expected for one row of a day. The row's own key is the part that varies: a row that
 * the server made is sent with its number, a new one with an empty string. The header's key is
 * that of the latest stored day.
 */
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
    // The header goes out with the proposed key, the remark, the user's station and the day.
    await expectWrites(it, header, () => user.saveNew({ kssj: today(), bz: '周末促销' }))
    // This proposes a fresh key, and the server returns the first one.
    await user.save()
    // The list allows adding and updating but not deleting.
    expect(user.visibleElements('.delbtn')).toEqual([])

    await expectWrites(it, figures('30', '12', '258', newest('oa_xs_jxc_dtl')), async () => {
      await user.press('填写')
      await user.fill({ brjh: '30', brdx: '12', brkc: '258' })
      await user.submitRow()
    })
    // A row added by hand has no key yet, hence the empty string in the expected call.
    await expectWrites(it, figures('5', '4', '771', ''), async () => {
      await user.press('addchanp')
      await user.fill({ brjh: '5', brdx: '4', brkc: '771' })
      await user.press('save')
    })
    // The pattern also fixes the order: the filled row with 258 comes before the added one with
    // 771, which appears once the list has been loaded again.
    await expect.poll(user.screenText).toMatch(/板蓝根颗粒.*258.*771/)

    // Another day clears the header's key, and without a key the list is empty.
    await user.fill({ kssj: '2020-01-01' })
    await expect.poll(user.screenText).not.toContain('板蓝根颗粒')
  },
)

/** Opens the daily report and saves these days with their remarks. */
async function saveDays(remarks: Record<string, string>) {
  // The days are saved one after another on a single page, so that page knows each of their
  // remarks afterwards. The phone is returned with the page still open on the last day; an empty
  // object just opens the page.
  const it = await phone()
  await user.openNew(it, 'views/qelmyjxc/Apply2')
  for (const [kssj, bz] of Object.entries(remarks)) await user.saveNew({ kssj, bz })
  return it
}

/**
 * Turns the stored days into an object from day to remark. If a day had two rows, the later one
 * would win, so tests that care about a day stored twice can't rely on this.
 */
const storedRemarks = ({ backend }: Phone) =>
  Object.fromEntries(backend.tables.rows('oa_xs_jxc').map(({ up_date, bz }) => [up_date, bz]))

describe('the remark of a day', () => {
  const [first, second, third] = [today(), '2026-01-05', '2026-01-06']
  const discard = '还有内容没有保存，确定放弃吗？'

  test('comes back with it, and shows on no other day', async () => {
    const it = await saveDays({ [first]: '周末促销', [second]: '暴雨' })
    // The walk mixes saved days, a day never saved and no day at all. No question may interrupt
    // it, because the box holds just what is remembered for the day shown, or nothing.
    for (const [kssj, bz] of [
      [first, '周末促销'],
      [third, ''],
      [second, '暴雨'],
      ['', ''],
      [first, '周末促销'],
    ] as const) {
      await user.fill({ kssj })
      expect(user.valueShown('bz')).toBe(bz)
    }
    // The walk ended on the first day, so this saves that day again with its own remark. The third
    // day is then saved with an empty box. The stored remarks show that neither save carried a
    // remark to another day.
    await user.save()
    await user.saveNew({ kssj: third })
    expect(storedRemarks(it)).toEqual({ [first]: '周末促销', [second]: '暴雨', [third]: '' })
  })

  test('stays stored when the day is saved on a page that does not know it', async () => {
    const it = await saveDays({ [first]: '周末促销' })
    // A fresh page starts with no remembered remarks, so the day is sent with an empty remark. The
    // stored one is expected to survive that.
    await user.openNew(it, 'views/qelmyjxc/Apply2')
    await user.saveNew({ kssj: first })
    expect(storedRemarks(it)).toEqual({ [first]: '周末促销' })
  })

  test('is sent empty once the user has cleared it, and stays so on the page', async () => {
    const it = await saveDays({ [first]: '周末促销' })
    await user.fill({ kssj: second })
    // Choosing the first day brings its remark back, and the empty value then clears it.
    await user.saveNew({ kssj: first, bz: '' })
    // A save makes two procedure calls, one for the key and one for the header, so the last body
    // is the header's. The request is checked and not the stored row, since the test above expects
    // an empty remark to leave the stored one alone.
    expect(it.bodies('function/procedure').at(-1)).toMatchObject({
      FucParms: expect.arrayContaining([{ FieldName: 'in_bz', DBType: 'varchar', FieldValue: '' }]),
    })
    await user.fill({ kssj: second })
    await user.fill({ kssj: first })
    expect(user.valueShown('bz')).toBe('')
  })

  test('is not replaced or left behind unsaved without a question', async () => {
    const it = await saveDays({ [first]: '周末促销' })
    // The first day is already saved with a remark, so the changed text belongs to it and can't
    // move on to the second day. That is why the page asks.
    await user.fill({ bz: '暴雨', kssj: second })
    await user.reply(discard, '继续填写')
    // Declining puts the old date back. The key was not touched yet, so the rows of the first day
    // remain listed as well.
    expect([user.valueShown('kssj'), user.valueShown('bz')]).toEqual([first, '暴雨'])
    expect(user.screenText()).toContain('板蓝根颗粒')
    await user.fill({ kssj: second })
    await user.reply(discard, '放弃')
    expect(user.valueShown('bz')).toBe('')

    // A remark can be typed before its day is chosen.
    await user.fill({ bz: '盘点', kssj: third })
    expect(user.valueShown('bz')).toBe('盘点')
    // The first day has a remark of its own, which the typed one would replace, so this time the
    // text can't simply stay.
    await user.fill({ kssj: first })
    await user.reply(discard, '放弃')
    await user.save()
    expect(storedRemarks(it)).toEqual({ [first]: '周末促销' })
  })

  test('stays in its box after a refused save, but may be stored with its day after a lost one', async () => {
    const it = await saveDays({})
    const key = { isSucceed: true, executedModel: '{"out_result":77}' }
    // Answers the request for a key with success and everything else with the given failure.
    // Without this split the save would stop at the missing key and never reach the header call
    // that the test is about.
    const failWith = (failure: object, init?: ResponseInit) =>
      it.setResponse('function/procedure', ({ body }) =>
        JSON.stringify(body).includes('getnewno') ? Response.json(key) : Response.json(failure, init),
      )
    failWith({ isSucceed: false, errorMsg: '服务器拒绝' })
    await user.fill({ kssj: first, bz: '盘点' })
    await user.press('saveinfobtn')
    await user.reply('保存失败请联系系统管理员')
    // A refusal proves that nothing was stored, so the day still counts as unsaved and the text
    // moves to the second day without a question.
    await user.fill({ kssj: second })
    expect(user.valueShown('bz')).toBe('盘点')

    // A gateway error leaves open whether the day was stored. The page then remembers the day with
    // an empty remark; the text in the box differs from that, so moving to the third day brings
    // the question.
    failWith({}, { status: 502 })
    await user.press('saveinfobtn')
    await user.fill({ kssj: third })
    await user.reply(discard, '继续填写')
    it.setResponse('function/procedure', 'answer')
    await user.save()
    expect(storedRemarks(it)).toEqual({ [second]: '盘点' })
  })
})

test('a remark is not dropped without a question, until it is saved', async () => {
  const it = await phone()
  const page = await user.openNew(it, 'views/qelmyjxc/Apply2')
  await user.fill({ kssj: today(), bz: '周末促销' })
  // Not awaited, because going back waits for the answer that the next line gives.
  void goBack()
  await user.reply('还有内容没有保存，确定放弃吗？', '继续填写')
  expect(stack).toEqual([page])
  await user.save()
  // Another day that is only looked at is nothing unsaved.
  await user.fill({ kssj: '2026-01-05' })
  // Awaiting is possible here because no question opens; a question would leave this line waiting
  // for a reply.
  await goBack()
  expect(stack).toEqual([])
})

test('a day is not saved without a key, and a refusal is shown', async () => {
  const it = await phone()
  await user.openNew(it, 'views/qelmyjxc/Apply2')
  // No day is chosen, but a key is still proposed, so the message is the one for a failed save and
  // not the one for a missing number.
  await user.press('saveinfobtn')
  await user.reply('保存失败请联系系统管理员')

  // Now the request for a key is refused as well. The save ends there, before the header call, so
  // no write is expected.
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
  // The times are part of the test: the choice must show the bare dates. The period is picked by
  // this text, but its rows are found through its key.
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
  // With the chain missing, the product keeps its label, so it can't be read as the name of a
  // chain.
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
  // One save needs two calls, the key and the header. A second save from the second tap would make
  // it four.
  expect(it.bodies('function/procedure')).toHaveLength(2)

  // The answer to the add carries the number of a row that is already listed. If the new row took
  // it as its key, it would stand in for that row.
  const out_id = it.backend.tables.rows('oa_xs_jxc_dtl').at(-1)!.oa_xs_jxc_dtl_id
  it.setResponse('function/procedure', () =>
    Response.json({ isSucceed: true, executedModel: JSON.stringify({ out_id }) }),
  )
  await user.press('addchanp')
  await user.fill({ brkc: '771' })
  // The lost reload keeps the server from correcting the list, so a wrongly replaced row would
  // stay visible as missing.
  it.setResponse('function/list', 'lose')
  await user.press('save')
  expect(user.screenText()).toContain('板蓝根颗粒')
})
