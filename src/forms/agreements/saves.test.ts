/*
 * Lists, for each agreement form, what is typed and the exact data that its saves must send. The
 * builders made by saves turn one set of typed texts into the input, the expected first save and
 * the expected second save, and the row steps add the lists of the form. testSaves receives all
 * entries, keyed by page. Keys that exist only after a save, such as that of the agreement, are
 * given as lookups like newest, so the order of the steps matters: an edited row is sought as the
 * newest of its table.
 */
import {
  added,
  called,
  mine,
  newest,
  startedWith,
  stored,
  asText,
  testSaves,
  updated,
  type Entry,
  type Parameters,
} from '../../../tests/forms'

type Texts = Record<string, string>

/**
 * A form that names no such unit is expected to send 0 as its key, so a chain without client_name1
 * gives in_client_id1 the value 0.
 */
const unit = (unit_name?: string) => (unit_name ? stored('xs_unit', 'unit_id', { unit_name }) : 0)
const productKey = (cp_jc: string) => stored('xs_cp', 'cp_id', { cp_jc })
const agreementKey = newest('oa_client_qy')

/**
 * Builds the complete parameter list of an agreement, in which just the key and the kind differ
 * between saves and forms apart from the typed texts.
 */
function parameters(key: unknown, kind: string, filled: Texts): Parameters {
  // A field that was not typed is expected as an empty string and not left out, so forms without a
  // Party C still send in_client_name1.
  const text = (name: string) => ['varchar', filled[name] ?? ''] as const
  const date = (name: string) => ['date', filled[name] ?? ''] as const
  return {
    in_oa_client_qy_id: ['integer', key],
    in_qy_class: ['varchar', kind],
    in_dep_id: ['integer', mine('dep_id')],
    in_dep_name: ['varchar', mine('dep_name')],
    in_employee_no: ['varchar', 'A001'],
    in_employee_name: ['varchar', '陈晓雯'],
    in_dep_station_id: ['integer', mine('station_id')],
    in_dep_station_name: ['varchar', mine('station_name')],
    in_client_id: ['integer', unit(filled.client_name)],
    in_client_name: text('client_name'),
    in_client_address: text('client_address'),
    in_client_fr: text('client_fr'),
    in_client_jy_area: text('client_jy_area'),
    in_client_id1: ['integer', unit(filled.client_name1)],
    in_client_name1: text('client_name1'),
    in_client_address1: text('client_address1'),
    in_client_fr1: text('client_fr1'),
    in_start_date: date('start_date'),
    in_end_date: date('end_date'),
    in_xs_zkl: ['integer', filled.xs_zkl ?? 0],
    in_pay_rq: text('pay_rq'),
    in_pay_rq_id: ['integer', 0],
    in_pay_fs: ['varchar', filled.pay_fs ?? '乙方以电汇或银行汇票等方式支付货款'],
    in_client_qy_man: text('client_qy_man'),
    in_client_qy_man1: text('client_qy_man1'),
    in_qy_rq: date('qy_rq'),
    in_other_memo: text('other_memo'),
    in_bank_name: text('bank_name'),
    in_bank_no: text('bank_no'),
    in_tax_no: text('tax_no'),
    in_zx_xh: ['integer', 0],
    in_xs_zkl1: ['integer', filled.xs_zkl1 ?? 0],
  }
}

/**
 * Takes the extra parameters first, so that one builder serves many forms. The first save carries
 * the key 0 inside the start of the flow; the second calls the edit procedure with the key that
 * the server has assigned. Archive room and title are typed but belong to the flow, so they are
 * not among the parameters.
 */
const saves =
  (last: Parameters) =>
  (kind: string, filled: Texts, ...steps: NonNullable<Entry['steps']>): Entry => ({
    input: { flow_archname: '浙江档案室', flow_title: '明年的合作', ...filled },
    expected: startedWith({ ...parameters(0, kind, filled), ...last }),
    secondSave: called('pro_oa_client_qy_edit', { ...parameters(agreementKey, kind, filled), ...last }),
    steps,
  })

const contract = saves({})
/**
 * Proposals send the two product parameters even when no product is chosen; contracts don't send
 * them at all.
 */
const proposal = saves({ in_cp_ids: ['varchar', ''], in_cp_names: ['varchar', ''] })

const distributor = {
  client_name: '百姓缘大药房武林店',
  client_address: '杭州市武林路88号',
  client_fr: '钱明',
  client_qy_man: '孙立',
  start_date: '2027-01-01',
  end_date: '2027-12-31',
  client_jy_area: '杭州市区',
  pay_rq: '每月25日前',
  other_memo: '每季度对账一次',
  tax_no: '91330100MA27',
  bank_name: '工商银行',
  bank_no: '0012020210',
}
/**
 * The payment text replaces the default that parameters expects when pay_fs is absent, so both
 * cases are covered across the forms.
 */
const chain = { ...distributor, xs_zkl1: '5', xs_zkl: '3', pay_fs: '货到30天内转账' }
/**
 * Only contracts use the signed variants. Proposals are filled without qy_rq and must send it
 * empty.
 */
const signedChain = { ...chain, qy_rq: '2026-12-20' }
const signedDistributor = { ...distributor, qy_rq: '2026-12-20' }
const subDistributor = {
  ...distributor,
  client_name1: '仁和药店',
  client_address1: '杭州市文三路9号',
  client_fr1: '李仁',
  client_qy_man1: '何平',
}

/**
 * What is typed is also what is expected, completed by the key 0 of a new row and the key of its
 * agreement. Values that the form computes come in through extra, which is spread last.
 */
function addRow(tab: string, kind: string, input: Texts, extra: object = {}) {
  const table = `oa_client_qy_${kind}`
  // Picking a product must also send its key, here as text. Without cp_jc nothing is spread, and
  // the row is expected without a cp_id.
  const product = input.cp_jc && { cp_id: asText(productKey(input.cp_jc)) }
  const row = { [`${table}_id`]: 0, oa_client_qy_id: agreementKey, ...product, ...input, ...extra }
  return { addRow: tab, input, expected: added(table, row) }
}

/** Changes the last of the rows that the server has created. */
function editRow(tab: string, kind: string, rowText: string, input: Texts, extra: object) {
  const table = `oa_client_qy_${kind}`
  // Here the typed input is spread last, so it wins over the values in extra that the row already
  // had.
  const row = { [`${table}_id`]: newest(table), oa_client_qy_id: agreementKey, ...extra, ...input }
  return { editRow: [tab, rowText] as const, input, expected: updated(table, row) }
}

const cp_jc = '复方丹参片'
const terms = { hk_fs: '银行汇票', xkhh_num: '4', xszk7_num: '2.5', xszk30_num: '0' }
const quarters = { jh1: '0.1', jh2: '0.2', jh3: '0', jh4: '40' }
/**
 * The sum of the quarters above, 0.1 + 0.2 + 0 + 40, expected as a number although the quarters
 * are typed as text.
 */
const year = { year_jh: 40.3 }

/**
 * Nobody picks a product in this row: it exists already, so its cp_id is expected without the
 * conversion to text that addRow applies.
 */
const stock = editRow('库存约定', 'kc', cp_jc, { kc_yd: '360' }, { cp_id: productKey(cp_jc), cp_jc })
const stockAmount = addRow('库存金额', 'kcje', { kcydje: '5万' })
const stocking = addRow('铺底货', 'ph', { cp_jc, ph_js: '12件' })
/**
 * The unit of a plan varies by form, with 盒, 万盒 or none, and is passed in as extra because it
 * isn't typed.
 */
const plan = (extra = {}) => addRow('进货计划', 'jh', { cp_jc, ...quarters }, { ...year, ...extra })
const boxPlan = plan({ dw: '盒' })
const planAmount = addRow('进货额约定', 'jhje', quarters, year)
const recommendation = addRow('推荐奖励', 'tj', { cp_jc, tj_level: '首推', jl_num: '1.5' })
const reward = addRow('产品奖励', 'xcf', { cp_jc, jl_num: '13.8/盒' })
const standard = addRow('折扣标准', 'zkjf', { cp_jc, zkjf_bz: '满百盒返三个点' })

/**
 * The product is typed as cp_names, which parameters ignores, so the expected key and name are
 * given here as the last parameters.
 */
const store = saves({
  in_cp_ids: ['varchar', asText(productKey(cp_jc))],
  in_cp_names: ['varchar', cp_jc],
})('单店控销合作申请', { ...chain, cp_names: cp_jc }, planAmount)

// Two entries hold special cases. The contract of qelzjjxshzqy ends on 2026-12-31, a day before it
// starts, and must still save, since that form declares an empty list of periods. The plan row of
// qellshzsq2020 has no product, so it expects cp_id 0 and an empty cp_jc, and its amount is the
// year's 40.3 times the price 0.7, which is 28.21.
testSaves({
  'qeljxshzqy/Apply': contract(
    '经销商合作协议书',
    signedDistributor,
    stock,
    addRow('销售折扣', 'xszk', terms),
    stocking,
  ),
  'qelfxshzqy/Apply': proposal('分销商合作申请', subDistributor, stock, stockAmount),
  'qeljxshzqy2019/Apply': proposal('经销商合作申请', distributor, stock, stocking, stockAmount),
  'qelzlhzqy2020/Apply': proposal('战略合作分销商申请', subDistributor, stock, stocking, stockAmount),
  'qelzjfxshzqy/Apply': proposal('浙江分销商合作申请', subDistributor, stockAmount),
  'qelzjjxshzqy/Apply': contract(
    '浙江经销商合作协议书',
    { ...signedDistributor, end_date: '2026-12-31' },
    stock,
    editRow('销售折扣', 'xszk', '银行汇票', terms, {}),
  ),
  'qelzjjxshzqy2019/Apply': proposal('浙江经销商合作申请', distributor, stock, stockAmount),
  'qelqydkhqy/Apply': contract('区县大客户合作协议书', signedChain, plan(), recommendation),
  'qelqydkhqy2019/Apply': store,
  'qelsglsqy/Apply': contract('商供连锁合作协议书', signedChain, plan(), recommendation),
  'qelzglsqy/Apply': contract('直供连锁合作协议书', signedChain, plan(), recommendation),
  'qellshzsq2019/Apply': proposal(
    '连锁合作申请',
    chain,
    planAmount,
    boxPlan,
    recommendation,
    reward,
    addRow('价格', 'jg', { cp_jc, kp_dj: '15.2', zk_j: '九五折' }),
  ),
  'qellshzsq2020/Apply': proposal(
    '连锁合作申请',
    chain,
    addRow(
      '进货计划',
      'jh',
      { ...quarters, tj_level: '主推', dj: '0.7' },
      { cp_id: 0, cp_jc: '', dw: '盒', ...year, hj_je: 28.21 },
    ),
    recommendation,
    reward,
  ),
  'qelxshzsq2019/Apply': proposal('销售合作申请', chain, boxPlan, standard, planAmount),
  'qeljxszlhzsq2019/Apply': proposal('经销商战略合作申请', chain, plan({ dw: '万盒' }), reward),
  'qelzglsqy2019/Apply': proposal('黄金单品合作申请', chain, boxPlan, standard),
  'qelzglsqy20192/Apply': proposal('区县连锁合作申请', chain, boxPlan, recommendation, reward),
})
