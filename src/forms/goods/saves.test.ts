/*
 * Lists, for each goods form, what a user types and which writes must follow, and hands the list
 * to testSaves. Newer forms are built by request: one started write for the main record, then one
 * write to a _dtl table for each line that is added or edited. The last two forms are built by
 * legacyRequest and expect calls to their own controller instead. Typed values are reused as
 * expected values, so a case spells out only what differs, such as looked-up ids and sums.
 */
import {
  added,
  asText,
  legacyModel,
  member,
  newest,
  photo,
  picked,
  started,
  stored,
  testSaves,
  updated,
  type Entry,
} from '../../../tests/forms'

type Texts = Record<string, string>

const filing = { flow_archname: '浙江档案室', flow_title: '元旦活动' }
const chain = '百姓缘大药房武林店'
const unit_id = stored('xs_unit', 'unit_id', { unit_name: chain })
const productId = (cp_jc: string) => asText(stored('xs_cp', 'cp_id', { cp_jc }))
const cp_name = '复方丹参片'
const cp_id = productId(cp_name)

/**
 * The keys of a detail row: its own, which is 0 for a new line and the newest stored key for an
 * edited one, and that of the request it belongs to. The request must therefore have been saved
 * before its lines.
 */
const line = (table: string, key: unknown, values: object) => ({
  [`${table}_dtl_id`]: key,
  [`${table}_id`]: newest(table),
  ...values,
})

/**
 * What is typed is also what is expected. Values that the form works out go into extra, which is
 * spread last and so wins over a typed value of the same name.
 */
const addRow = (tab: string, table: string, input: Texts, extra: object = {}) => ({
  addRow: tab,
  input,
  expected: added(`${table}_dtl`, line(table, 0, { ...input, ...extra })),
})

/**
 * The filing values are typed but left out of the expected record. In extra a typed text can be
 * replaced by its code: is_stj is typed as 是 and expected as 1.
 */
const request = (input: Texts, extra: object, ...steps: NonNullable<Entry['steps']>): Entry => ({
  input: { ...filing, ...input },
  expected: started({ ...input, ...extra }),
  steps,
})

const targets = { cp_name, mb_num1: '0.1', mb_num2: '0.2', mb_num3: '' }
/**
 * The expected sum is exactly 0.3, while plain addition of 0.1 and 0.2 gives 0.30000000000000004,
 * so an unrounded sum would fail. The blank mb_num3 counts as nothing.
 */
const targetLine = (table: string) => addRow('产品目标', table, targets, { cp_id, mb_sum_num: 0.3 })
const batch = { cp_name, ph: '260315', xq: '2027-03-14', num: '48' }
const areaNo = (area_all_name: string) => stored('pub_area_admin', 'area_no', { area_all_name })
const areas = { area1: '浙江省杭州市西湖区', area2: '浙江省杭州市滨江区', area3: '浙江省杭州市上城区' }

const requisition = { use_memo: '门店陈列', shr: '孙立', sh_address: '杭州市武林路88号' }
const goods = { wp_mc: '展架', wp_sl: '80×180', dtl_memo: '要两个' }
const purchase = {
  fee_item: '办公费',
  dh_date: '2027-01-15',
  cg_memo: '库存用完',
  other_memo: '开专票',
  sh_address: '杭州市文三路9号',
}
/**
 * The amount is typed as 200 although 10 × 22.5 is 225, so a form that replaced the typed amount
 * by the product would fail.
 */
const item = { wp_mc: '打印纸', wp_gg: 'A4', cg_num: '10', cg_dj: '22.5', cp_je: '200' }

/** The picker of subjects asks for the period and the department first. */
const subject = picked('招待费', { cwpicker: `年${new Date().getMonth() + 1}月`, depselect: '市场部' })

function purchaseLine(set: string) {
  // Outside views this is undefined, and spreading undefined adds nothing, so these three values
  // are then neither typed nor expected.
  const paid = set === 'views' ? { sjdj: '21', sjje: '210', dtl_memo: '已比价' } : undefined
  const purpose = { khdw: '仁和药店', khdwlx: '单店', fwdx: '店员', fwnr: '培训', cpmc: '感冒用药' }
  const typed = { ...item, ...purpose, memo: '急用', ...paid }
  const budget = { budget_dep_name: '市场部' }
  const fybm_id = stored('getbudgetdepts', 'cw_budget_id', budget)
  // Looked up by department as well as by name, so that a subject of the same name under another
  // budget cannot match.
  const fyxm_id = stored('cw_budget_dtl', 'cw_budget_dtl_id', { cw_budget_id: fybm_id, km_name: '招待费' })
  const charged = { fybm: '市场部', fybm_id, fyxm: '招待费', fyxm_id, cpid: '' }
  // The subject is typed through kmmxselect, which is no part of the stored row. So input is
  // replaced after addRow has built the expected row from the plain values.
  return {
    ...addRow('请购明细', 'oa_wp_cg_sq', typed, charged),
    input: { ...typed, kmmxselect: subject },
    expectedText: { fybm: '市场部', fyxm: '招待费', sjdj: false, sjje: false, dtl_memo: false } as const,
  }
}

/**
 * The first save must send the whole model with a blank key, the second the same model with the
 * keys it has got since. The order of the steps matters: editRow finds its line by the name typed
 * in the step before it.
 */
function legacyRequest(controller: string, table: string, tab: string, input: Texts, row: Texts): Entry {
  const filled = { in_sp_caption: '一月的物品', ...input }
  const model = legacyModel({ ...filled, [`${table}_id`]: '' })
  const saved = { [`${table}_id`]: newest(table), in_sp_id: newest(table, 'in_sp_id'), isNew: false }
  const changed = { wp_mc: '海报' }
  return {
    input: filled,
    expected: member(`${controller}/addMainInfo`, model),
    secondSave: member(`${controller}/updateMainInfo`, { ...model, ...saved }),
    steps: [
      {
        addRow: tab,
        input: row,
        expected: member(`${controller}/addSubInfo`, line(table, 0, row)),
        expectedText: changed,
      },
      {
        editRow: [tab, row.wp_mc!],
        input: changed,
        expected: member(
          `${controller}/updateSubInfo`,
          line(table, newest(`${table}_dtl`), { ...row, ...changed }),
        ),
      },
      () => photo(),
    ],
  }
}

/**
 * Both days are the same, the shortest period, and the form must still accept it.
 */
const signing = {
  hzls_unit_name: chain,
  zymdjs: '36',
  cx_cp_name: '感冒灵颗粒',
  is_stj: '是',
  last_year_gj: '5200',
  month11: '480',
  active_time: '2027-01-01',
  end_time: '2027-01-01',
  other_yd: '端架陈列',
}

// Lines with few typed values pin down the defaults: a 核销明细 line with only a product is sent with
// zy_mc 请选择 and zy_id 0, and a 领用明细 line with no product typed is sent with cp_id 381.
testSaves({
  'qelxchdqysq/Apply': request(
    signing,
    { hzls_unit_id: unit_id, cx_cp_id: productId('感冒灵颗粒'), is_stj: 1 },
    targetLine('oa_xchd_qy'),
    {
      editRow: ['产品目标', cp_name],
      input: { mb_num3: '40' },
      expected: updated(
        'oa_xchd_qy_dtl',
        line('oa_xchd_qy', newest('oa_xchd_qy_dtl'), { ...targets, cp_id, mb_num3: '40', mb_sum_num: 40.3 }),
      ),
    },
  ),
  'qelxfzqy/Apply': request(
    {
      lsmc: chain,
      mdjs: '36',
      cp: '感冒灵颗粒',
      hddx: '会员',
      szhddx: '买二赠一',
      // This form doesn't compare its two days.
      xchdsj: '2027-01-08',
      xchdjssj: '2027-01-02',
      bz: '配合会员日',
      ...areas,
    },
    {
      lsmc_id: unit_id,
      cp_id: productId('感冒灵颗粒'),
      area1_id: areaNo(areas.area1),
      area2_id: areaNo(areas.area2),
      area3_id: areaNo(areas.area3),
    },
    targetLine('oa_xs_xfzcx'),
  ),
  'qelxchdhx/Apply': request(
    {
      hzlx_unit_name: chain,
      active_time: '2026-11-01',
      end_time: '2026-11-30',
      md_js: '36',
      hx_month: '2026-11',
      active_memo: '会员日',
      channels: '门店',
      dytbzysl: '120',
      jgzysl: '30',
      zyqd: '随货',
    },
    { hzlx_unit_id: unit_id },
    addRow(
      '核销明细',
      'oa_xchd_hx',
      { cp_name, pre_month_dx: '80', cur_month_dx: '140', zy_mc: '青岫安颗粒10＊3', hx_num: '70' },
      { cp_id, zy_id: 10380 },
    ),
    addRow(
      '核销明细',
      'oa_xchd_hx',
      { cp_name },
      { cp_id, pre_month_dx: '', cur_month_dx: '', zy_mc: '请选择', zy_id: 0, hx_num: '' },
    ),
  ),
  'qelwply/Apply': request(requisition, {}, addRow('领用明细', 'oa_wp_ly', goods)),
  'qeldzyhpqg/Apply': (set) => request(purchase, {}, purchaseLine(set)),
  'qelvwzyly/Apply': request(
    { medic: '复方岚竹合剂10ml*18', memo: '春节前发出' },
    {},
    addRow('领用明细', 'oa_vwzyly', { lsmc: '百姓缘', jhsl: '600', zyzc: '十赠一', sqhs: '60' }, { sphs: 0 }),
  ),
  'qelzyxhsqb/Apply': request(
    { memo: '已过期', unit_name: chain, xhdw: '绿源环保', xh_fee: '350.5' },
    { unit_id },
    addRow('销毁明细', 'oa_fee_zyxhfy', batch, { cp_id }),
  ),
  'qelthsqb/Apply': request(
    { memo: '包装破损', unit_name: chain },
    { unit_id },
    addRow('退货明细', 'oa_xs_thsq', batch, { cp_id }),
  ),
  'qelxchdcply/Apply': request(
    { fhdw: '杭州仓', fhdz: '杭州市武林路88号', shr: '孙立', lxfs: '13800000000' },
    {},
    addRow(
      '领用明细',
      'oa_xchd_cp',
      { ly_num: '200', lsmc: '百姓缘', mdsl: '36' },
      { cp_id: 381, cp_name: '复方岚竹合剂（澄羽）10＊6' },
    ),
    addRow('领用明细', 'oa_xchd_cp', { cp_name, ly_num: '50', lsmc: '康寿堂', mdsl: '12' }, { cp_id }),
  ),
  'wply/Apply': legacyRequest('wplysq', 'oa_wp_ly', '领用明细', requisition, goods),
  'wpcgsq/Apply': legacyRequest('wpcgsq', 'oa_wp_cg_sq', '请购明细', purchase, item),
})
