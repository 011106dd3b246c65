/*
 * Drives the promotion forms through a simulated phone and then looks at the backend rows, the
 * screen or the requests sent. The usual path is to open a new form, save it, send it on and
 * reopen it as the handler. Several tests alter a backend row directly between these steps, to
 * imitate old data or another editor. `newestOf` supplies that row, so the record under test has
 * to be the last one in its table.
 */
import { expect, test } from 'vitest'
import {
  addRow,
  fill,
  inReach,
  openAsHandler,
  openNew,
  openTab,
  pick,
  press,
  settled,
  reply,
  save,
  saveNew,
  screenText,
  visibleElements,
  sendOn,
  submitRow,
  takeStep,
  valueShown,
  type Values,
} from '../../../tests/forms'
import { phone, type Phone } from '../../../tests/harness'
import { stack } from '../../pages/pages'

const filing = { flow_title: '武林店活动', flow_archname: '浙江档案室' }
const store = { unit_name: '武林店' }
/**
 * Enough to pass the header, terminal and product checks of the award forms.
 */
const awarded = { ...filing, ...store, cp_name: '维生素C泡腾片' }
/**
 * Start and end fall on the same day, which the period check must accept.
 */
const dates = { hd_kssj: '2027-01-05', hd_jssj: '2027-01-05' }
/**
 * These dates lie in the past because `qeldxhdxb` limits the end of a training by the current
 * date.
 */
const training = { dj_kssj: '2025-12-01', dj_jssj: '2025-12-02' }
/**
 * A `bgmdj` of '0' counts as filled in. The 400 is chosen to exceed a cap of 390 in the validation
 * table.
 */
const amounts = { mddxj: '400', bgmdj: '0', jlzc: '每盒3元' }

/**
 * Returns the backend's own row, not a copy: tests change it with `Object.assign` and later read
 * the saved values from it. The table must already hold a row.
 */
const newestOf = (it: Phone, table: string) => it.backend.tables.rows(table).at(-1)!

/** The expected validation errors in order, each with the values that fix it. */
const validationErrors: Record<string, [message: string, fix: Values][]> = {
  qeldxhdxb: [
    ['请选择档案室!', { flow_archname: '浙江档案室', flow_title: '' }],
    ['请填写请示标题!', { flow_title: '武林店活动' }],
    ['请填写终端名称!', store],
    ['产品规格不能为空，请选择!', { cp_name: '维生素C泡腾片' }],
    ['开始时间不能为空，请选择!', { hd_kssj: '2027-01-05' }],
    ['结束时间不能为空，请选择!', { hd_jssj: '2027-01-05' }],
    ['门店动销奖费用不能为空，请填写!', { mddxj: '400' }],
    ['标杆门店奖费用不能为空，请填写!', { bgmdj: '0' }],
    [
      '门店动销奖政策不能为空，请填写!',
      { jlzc: '每盒3元', jm_md: '5', gzz_md: '3', sy_dxl: '100', mb_dxl: '130' },
    ],
    ['门店动销奖费用不能大于390', { mddxj: '390' }],
    ['加盟门店数不能大于总门店数的一半!', { zy_md: '5' }],
    ['环比增长率必须大于50%', { mb_dxl: '151' }],
    ['标杆门店最多2家(高销售+高增长)', { gzz_md: '2' }],
  ],
  qelmddxjdh: [
    ['请选择档案室!', awarded],
    ['店教开始时间不能为空，请选择!', { dj_kssj: '2025-12-01' }],
    ['店教结束时间不能为空，请选择!', { ...training, ...dates, ...amounts, jm_md: '25', gxs_md: '5' }],
    ['加盟门店数不能大于总门店数的一半!', { zy_md: '25' }],
    ['标杆门店最多4家(高销售+高增长)', { gxs_md: '4' }],
  ],
  qelmdxjdx: [
    ['请选择档案室!', { ...awarded, hdkssj: '2026-11-01', hdjssj: '2026-11-30' }],
    ['门店动销奖费用不能为空，请填写!', { mddxj: '400', dxbs: '3' }],
    ['环比增长率必须大于50%', { sydxl: '100', bydxl: '150' }],
    ['环比增长率必须大于50%', { bydxl: '150.01' }],
  ],
  newdxhd1: [
    ['请选择档案室!', { in_arch_name: '浙江档案室' }],
    ['请填写请示标题!', { in_sp_caption: '武林店活动' }],
    ['请填写门店名称!', store],
    ['请填写门店类型!', { unit_lx: '单体药店' }],
    ['产品规格不能为空，请选择!', { cp_jc: '银黄颗粒' }],
    ['目标动销量不能为空，请选择!', { goal_num: '0' }],
  ],
}

// Each fix must cure its own error and leave the next one standing, and the last must leave a
// valid form. In `qeldxhdxb`, a target of 130 at 3 yuan caps the award at 390, so 400 fails first;
// the 30% growth is reported only after the store counts are right. In `qelmddxjdh`, 25 and 25
// stores make 50, which doubles the limit of 2 to 4, so 5 benchmark stores fail.
test.each(Object.entries(validationErrors))(
  '%s reports its validation errors in order, then saves',
  async (folder, errors) => {
    await openNew(await phone(), `views/${folder}/Apply`)
    for (const [message, fix] of errors) {
      await press('saveinfobtn')
      await reply(message)
      await fill(fix)
    }
    await save()
  },
)

// From 0 to 8 there is no growth rate, so null is stored. On the second save that null must be
// recalculated; read as 0 it would fail the 50% rule.
test('growth from zero has no rate and can be saved again; in approval the fees are locked until that save', async () => {
  const it = await phone()
  await openNew(it, 'views/qelmdxjdx/Apply')
  await saveNew({
    ...awarded,
    hdkssj: '2026-11-01',
    hdjssj: '2026-11-30',
    mddxj: '9',
    sydxl: '0',
    bydxl: '8',
  })
  await sendOn()
  await openAsHandler(it, 'views/qelmdxjdx/Apply')
  await openTab('费用明细')
  // The form locks its rows until saved, so the handler gets the add button only after a save of
  // their own.
  expect(visibleElements('#addtj')).toEqual([])
  await openTab('基本信息')
  await saveNew({ fpnr: '服务费' })
  expect(newestOf(it, 'oa_cw_mddxjdx')).toMatchObject({ zzl: null, kdl: null, fpnr: '服务费' })
  await openTab('费用明细')
  expect(visibleElements('#addtj')).toHaveLength(1)
})

// The applicant's department brings the 30% limit and the product the limit of 3 benchmark stores.
// Both must still hold when 王建国 saves.
test("an award is validated by its product and its applicant's department, whoever saves it", async () => {
  const it = await phone({ account: 'A028' })
  await openNew(it, 'views/qeldxhdxb/Apply')
  const figures = { sy_dxl: '100', mb_dxl: '131', gzz_md: '3' }
  await saveNew({ ...filing, unit_name: '越州', cp_name: '布洛芬', ...dates, ...amounts, ...figures })
  await sendOn('王建国')
  await openAsHandler(it, 'views/qeldxhdxb/Apply')
  // 130 is exactly 30% growth and fails. The second entry restores 131, so that only the benchmark
  // total of 3 + 1 is wrong.
  for (const [values, message] of [
    [{ mb_dxl: '130' }, '环比增长率必须大于30%'],
    [{ ...figures, gxs_md: '1' }, '标杆门店最多3家(高销售+高增长)'],
  ] as const) {
    await fill(values)
    await press('saveinfobtn')
    await reply(message)
  }
  // Clearing `gxs_md` brings the total back to 3, and the same handler can save.
  await saveNew({ gxs_md: '' })
})

test("another editor's figures are recalculated and validated before they are saved", async () => {
  const it = await phone({ account: 'A028' })
  await openNew(it, 'views/qeldxhdxb/Apply')
  const figures = { sy_dxl: '100', mb_dxl: '200' }
  await saveNew({ ...filing, unit_name: '越州', cp_name: '布洛芬', ...dates, ...amounts, ...figures })
  // Imitates another editor who changes last month's figure while this form is open.
  const record = Object.assign(newestOf(it, 'oa_xs_dxhdxb'), { sy_dxl: '150', zzl: 33.3 })
  await fill({ mb_dxl: '180' })
  await press('saveinfobtn')
  await reply('单据已被他人修改', '继续保存')
  // With the other editor's 150, a target of 180 is only 20% growth. The form's old figure of 100
  // would have given 80% and passed.
  await reply('环比增长率必须大于30%')
  // The stored target is still '200', which proves that the refused save wrote nothing.
  expect([valueShown('zzl'), record.mb_dxl]).toEqual(['20%', '200'])
})

test('a checkbox loaded as true does not count as a change, and is sent as 1', async () => {
  const it = await phone({ account: 'A028' })
  await openNew(it, 'views/qelnewdxhd1/Apply')
  await press('wx_flag')
  await saveNew({ ...filing, unit_name: '越州', unit_lx: '连锁药店', cp_jc: '银黄颗粒', goal_num: '90' })
  // The form stays open while the stored flag becomes true. The next save changes only the target,
  // yet must send the flag back as 1.
  const record = Object.assign(newestOf(it, 'oa_xs_dxhd'), { wx_flag: true })
  await saveNew({ goal_num: '120' })
  expect(record).toMatchObject({ goal_num: '120', wx_flag: 1 })
})

test("an approver's save keeps the applicant's department and post", async () => {
  const it = await phone({ account: 'A028' })
  await openNew(it, 'views/qelnewdxhd1/Apply')
  await saveNew({ ...filing, unit_name: '越州', unit_lx: '连锁药店', cp_jc: '银黄颗粒', goal_num: '90' })
  await sendOn('王建国')
  const { creator } = await openAsHandler(it, 'views/qelnewdxhd1/Apply')
  await saveNew({ goal_num: '120' })
  // Compared with the creator, because a save that took the current user's details would move the
  // request to the approver's department.
  expect(newestOf(it, 'oa_xs_dxhd')).toMatchObject({
    goal_num: '120',
    dep_id: creator.dep_id,
    dep_station_id: creator.station_id,
  })
})

test('an approver can return a sell-through activity', async () => {
  const it = await phone()
  await openNew(it, 'views/qelnewdxhd/Apply')
  await saveNew({ ...filing, ...store, unit_lx: '连锁药店' })
  await sendOn()
  const { tasks } = await openAsHandler(it, 'views/qelnewdxhd/Apply')
  await takeStep('backbtn')
  expect(tasks.at(-1)).toMatchObject({ isrollback: true })
})

test('a refused target row is not mistaken for an older one that had not loaded', async () => {
  const it = await phone()
  const target = { last_selnum: '30', goal_selnum: '90' }
  await openNew(it, 'views/qelnewdxhd/Apply')
  await saveNew({ ...filing, ...store, unit_lx: '连锁药店' })
  await addRow('产品目标', { product_name: '银黄颗粒', ...target })
  // The list request fails while the page opens, so the existing row is unknown to the form until
  // the tab is opened.
  it.setResponse('record/list', 'refuse')
  await openAsHandler(it, 'views/qelnewdxhd/Apply')
  it.setResponse('record/list', 'answer')
  await openTab('产品目标')
  await press('addtj')
  await fill({ product_name: '复方丹参片', ...target })
  // The first attempt to add the row is refused and the same row is submitted again. The retry
  // must neither be dropped nor stored twice.
  it.setResponse('record/add', 'refuse')
  await submitRow()
  await reply('服务器拒绝')
  it.setResponse('record/add', 'answer')
  await submitRow()
  const names = it.backend.tables.rows('oa_xs_dxhd_dtl').map(({ product_name }) => product_name)
  // Exactly two names in this order: the older row untouched, the new one added once.
  expect(names).toEqual(['银黄颗粒', '复方丹参片'])
})

test('a training ends neither before its start nor after its last day', async () => {
  await openNew(await phone(), 'views/qeldxhdxb/Apply')
  await fill({ ...training, dj_jssj: '2025-11-30' })
  await reply('结束日期不能小于开始日期！')
  // Far beyond the last training day, whatever the current date. The end is left empty while the
  // start is kept.
  await fill({ dj_jssj: '2099-01-01' })
  expect([valueShown('dj_kssj'), valueShown('dj_jssj')]).toEqual(['2025-12-01', ''])
})

test('products stored on the activity itself can be cleared, with their keys', async () => {
  const it = await phone()
  await openNew(it, 'views/qelnewdxhd/Apply')
  await saveNew({ ...filing, ...store, unit_lx: '连锁药店' })
  // The form offers no way to enter these, so they are planted in the row. The clear button
  // appears only when a product name is stored.
  Object.assign(newestOf(it, 'oa_xs_dxhd'), { cp_id: '6', cp_jc: '银黄颗粒' })
  await openAsHandler(it, 'views/qelnewdxhd/Apply')
  await press('clear')
  await save()
  expect(newestOf(it, 'oa_xs_dxhd')).toMatchObject({ cp_id: 0, cp_jc: '' })
})

test('a legacy approver picks from their own terminals, saves the checkbox as a number and sees it logged', async () => {
  const it = await phone()
  await openNew(it, 'views/newdxhd1/Apply')
  await press('nextbtn')
  await reply('请保存基本信息！')
  // Merges all the fixes from the validation table into one valid record, so a new required field
  // needs adding only there.
  await saveNew(Object.assign({}, ...validationErrors.newdxhd1!.map(([, fix]) => fix)))
  await sendOn('王建国')
  const record = Object.assign(newestOf(it, 'oa_xs_dxhd'), { wx_flag: true })
  await openAsHandler(it, 'views/newdxhd1/Apply')
  // Nothing is edited before this save, yet the planted true must reach the backend as 1.
  await save()
  expect(record.wx_flag).toBe(1)
  await openTab('审计情况')
  expect(screenText()).toContain('王建国 修改')
  await openTab('基本信息')
  await press('zdmc')
  const { station_id } = it.backend.people.find(({ employee_name }) => employee_name === '王建国')!
  // The picker must receive the station of 王建国, who is handling the request, not that of the
  // applicant. Both sides become text so that a number and a string compare equal.
  expect(String(stack.at(-1)!.extras.in_dep_station_id)).toBe(String(station_id))
})

test('the rows of a chain activity are validated only for the applicant', async () => {
  const it = await phone()
  await openNew(it, 'views/qellsdxhd/Apply')
  await saveNew(filing)
  // The header checks are the only ones on the record, so it saves without terminal or month and
  // shows the values stored for them.
  expect(newestOf(it, 'oa_xs_lsdxhd')).toMatchObject({ unit_id: '0', unit_name: '', active_month: '' })
  await openTab('产品目标')
  await press('addjg')
  // The untouched 0 of `per_month_num` is refused, and '0.00' must count as zero too. The last fix
  // is empty because the row is cancelled afterwards.
  for (const [message, fix] of [
    ['请选择产品', { cp_jc: '银黄颗粒' }],
    ['请选填写上月预计动销量', { per_month_num: '5', goal_num: '0.00' }],
    ['请选填写目标动销量', {}],
  ] as const) {
    await submitRow()
    await reply(message)
    await fill(fix)
  }
  await press('addjgconcel')
  await sendOn()
  await openAsHandler(it, 'views/qellsdxhd/Apply')
  // The handler's lists have no checks, so a completely empty row is stored with its defaults.
  await addRow('产品目标', {})
  expect(newestOf(it, 'oa_xs_lsdxhd_dtl')).toMatchObject({ cp_id: 0, cp_jc: '', goal_num: 0 })
})

test('a picked request is linked, listed only for its own form, opened and removed', async () => {
  const it = await phone()
  await openNew(it, 'views/qelmddxjdh/Apply')
  await saveNew({ ...awarded, ...training, ...dates, ...amounts })
  await openTab('相关流程')
  await pick('addflow', '休假申请')
  const leave = it.backend.flows.views.instances.find(({ version }) => version.name === '休假申请')!
  const ties = it.backend.tables.rows('oa_common_relationflow')
  const [{ BuzData, ...rest }] = it.bodies('record/add') as [{ BuzData: [{ BuzJSON: string }] }]
  expect(rest).toEqual({ NotSaveUserInfo: true })
  // Comparing entries instead of objects makes the order of the keys part of the expectation,
  // which `toEqual` on plain objects would ignore.
  expect(Object.entries(JSON.parse(BuzData[0].BuzJSON))).toEqual(
    Object.entries({
      flow_name: '休假申请',
      flow_title: leave.flow_title,
      flow_fileno: leave.flow_fileno,
      flow_starttime: leave.creationtime,
      pkid: leave.buzpkid,
      flow_versionid: leave.version.id,
      instanceid: leave.instanceid,
      clearbookmark: expect.any(String),
      opfrm: '',
      buzpkid: leave.buzpkid,
      mobile_start_viewname: 'qelxjsq/Apply',
      pc_start_viewname: 'qelxjsq/Apply',
      fpkid: newestOf(it, 'oa_xs_dxhdxb').oa_xs_dxhdxb_id,
      flowtype: '门店动销奖兑现申请表',
    }),
  )

  const { oa_common_relationflow_id } = ties[0]!
  // A second link to the same record under another form's title. Only `flowtype` can keep it out
  // of the list.
  ties.push({ ...ties[0], oa_common_relationflow_id: 99, flowtype: '别的单据' })
  await openAsHandler(it, 'views/qelmddxjdh/Apply')
  await openTab('相关流程')
  expect(visibleElements('article')).toHaveLength(1)
  await press('查看流程')
  expect([stack.at(-1)!.path, valueShown('rest_lx')]).toEqual(['views/qelxjsq/Apply', '病假'])
  stack.pop()
  await settled()
  visibleElements('article .delbtn')[0]!.click()
  await reply('您确定删除此条数据?', '是')
  // The link is deleted by its own key, not by that of the linked request, which must survive.
  expect(it.bodies('record/delete')).toEqual([
    {
      TableName: 'oa_common_relationflow',
      PKFieldName: 'oa_common_relationflow_id',
      buzpkid: oa_common_relationflow_id,
    },
  ])
  expect(visibleElements('article')).toEqual([])

  it.setResponse('record/add', 'refuse')
  await pick('addflow', '休假申请')
  await reply('服务器拒绝')
  // After a refusal the list must be back in its normal state: no save button left over, and the
  // add button available for another try.
  expect([inReach('addflowsave'), !!inReach('addflow')]).toEqual([undefined, true])
})

test('an approver cannot save without the store type, though only the applicant chooses it', async () => {
  const it = await phone()
  await openNew(it, 'views/qelnewdxhd1/Apply')
  await saveNew({ ...filing, ...store, unit_lx: '单体药店', cp_jc: '银黄颗粒', goal_num: '5' })
  await sendOn()
  // The approver's page shows the store type read-only, so the gap is made in the stored row. The
  // required check must still stop the save there.
  newestOf(it, 'oa_xs_dxhd').unit_lx = ''
  await openAsHandler(it, 'views/qelnewdxhd1/Apply')
  await fill({ goal_num: '6' })
  await press('saveinfobtn')
  await reply('请填写门店类型!')
})
