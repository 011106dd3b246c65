/*
 * Tests the agreement forms on a simulated phone with a backend whose tables can be read and
 * filled. One table of entries compares the saved records and rows, and two more run each form
 * through its required fields and its demand for a photo. The remaining tests follow single rules
 * over several steps: the check for an existing agreement, rewards that follow the chosen
 * products, and the request behind the check of a distribution activity. Most input is shared
 * through the constants at the top, so a change there reaches several tests.
 */
import { expect, test } from 'vitest'
import * as user from '../../../tests/forms'
import { added, asText, member, mine, newest, started, stored, updated } from '../../../tests/forms'
import { phone } from '../../../tests/harness'
import { stack } from '../../pages/pages'

const filing = { flow_archname: '浙江档案室', flow_title: '春季活动' }
/**
 * The same archive and title under the field names of the legacy form.
 */
const legacyFiling = { in_arch_name: '浙江档案室', in_sp_caption: '春季活动' }
const client_name = '百姓缘大药房武林店'
const client_id = stored('xs_unit', 'unit_id', { unit_name: client_name })
const post = { dep_id: mine('dep_id'), dep_station_id: mine('station_id') }
const cp_jc = '复方丹参片'
const cp_id = stored('xs_cp', 'cp_id', { cp_jc })
const dates = { start_date: '2027-03-01', end_date: '2027-05-31', qy_rq: '2027-02-20' }
/**
 * The end lies one day before the start, and the forms that use these values are still expected to
 * save them as typed.
 */
const promotion = { client_lx_phone: '0571-8800', cx_start_date: '2027-03-08', cx_end_date: '2027-03-07' }

/**
 * Two columns hold something other than their names say: client_address is the phone number and
 * client_jy_area the date by which stocking is done. The order of the keys matters too, as the
 * test of required fields fills them in this order. An xs_zkl of 0 counts as filled in.
 */
const stocking = {
  client_name,
  client_qy_man: '孙立',
  client_address: '0571-8800',
  client_jy_area: '2027-03-15',
  pay_rq: '验收后一周',
  ...dates,
  xs_zkl: '0',
  other_memo: '每店三盒',
}
/**
 * Fields that nobody types but that are saved with their empty values; client_id1 is the number 0
 * and not an empty text.
 */
const unseen = {
  client_fr: '',
  client_id1: 0,
  client_name1: '',
  client_address1: '',
  client_fr1: '',
  client_qy_man1: '',
}

// The legacy form does not compare the dates.
const reversed = { ...stocking, end_date: '2027-01-31' }
/**
 * The whole model of a first save, in which the record's own id is still 0. The dates appear a
 * second time in the display fields, and the reversed end date is sent unchanged.
 */
const legacyStocking = user.legacyModel({
  ...legacyFiling,
  in_arch_code: stored('oa_arch', 'arch_code', { arch_name: '浙江档案室' }),
  oa_client_qy_id: 0,
  qy_class: '铺货活动申请表',
  client_id,
  ...reversed,
  ...unseen,
  xs_zkl1: '',
  pay_rq_id: 0,
  pay_fs: '向乙方以统一支付铺货合作费用',
  bank_name: '',
  bank_no: '',
  tax_no: '',
  zx_xh: '',
  qy_status: 0,
  start_date_display: '2027-03-01',
  end_date_display: '2027-01-31',
  qy_rq_display: '2027-02-20',
})

/**
 * The order of the keys, including those that are spread in, has to match the labels in the test
 * of required fields.
 */
const agreement = {
  client_name,
  client_qy_man: '孙立',
  ...promotion,
  px_rq: '2027-03-05',
  ...dates,
  cx_jl: '每十盒送一盒',
  cx_num: '约30',
  jl_je: '0.5',
  other_memo: '每月对账',
}

const activity = { client_name, ...promotion, ...dates, cxhd_qy: '杭州', xc_fs: '海报', jl_je: '800' }
/**
 * What is saved beyond the typed values: the applicant's department and post, the client's id, and
 * a cxdx text that the form supplies.
 */
const activityRecord = { ...activity, ...post, client_id, cxdx: '零售药店、连锁、诊所及医疗机构。' }
const ofActivity = { oa_fxhd_qysq_id: newest('oa_fxhd_qysq') }
const target = { product_name: cp_jc, last_selnum: '约100盒', goal_selnum: '150' }
const reward = { mjbz: '200盒', cxjl: '十送一' }

/**
 * The start and the end are the same day, which has to be accepted.
 */
const display = {
  zdmc: client_name,
  cpmc: cp_jc,
  hzkssj: '2027-03-01',
  hzjssj: '2027-03-01',
  fy: '600元',
  scjg: '约3盒',
  ecjg: '5盒',
}
/**
 * The expected year_jh is the sum 0.1 + 0.2 + 0 + 40 = 40.3. The third quarter shows that 0 is a
 * valid amount.
 */
const quarters = { jh1: '0.1', jh2: '0.2', jh3: '0', jh4: '40' }

/**
 * Wrapped so that the argument passed to a step does not reach user.photo.
 */
const photo = () => user.photo()

// An entry can be a function of the page set. For qelfxhdqy2019, the views set has sales targets
// that are added by hand, while the other has a reward row for each chosen product, which is
// edited and has no button for adding one.
user.testSaves({
  'qelphhdqy/Apply': {
    input: { ...filing, ...stocking },
    expected: started({ ...stocking, ...unseen, client_id }),
    steps: [photo],
  },
  'phhdqy/Apply': {
    input: { ...legacyFiling, ...reversed },
    expected: member('phhdqy/AddMainInfo', legacyStocking),
    secondSave: member('phhdqy/UpdateMainInfo', {
      ...legacyStocking,
      oa_client_qy_id: newest('oa_client_qy'),
      in_sp_id: newest('oa_client_qy', 'in_sp_id'),
      isNew: false,
    }),
    steps: [photo],
  },
  'qelfxhdqy/Apply': {
    input: { ...filing, ...agreement },
    expected: started({ ...agreement, ...post, client_id }),
    steps: [photo],
  },
  'qelfxhdqy2019/Apply': (set) =>
    set === 'views'
      ? {
          input: { ...filing, ...activity, other_memo: '无' },
          expected: started({ ...activityRecord, other_memo: '无', cp_ids: '', cp_names: '' }),
          expectedText: { fqycxzc: '每盒奖励0.5元' },
          steps: [
            {
              addRow: '销量目标',
              input: target,
              expected: added('oa_fxhd_qysq_cx_dtl', {
                oa_fxhd_qysq_cx_dtl_id: 0,
                ...ofActivity,
                product_id: asText(cp_id),
                ...target,
              }),
            },
          ],
        }
      : {
          input: { ...filing, ...activity, cp_names: cp_jc },
          expected: started({
            ...activityRecord,
            other_memo: '单次进货10盒—300盒,每进10盒送1盒。',
            cp_ids: asText(cp_id),
            cp_names: cp_jc,
          }),
          steps: [
            {
              editRow: ['促销奖励', cp_jc],
              input: reward,
              expected: updated('oa_fxhd_qysq_dtl', {
                oa_fxhd_qysq_dtl_id: newest('oa_fxhd_qysq_dtl'),
                ...ofActivity,
                cp_id,
                cp_name: cp_jc,
                ...reward,
              }),
            },
            () => expect(user.inReach('addtj')).toBeUndefined(),
            ({ sent }) => expect(JSON.stringify(sent)).not.toContain('pub_class'),
          ],
        },
  'qelclwlzsxy/Apply': {
    input: { ...filing, ...display },
    expected: started({ ...display, zdid: client_id, cpid: asText(cp_id) }),
    steps: [
      {
        addRow: '进货额约定',
        input: quarters,
        expected: added('oa_xs_wlzshxy_jhje', {
          oa_xs_wlzshxy_jhje_id: 0,
          oa_xs_wlzshxy_id: newest('oa_xs_wlzshxy'),
          ...quarters,
          year_jh: 40.3,
        }),
      },
      photo,
    ],
  },
})

// Each label belongs to the value at the same position, so the two lists have to be changed
// together.
test.each([
  [
    'qelphhdqy',
    stocking,
    '乙方单位名称 乙方授权代表名称 乙方联系电话 铺货完成日期 付款时间约定 协议开始日期 协议结束日期 协议签约日期 费用标准(元/家) 其它约定',
  ],
  [
    'qelfxhdqy',
    agreement,
    '乙方单位名称 乙方授权代表名称 乙方联系电话 促销活动开始日期 促销活动结束日期 培训结束日期 协议开始日期 协议结束日期 协议签约日期 终端促销奖励 目标促销家数 合作费用约定(元/盒) 其它约定',
  ],
  [
    'qelfxhdqy2019',
    { client_name, cx_start_date: '2027-03-08', ...dates },
    '乙方单位名称 促销活动开始日期 宣传开始日期 宣传结束日期 奖励兑现日期',
  ],
  [
    'qelclwlzsxy',
    display,
    '甲方单位名称 产品名称 合作开始日期 合作结束日期 合作期物料展示费 首次进购合作产品数 二次进购合作产品数',
  ],
])('%s requires its fields in order', async (folder, values, labels) => {
  await user.openNew(await phone(), `views/${folder}/Apply`)
  await user.fill(filing)
  // Each round saves with one field more than the last. With nothing but the filing the first
  // label is reported, and once client_name is filled in, the second.
  for (const [at, [name, value]] of Object.entries(values).entries()) {
    await user.press('saveinfobtn')
    await user.reply(`请填写${labels.split(' ')[at]}!`)
    await user.fill({ [name]: value })
  }
  // Succeeds only if no required field is left, so a label that is absent from the list would show
  // up here.
  await user.save()
})

async function stopsWith(message: string) {
  await user.press('nextbtn')
  await user.reply(message)
  // A single page on the stack means that the form is still open and was not sent on.
  expect(stack).toHaveLength(1)
}

const noPhoto = '协议书照片未上传，请通过附件上传协议书照片！'

test.each([
  ['phhdqy', { ...legacyFiling, ...stocking }, noPhoto],
  ['qelfxhdqy', { ...filing, ...agreement }, noPhoto],
  ['qelclwlzsxy', { ...filing, ...display }, '请拍照上传协议书后转下一步'],
])('%s is not submitted without a photo', async (folder, values, message) => {
  await user.openNew(await phone(), `views/${folder}/Apply`)
  await user.saveNew(values)
  await stopsWith(message)
})

test('a stocking activity needs a photo, and is then checked under a kind that its row does not hold', async () => {
  const it = await phone()
  // An agreement of the same client for the same dates, put in place beforehand so that the server
  // check has something to find. It carries the qy_class that the new form's own record is saved
  // without.
  it.backend.tables.insert('oa_client_qy', 'oa_client_qy_id', {
    ...stocking,
    qy_class: '铺货活动申请表',
    qy_status: 1,
  })
  await user.openNew(it, 'views/qelphhdqy/Apply')
  await user.saveNew({ ...filing, ...stocking })
  // The photo is checked first; the existing agreement is reported only after one has been added.
  await stopsWith(noPhoto)
  await photo()
  await stopsWith(`${client_name}已有2027-03-01至2027-05-31的铺货活动申请表`)
})

test('the rewards follow the products of an activity, and those that stay keep what was typed', async () => {
  const it = await phone()
  await user.openNew(it, 'views_wf2/qelfxhdqy2019/Apply')
  await user.saveNew({ ...filing, ...activity, cp_names: user.picked(['感冒灵颗粒', cp_jc]) })
  // Typed for the product that stays, so that the second save could lose it.
  await user.editRow('促销奖励', cp_jc, reward)
  await user.openTab('基本信息')
  await user.saveNew({ cp_names: user.picked([cp_jc, '银黄颗粒']) })
  await user.openTab('促销奖励')
  // Waits for the new product's row. Without this, the next line could pass or fail on a list that
  // is still being refreshed.
  await expect.poll(user.screenText).toContain('银黄颗粒')
  expect(user.screenText()).not.toContain('感冒灵颗粒')
  // Matching an array also compares its length, so there are exactly two rows: the kept one with
  // its reward and the new one without.
  expect(it.backend.tables.rows('oa_fxhd_qysq_dtl')).toMatchObject([
    { cp_name: cp_jc, ...reward },
    { cp_name: '银黄颗粒', cxjl: '' },
  ])
})

test('a distribution activity is checked by its own key and without a kind', async () => {
  const it = await phone()
  await user.openNew(it, 'views/qelfxhdqy2019/Apply')
  await user.saveNew({ ...filing, ...activity })
  // Adding the row succeeds although 99 is below 100; the refusal comes when the form is sent on.
  await user.addRow('销量目标', { ...target, last_selnum: '100', goal_selnum: '99' })
  await stopsWith('目标销量不能低于前期销量')
  const [saved] = it.backend.tables.rows('oa_fxhd_qysq')
  // The parameter is named after another table but has to carry the oa_fxhd_qysq_id, and
  // in_qy_class goes without a value. The spelling interger is part of the request.
  expect(it.bodies('function/list').at(-1)).toEqual({
    FuncName: 'getoaclientqycheck',
    FucParms: [
      { FieldName: 'in_oa_client_qy_id', DBType: 'interger', FieldValue: saved?.oa_fxhd_qysq_id },
      { FieldName: 'in_qy_class', DBType: 'varchar' },
    ],
  })
})
