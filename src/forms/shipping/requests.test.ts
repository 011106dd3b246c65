/*
 * Plays shipping requests through the applicant's and the approvers' pages, against a backend
 * whose tables and received bodies can be inspected. The steps of a test build on each other: a
 * refusal shows what is still missing, the next step supplies it, and later handlers find what
 * earlier ones stored. Their order therefore matters.
 */
import { expect, test } from 'vitest'
import * as user from '../../../tests/forms'
import { phone } from '../../../tests/harness'
import { stack } from '../../pages/pages'

/**
 * A figure of '0' counts as filled in, so these values satisfy the credit checks.
 */
const figures = {
  zxxh: '0',
  sum_ysk: '0',
  cht_ysk: '0',
  c60_ysk: '0',
  c90_ysk: '0',
  fh_memo: '无',
  fk_fs: '现款',
}
const basics = { unit_name: '仁和药店', fh_address: '文三路', fhd_no: 'HT-7' }
const order = { t_cp_name: '感冒灵颗粒', fh_sq_num: '3' }

/**
 * The default button saves the record; steps that try to move on pass 'nextbtn' instead.
 */
async function refused(message: string, button = 'SaveMainbtn') {
  await user.press(button)
  await user.reply(message)
}

test('of the approvers only the head of the commerce section changes a request', async () => {
  const it = await phone()
  const path = 'views/qelxsfh/Apply'
  await user.openNew(it, path)
  await refused('档案编号不能为空！')
  await user.fill({ ...basics, flow_archname: '公司档案室', flow_title: '加急发货' })
  await user.fill({ unit_name: '仁和药店' })
  expect(user.valueShown('flow_title'), 'the same unit again').toBe('加急发货')
  // The detour over another unit is needed: choosing the one already set left the typed title
  // alone, while a real change replaces it with a proposed one.
  await user.fill({ unit_name: '同春药店' })
  await user.fill({ unit_name: '仁和药店' })
  await refused('超60天应收款不能为空！')
  await user.saveNew(figures, 'SaveMainbtn')
  // Only the first save sends the title.
  await user.fill({ unit_name: '同春药店' })
  // The unit is 同春药店 by now, yet the title still names the one chosen before the save.
  expect(user.valueShown('flow_title')).toBe('仁和药店的发货申请')
  await user.fill({ unit_name: '仁和药店' })
  await refused('请填写订单明细！', 'nextbtn')
  await user.addRow('订货', order)
  await user.sendOn('王建国')

  await user.openAsHandler(it, path)
  // The record is locked because this step isn't 商务科长审批. Rows have a lock of their own, so a line
  // can still be added below.
  expect(user.inReach('SaveMainbtn')).toBeUndefined()
  await user.addRow('订货', { ...order, fh_sq_num: '5' })
  await user.press('addchanp')
  // The editor opens with the line just stored, quantity included, since approvers carry over
  // 'all'.
  expect([user.valueShown('t_cp_name'), user.valueShown('fh_sq_num')]).toEqual(['感冒灵颗粒', '5'])
  await user.press('concel')
  await user.sendOn('魏建平')

  const [request = {}] = it.backend.tables.rows('oa_fhd')
  const warehouse = { targetposid: 11, fh_address: '仁和药店总仓', fh_lxr: '刘大伟', fh_lxr_phone: '139' }
  // This changes the backend's own row. The same object is compared after later saves, so it must
  // stay that live row and not become a copy.
  Object.assign(request, { unit_main_code: 'KH1', ...warehouse })
  await user.openAsHandler(it, path)
  // Filling in the unit that is already set counts as no change, so its code and warehouse survive
  // the save.
  await user.saveNew({ unit_name: '仁和药店' }, 'SaveMainbtn')
  expect(request).toMatchObject({ unit_main_code: 'KH1', ...warehouse })
  await user.fill({ unit_name: '同春药店' })
  // The address came with the former unit's warehouse and was dropped with it, so the save is
  // refused until another is typed.
  await refused('收货地址不能为空！')
  await user.saveNew({ fh_address: '中山路' }, 'SaveMainbtn')
  expect(request, "another unit drops the former's code and warehouse").toMatchObject({
    unit_name: '同春药店',
    unit_main_code: '',
    targetposid: 0,
    fh_address: '中山路',
    fh_lxr: '',
    fh_lxr_phone: '',
  })
  await user.saveNew({ unit_name: '仁和药店' }, 'SaveMainbtn')
  expect(request, 'an address that was typed stays').toMatchObject({ fh_address: '中山路' })
  expect(user.valueShown('flow_title')).toBe('仁和药店的发货申请')
  await user.press('Disbtn')
  expect(stack.at(-1)?.path).toBe('views/workflow/onlyforff')
})

test("the legacy pages have their own messages, and the approver's next line repeats the last", async () => {
  const it = await phone()
  const path = 'views/xsfh/Apply'
  await user.openNew(it, path)
  // While the record is unsaved this button asks for the basic data; once it is saved, the same
  // button asks for lines.
  await refused('请保存基本信息！', 'nextbtn')
  await user.fill({ unit_name: '仁和药店', in_sp_caption: '发货', in_arch_name: '公司档案室' })
  await refused('仓库地址不能为空！')
  await user.saveNew({ fh_address: '文三路', fhd_no: 'HT-7', ...figures }, 'SaveMainbtn')
  await refused('请填写订货明细！', 'nextbtn')
  await user.press('addchanp')
  await user.fill(order)
  // The editor that stays open for the next line is in the way of nothing until it is used.
  await user.submitRow()
  expect(user.inReach('删除')).toBeTruthy()
  await user.sendOn('王建国')

  await user.openAsHandler(it, path, 'xsfh/Examine')
  expect(user.inReach('oaSPYJValue')).toBeUndefined()
  await user.openTab('审计情况')
  expect(user.screenText()).toContain('陈晓雯 新增')
  expect(it.bodies('WebAPI/api/UOL/GetBuzDataLog').at(-1)).toMatchObject({ BuzTypeID: 1 })

  await user.openTab('订货')
  const lines = () => it.backend.tables.rows('oa_fhd_dtl')
  // Read before the deletion, as the row is gone afterwards. The call names the product goods_d,
  // hence the renaming.
  const { oa_fhd_id, oa_fhd_dtl_id, goodsid: goods_d } = lines()[0]!
  await user.press('删除')
  expect(it.bodies('WebAPI/api/xsfh/DelDtl')).toEqual([{ oa_fhd_id, oa_fhd_dtl_id, goods_d }])
  await user.press('addchanp')
  await user.fill({ ...order, fh_sq_num: '5' })
  await user.submitRow()
  // The editor stays open with the stored line repeated, so a changed quantity is enough to make a
  // second line.
  expect(user.valueShown('fh_sq_num')).toBe('5')
  await user.fill({ fh_sq_num: '6' })
  await user.submitRow()
  // Left as it opened, the next line isn't stored.
  await user.submitRow()
  expect(lines().map(({ fh_sq_num }) => fh_sq_num)).toEqual(['5', '6'])

  await user.openTab('基本信息')
  await user.fill({ fh_address: '' })
  // The applicant's page words the same gap as 仓库地址; here no message is passed to the checks, so
  // the default one appears.
  await refused('收货地址不能为空！')
  await user.saveNew({ fh_address: '之江路' }, 'SaveMainbtn')
  expect(it.bodies('WebAPI/api/xsfh/SaveMain').at(-1)).toMatchObject({ oa_fhd_id, buzPKID: oa_fhd_id })
})

test('a line corrected after a lost answer is stored once, as corrected', async () => {
  const it = await phone()
  await user.openNew(it, 'views/xsfh/Apply')
  await user.fill({ ...basics, ...figures, in_sp_caption: '发货', in_arch_name: '公司档案室' })
  // A line is stored under the key of its request, so the request has to be saved first.
  await user.save('SaveMainbtn')
  await user.openTab('订货')
  await user.press('addchanp')
  await user.fill(order)
  // From here the page can't tell whether its line was stored. Submitting a quantity of 3 and then
  // 30 must still end in one row, holding 30.
  it.setResponse('*', 'loseAnswer')
  await user.submitRow()
  it.setResponse('*', 'answer')
  await user.fill({ fh_sq_num: '30' })
  await user.submitRow()
  expect(it.backend.tables.rows('oa_fhd_dtl')).toMatchObject([{ fh_sq_num: '30' }])
})
