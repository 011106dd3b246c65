/*
 * Fills in the activity forms, saves them and compares what is written with the expected requests.
 * The entries go to testSaves in one table, keyed by the form's path; storeActivity and
 * legacyActivity build those that follow a common pattern, and the rest are spelled out. After the
 * first save, the steps of an entry add or edit rows of the record that was just made. The
 * expected ids from newest, stored and mine are set up while the module loads, before a form is
 * saved, so they are references and not literal numbers.
 */
import {
  added,
  asText,
  called,
  legacyModel,
  member,
  mine,
  newest,
  picked,
  press,
  expectWrites,
  reply,
  started,
  stored,
  testSaves,
  updated,
  type Entry,
} from '../../../tests/forms'

type Values = Record<string, string>

const filing = { flow_title: '武林店活动', flow_archname: '浙江档案室' }

/**
 * The values shared by the store activities. The expected zzl of 25.00 follows from qrdxl and
 * mbdxl: (150 - 120) / 120 is 25 %. Values such as 约2家 are expected back as typed, so these fields
 * must not be turned into numbers.
 */
const store = {
  zdmc: '百姓缘武林店',
  hdrq: '2027-01-09',
  mdsl: '约2家',
  mdkc: '约48盒',
  qrdxl: '120',
  mbdxl: '150',
  hdjsrq: '2027-01-10',
  bhsl: '200盒',
  mddz: '武林路 88 号',
  dzmc: '王芳',
  sjh: '13800138000',
  yye: '约8600元',
}

/** A store activity with its default lines and one added line. */
function storeActivity(table: string, in_lx: string, values: Values, computed = {}): Entry {
  // The key column is named after the table: oa_xs_zvsq gives oa_xs_zvsq_id.
  const parent = { [`${table}_id`]: newest(table) }
  // In floating point 0.7 * 3 is 2.0999999999999996, so the expected je of 2.1 also shows that the
  // product is rounded.
  const line = { mc: '展架', dj: '0.7', sl: '3' }
  return {
    input: {
      ...filing,
      ...store,
      ...values,
      ...('hxr' in values && { hxr: picked(values.hxr!, { in_employee_name: values.hxr! }) }),
    },
    expectedText: { zzl: '25.00' },
    expected: [
      started({ ...store, ...values, zdmc_id: '', hdcp_id: '', zzl: '25.00', ...computed }),
      called('pro_oa_hdsq_dtl', { 'in_id ': ['int', newest(table)], in_lx: ['varchar', in_lx] }),
    ],
    steps: [
      {
        addRow: '费用明细',
        input: line,
        expected: added(`${table}_dtl`, { [`${table}_dtl_id`]: 0, ...parent, ...line, je: 2.1 }),
      },
    ],
  }
}

/**
 * The third value of each group is typed and not computed. It agrees with the other two, as in 20
 * * 3.25 = 65, but ssypje carries its unit and has to be saved as the text 165元.
 */
const costGroups = {
  ssypsl: '10',
  ssypdj: '16.5',
  ssypje: '165元',
  kzsl: '20',
  kzdj: '3.25',
  kzje: '65',
  bzdsl: '30',
  bzddj: '0.2',
  bzdje: '6',
  rysl: '4',
  rydj: '120',
  ryje: '480',
}
const trial = { hdcp: '澄羽10ml*12支', hdlx: '群峰联动大型试饮活动' }
/**
 * lszzl is expected as 33.33, from (400 - 300) / 300. Since hxr is present, storeActivity enters
 * it as a picked person, while the record is expected to hold the plain name together with the id
 * of the current user.
 */
const chain = { zmdsl: '约35家', lsqrdxl: '300', lsmbdxl: '400', hxr: '陈晓雯', memo: '雨天客流少' }

const meeting = { hdmc: '新品上市会', hddd: '西湖宾馆', hdsj: '2027-02-01' }
const request = { ...meeting, hdrs: '60', bz: '含晚餐' }
/**
 * The expected dhl is sdzrs as a percentage of sqzrs: 50 / 40 gives 125.
 */
const writeOff = { hxr: '李明', hxsj: '2027-02-03', ...meeting, sqzrs: '40', sdzrs: '50', hdmddc: '签约八家' }
/**
 * The line total is 18.06 * 3 = 54.18. One table is expected to hold it as sqfy and the other as
 * je, a number in both, whereas the typed spfy stays text.
 */
const fee = { fyxm: '场地费', mc: '会议室', dj: '18.06', sl: '3' }
/**
 * A new row is sent with 0 as its own id and with the id of the record it belongs to.
 */
const feeOf = (table: string) => ({ [`${table}_dtl_id`]: 0, [`${table}_id`]: newest(table), ...fee })

/**
 * Follows the clock, so the tests use the month in which they run. getMonth counts from 0, hence
 * the 1, and the month has no leading zero.
 */
const period = `${new Date().getFullYear()}年${new Date().getMonth() + 1}月`
const cw_period_id = stored('cw_period', 'cw_period_id', { period_name: period })
const cw_budget_id = stored('getbudgetdepts', 'cw_budget_id', { budget_dep_name: '浙江省区' })
/**
 * Finds a budget line by its subject within the one budget above. The column is a parameter
 * because a fee row sends both the id and the km_je of that line.
 */
const subject = (column: string) => stored('cw_budget_dtl', column, { cw_budget_id, km_name: '会议费' })
/**
 * The forms are given the name alone; the id is what the save has to add.
 */
const unitOf = (unit_name: string) => ({ unit_name, unit_id: stored('xs_unit', 'unit_id', { unit_name }) })
const hospital = '杭州市第一人民医院'
const crm_active_id = newest('oa_crm_active', 'crm_active_id')
const occasion = { active_addr: '门诊楼会议室', host_zw: '周主任', active_md: '介绍新适应症' }
const ward = {
  ks_dep: '呼吸科',
  ks_leader: '周建国',
  doctor_num: '12',
  last_month_cf_num: '340',
  cfl: '55',
  sq_active_num: '2',
}
const plan = {
  active_start: '2027-01-11',
  active_end: '2027-01-12',
  fzr: '李明',
  active_dtl_memo: '备投影仪',
}
const planLine = { ...plan, active_dtl_content: '病例讨论' }
const planTable = ['oa_crm_active_dtl', 'crm_active_dtl_id'] as const
/**
 * Expected with rows added to 科室明细 and 活动方案, but not with the later update of a plan row.
 */
const anonymous = { NotSaveUserInfo: true }

const twoProducts = picked(['感冒灵颗粒', '复方丹参片'])
/**
 * What the two picked products become in the record: names and ids, each joined by commas and in
 * the same order.
 */
const promoted = { ration_cp: '感冒灵颗粒,复方丹参片', ration_cp_id: '744001,744003' }

/** A legacy activity, saved through its controller's add and update members. */
function legacyActivity([add, update]: [string, string], values: Values, keys = {}): Entry {
  const typed = {
    in_sp_caption: '一月活动',
    in_arch_name: '浙江档案室',
    active_date: '2027-01-09 14:30',
    ...values,
  }
  // The form is given the archive's name, and the code that belongs to it has to be sent as well.
  const in_arch_code = stored('oa_arch', 'arch_code', { arch_name: '浙江档案室' })
  // The keys are values that are sent without being typed, such as the unit_id of a pharmacy that
  // was chosen by name.
  const model = { ...typed, ...promoted, ...keys, in_arch_code }
  // Replaces the empty crm_active_id of the first save. With the new ids and isNew set to false,
  // the second save has to go to the update member and must not add another activity.
  const saved = { crm_active_id, in_sp_id: newest('oa_crm_active', 'in_sp_id'), isNew: false }
  return {
    input: { ...typed, ration_cp: twoProducts },
    expected: member(add, legacyModel({ ...model, crm_active_id: '' })),
    secondSave: member(update, legacyModel({ ...model, ...saved })),
  }
}

/**
 * The time slots of this form take a time of day, so the plain dates of the plan are replaced.
 */
const slot = { ...plan, active_start: '2027-01-09 14:30', active_end: '2027-01-09 16:00' }
const amounts = { ysje: '9000', ksqje: '5400', apply_je: '800.5', sp_je: '700', remark: '茶歇' }
/**
 * The subject is expected as text because the choice that it comes from has text values.
 */
const eventFee = { crm_active_id, cw_budget_dtl_id: asText(subject('cw_budget_dtl_id')), ...amounts }
const pharmacy = unitOf('百姓缘大药房武林店')

// Steps run on the same record, so their order matters: a row is edited by a text that an earlier
// step typed, as 茶歇 finds the fee whose sp_je goes from 700 to 650.
testSaves({
  'qelvwhdsq/Apply': storeActivity('oa_xs_vwhdsq', '澄羽试饮活动申请表', {
    hdcp: '澄羽10ml*18支',
    ...costGroups,
  }),
  'qelzaqsq/Apply': storeActivity('oa_xs_zaqsq', '柏霁宁HP检测活动申请表', { hdcp: '柏霁宁20mg*14s' }),
  'qelzvsq/Apply': storeActivity('oa_xs_zvsq', '黛禾鼾症诊断千店行动申请表', { hdcp: '黛禾止鼾胶囊120s' }),
  'qelvwhdhx/Apply': storeActivity('oa_xs_vwhdhx', '澄羽试饮活动核销表', trial),
  'qelzaqhx/Apply': storeActivity('oa_xs_zaqhx', '柏霁宁HP检测活动核销表', { hdcp: '柏霁宁10mg*14s' }),
  'qelzvhx/Apply': storeActivity('oa_xs_zvhx', '黛禾鼾症诊断千店行动核销表', { hdcp: '黛禾止鼾胶囊36s' }),
  'qelvwdxhdhx/Apply': storeActivity(
    'oa_xs_vwdxhdhx',
    '澄羽大型试饮活动核销表',
    { ...trial, ...chain },
    { lszzl: '33.33', hxr_id: mine('employee_id') },
  ),
  'qelxcphd/Apply': {
    input: request,
    expected: started(request),
    steps: [
      {
        addRow: '费用明细',
        input: { ...fee, spfy: '54.18' },
        expected: added('oa_fee_xcphd_dtl', { ...feeOf('oa_fee_xcphd'), sqfy: 54.18, spfy: '54.18' }),
      },
    ],
  },
  'qelxcpfb/Apply': {
    input: writeOff,
    expectedText: { dhl: '125' },
    expected: started({ ...writeOff, hxr_id: '', dhl: 125 }),
    steps: [
      {
        addRow: '费用明细',
        input: { ...fee, bz: '半天' },
        expected: added('oa_fee_xcpfb_dtl', { ...feeOf('oa_fee_xcpfb'), je: 54.18, bz: '半天' }),
      },
    ],
  },
  'qelkshdsq/Apply': {
    input: {
      ...filing,
      ...occasion,
      unit_name: hospital,
      active_date: '2027-01-11',
      ration_cp: twoProducts,
      cw_period_name: period,
      cw_budget_name: '浙江省区',
    },
    expected: started({
      ...unitOf(hospital),
      ...occasion,
      ...promoted,
      active_date: '2027-01-11',
      cw_period_id,
      cw_budget_id,
      active_lx: '科室活动',
      dep_station_id: mine('station_id'),
    }),
    steps: [
      (it) =>
        expectWrites(
          it,
          called('pro_oa_crm_active_save', {
            in_crm_active_id: ['int', crm_active_id],
            in_cw_budget_id: ['int', cw_budget_id],
            in_cw_budget_name: ['varchar', '浙江省区'],
            in_cw_period__id: ['int', cw_period_id],
            in_cw_period_name: ['varchar', period],
          }),
          async () => {
            // The first reply confirms the warning that the budget is final, and the second
            // answers the notice of success. Both belong inside the callback, since the write is
            // expected to come from this sequence.
            await press('确定预算')
            await reply('请再次检查财务周期与预算使用部门是否选择正确，保存后将不能修改此信息。')
            await reply('保存成功！')
          },
        ),
      {
        addRow: '费用明细',
        input: { km_name: '会议费', apply_num: '2', apply_dj: '400.5', apply_je: '790.5', mx_memo: '茶歇' },
        expected: called('pro_oa_fee_apply_dtl_edit', {
          in_oa_fee_apply_id: ['int', crm_active_id],
          in_oa_fee_apply_dtl_id: ['int', newest('oa_fee_apply_dtl')],
          in_cw_budget_dtl_id: ['int', subject('cw_budget_dtl_id')],
          in_apply_num: ['int', '2'],
          in_apply_dj: ['int', '400.5'],
          in_apply_je: ['int', '790.5'],
          in_sp_je: ['int', '790.5'],
          in_km_je: ['int', subject('km_je')],
          in_mx_memo: ['varchar', '茶歇'],
        }),
      },
      {
        addRow: '科室明细',
        input: ward,
        expected: added(
          ['oa_crm_active_ks_dtl', 'crm_active_ks_dtl_id'],
          { crm_active_id, ...ward },
          anonymous,
        ),
      },
      {
        addRow: '活动方案',
        input: planLine,
        expectedText: { fzr: false },
        expected: added(planTable, { crm_active_id, ...planLine }, anonymous),
      },
      {
        editRow: ['活动方案', '病例讨论'],
        input: { fzr: '赵敏' },
        expected: updated(planTable, { crm_active_id, ...planLine, fzr: '赵敏' }),
      },
    ],
  },
  'sales/AcademicEventsApply': {
    ...legacyActivity(['xshd/AddXSHuoDong', 'xshd/UpdateXSHuoDong'], {
      ...occasion,
      active_num: '30',
      active_date_txt1: '覆盖三个科室',
      active_date_txt2: '覆盖两个科室',
      active_other: '达标奖五百',
    }),
    steps: [
      {
        addRow: '活动明细',
        input: slot,
        expected: member('xshd/XSHuoDongDetailsNew', { crm_active_dtl_id: 0, crm_active_id, ...slot }),
      },
      {
        addRow: '费用明细',
        input: { cw_budget_dtl_id: `会议费（${period}）`, ...amounts },
        expectedText: { sp_je: false },
        expected: member('xshd/XSFeiYongDetailsNew', { in_xshd_dtl1_id: 0, ...eventFee }),
      },
      {
        editRow: ['费用明细', '茶歇'],
        input: { sp_je: '650' },
        expected: member('xshd/XSFeiYongDetailsEdit', {
          ...eventFee,
          in_xshd_dtl1_id: newest('oa_xshd_dtl1', 'in_xshd_dtl1_id'),
          sp_je: '650',
        }),
      },
    ],
  },
  'sales/StaffIncentivesApply': legacyActivity(
    ['sales/AddStaffIncentives', 'sales/UpdateStaffIncentives'],
    { unit_name: pharmacy.unit_name, active_num: '8', active_memo: '每盒奖励两元' },
    pharmacy,
  ),
})
