/*
 * Pairs the values typed into each store fee page with the requests that its saves and line edits
 * should send. The pages fall into three families, each with its own builder: gift requests,
 * display cooperations and legacy cash-outs, while the monthly fee is written out in place. Input
 * and expectation are spread from the same objects, so a value added to one appears in the other,
 * and only derived keys and amounts are stated apart.
 */
import {
  added,
  asText,
  legacyModel,
  member,
  newest,
  picked,
  started,
  stored,
  testSaves,
  updated,
  type Entry,
} from '../../../tests/forms'

type Texts = Record<string, string>

const filing = { flow_archname: '浙江档案室', flow_title: '十二月的门店费用' }
const unit = (unit_name: string) => stored('xs_unit', 'unit_id', { unit_name })
const productId = (cp_jc: string) => asText(stored('xs_cp', 'cp_id', { cp_jc }))

const [unit_name, discountunit_name] = ['百姓缘大药房武林店', '仁和药店']
const dates = { start_date: '2026-12-01', end_date: '2026-12-31' }
const bank = { bank_name: '工商银行', bank_kh_name: '百姓缘公司', bank_code: '0012020210' }
const owner = { fee_belong: picked('吴俊杰', { in_employee_name: '吴' }) }
const keys = {
  unit_id: unit(unit_name),
  fee_belong: '吴俊杰',
  fee_belong_id: stored('pub_employee', 'employee_id', { employee_name: '吴俊杰' }),
}

const cp_jc = '复方丹参片'
const cp_id = productId(cp_jc)

/** A line is added and then changed. */
function lineOf(table: string, input: Texts, besides: object, changes: Texts): Entry['steps'] {
  // Line tables and their keys are named after the main table, for example `oa_xs_ddrl_dtl` and
  // `oa_xs_ddrl_dtl_id`.
  const [lines, key] = [`${table}_dtl`, `${table}_dtl_id`]
  const line = { [`${table}_id`]: newest(table), cp_id, ...input, ...besides }
  const expectedText = Object.fromEntries(Object.keys(changes).map((name) => [name, false as const]))
  return [
    { addRow: '产品明细', input, expectedText, expected: added(lines, { [key]: 0, ...line }) },
    {
      editRow: ['产品明细', cp_jc],
      input: changes,
      expected: updated(lines, { [key]: newest(lines), ...line, ...changes }),
    },
  ]
}

/**
 * The same gift is typed for both callers, but the expected `zycp_id` differs: 0 for `qelddrl` and
 * the product's key for `qelzydx`, hence the parameter.
 */
function gifts(table: string, own: Texts, line: Texts, zycp_id: unknown): Entry {
  const record = { unit_name, ...dates, discountunit_name, unit_lx: '单店', bill_memo: '药品', ...own }
  return {
    input: { ...filing, ...record, ...owner },
    expected: started({ ...record, ...keys, discountunit_id: unit(discountunit_name) }),
    steps: lineOf(
      table,
      { cp_jc, jlcp: '银黄颗粒', jh_num: '240', zycp: '板蓝根颗粒', zy_num: '24', zy_je: '230.4', ...line },
      { cp: '', jlcp_id: productId('银黄颗粒'), zycp_id },
      { zy_num: '36' },
    ),
  }
}

const monthly = {
  unit_name,
  ...dates,
  unit_lx: '商供连锁',
  ischain: '否',
  memo: '含元旦陈列',
  isdiscount: '对公打款',
  ...bank,
  bill_memo: '陈列费',
  bill_factory: '杭州分厂',
}
const fees = { cp_jc, zx_num: '120', fee_je2: '600', fee_je1: '80.5', mx_memo: '堆头两个' }
/**
 * Six different numbers, so that two figures stored in each other's column would be noticed.
 */
const figures = { xy_num: '101', js_num: '102', xyje: '103', sjdxje: '104', sjgjje: '105', sjgjl: '106' }

function display(table: string, own: Texts): Entry {
  const record = {
    zdmc: unit_name,
    dz: '武林路88号',
    hzzq: '2027-01-01',
    hzzq_js: '2027-06-30',
    jhqd: '商业配送',
    hzmdsl: '3',
    mjmdfy: '100.1',
    zffs: '对公打款',
    ...own,
  }
  // The amount is not typed: 3 stores × 100.1 must show as the text '300.3' and be sent as the
  // number 300.3.
  return {
    input: { ...filing, ...record },
    expectedText: { je: '300.3' },
    expected: started({ ...record, zdid: unit(unit_name), je: 300.3 }),
    steps: lineOf(table, { cp_mc: cp_jc, jgsl: '50' }, {}, { jgsl: '75' }),
  }
}

function cashOut(controller: string, days: Texts, input: Texts): Entry {
  const filled = { in_arch_name: '浙江档案室', in_sp_caption: '十二月兑现', unit_name, ...bank, ...days }
  // `filled` is spread last so that it replaces the empty `end_date`. `zdfee` supplies no end date
  // and sends the empty one, while `zdfee1` sends its own.
  const model = legacyModel({
    in_arch_code: stored('oa_arch', 'arch_code', { arch_name: '浙江档案室' }),
    oa_xs_zdfee_id: 0,
    unit_id: unit(unit_name),
    end_date: '',
    ...filled,
  })
  const oa_xs_zdfee_id = newest('oa_xs_zdfee')
  // The first save creates the record under key 0. A second one has to go to the update action
  // with both new keys and `isNew` off.
  const saved = { oa_xs_zdfee_id, in_sp_id: newest('oa_xs_zdfee', 'in_sp_id'), isNew: false }
  const line = { oa_xs_zdfee_dtl_id: 0, oa_xs_zdfee_id, cp_id, ...input }
  // Spread over the added line, so only the key and the sales quantity differ from what was sent
  // first.
  const changed = { ...line, oa_xs_zdfee_dtl_id: newest('oa_xs_zdfee_dtl'), zx_num: '135' }
  return {
    input: filled,
    expected: member(`${controller}/SaveMainInfo`, model),
    secondSave: member(`${controller}/UpdateMainInfo`, { ...model, ...saved }),
    steps: [
      {
        addRow: '产品明细',
        input,
        expectedText: { zx_num: false },
        expected: member(`${controller}/addfaInfo`, line),
      },
      {
        editRow: ['产品明细', cp_jc],
        input: { zx_num: '135' },
        expected: member(`${controller}/updatefaInfo`, changed),
      },
    ],
  }
}

testSaves({
  'qelddrl/Apply': gifts(
    'oa_xs_ddrl',
    { ischain: '是', isdiscount: '否', bill_factory: '杭州分厂', bill: '专票', ...bank },
    {},
    0,
  ),
  'qelzydx/Apply': gifts('oa_xs_rlfee', {}, { jlzc: '十赠一' }, productId('板蓝根颗粒')),
  'qeldxhddx/Apply': {
    input: { ...filing, ...monthly, ...owner },
    expected: started({ ...monthly, ...keys, discountunit_id: '', discountunit_name: '' }),
    steps: lineOf(
      'oa_xs_zdfee',
      { ...fees, fylx: '店员晒单', dxxs: '打款', ...figures },
      {},
      { zx_num: '135' },
    ),
  },
  'qelwlhz/Apply': display('oa_xs_wlzshz', { jlzc: '每盒一元', dypxfy: '500', zdylfy: '800' }),
  'qelwldx/Apply': display('oa_xs_wlzshzdx', {
    khh: '工商银行',
    khmc: '百姓缘公司',
    khzh: '0012020210',
    dxjd: '第二次',
  }),
  'zdfee/Apply': cashOut(
    'zdfee',
    { start_date: '2026-12-01' },
    { cp_jc, zx_num: '120', fee_je1: '360', mx_memo: '首月' },
  ),
  // The order of these two dates is not checked.
  'zdfee1/Apply': cashOut('zdfee1', { start_date: '2026-12-31', end_date: '2026-12-01' }, fees),
})
