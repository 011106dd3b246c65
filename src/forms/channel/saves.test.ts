/*
 * Fills in the channel report pages and compares what reaches the backend with what was typed.
 * Each entry gives the header input and the save expected from it; steps, where present, then add
 * or edit detail rows under the header just saved, whose key is looked up with newest. Values that
 * must come through unchanged are constants spread into both input and expectation. The legacy
 * pages expect calls to controller members, the others procedure calls or record writes.
 */
import { expect } from 'vitest'
import {
  added,
  asText,
  called,
  legacyModel,
  member,
  mine,
  newest,
  photo,
  pick,
  started,
  stored,
  testSaves,
  updated,
} from '../../../tests/forms'
import { formatDate } from '../../core/utils/dates'

const filing = { flow_title: '十二月的情况', flow_archname: '浙江档案室' }
const legacyFiling = { in_sp_caption: '十二月的情况', in_arch_name: '浙江档案室' }
const unit = (unit_name: string) => stored('xs_unit', 'unit_id', { unit_name })
const productId = (cp_jc: string) => asText(stored('xs_cp', 'cp_id', { cp_jc }))
const chain = '百姓缘大药房文三路店'

/**
 * With asStored false this describes a new row, whose gift and rebate values go out as the text
 * that was typed. An edit sends the untouched values as the stored row returned them, so '15'
 * becomes 15 and the product keys become numbers. buy_num is retyped in the edit and therefore
 * stays text, as in '320'.
 */
const orderLine = (key: unknown, buy_num: unknown, asStored = false) =>
  called('pro_oa_xs_clientpurchase_dtl_edit', {
    in_oa_xs_clientpurchase_dtl_id: ['int', key],
    in_oa_xs_clientpurchase_id: ['int', newest('oa_xs_clientpurchase')],
    in_buy_product_name: ['varchar', '银黄颗粒'],
    in_buy_product_id: ['int', asStored ? expect.any(Number) : productId('银黄颗粒')],
    in_gift_product_name: ['varchar', stored('xs_cp', 'cp_mc', { cp_jc: '六味地黄丸' })],
    in_gift_product_id: ['int', asStored ? expect.any(Number) : productId('六味地黄丸')],
    in_buy_num: ['int', buy_num],
    in_gift_num: ['int', asStored ? 15 : '15'],
    in_memo: ['varchar', '月底前送到'],
    in_rebate_je: ['int', asStored ? 80 : '80'],
  })

/**
 * Both values come from today's date, so the expectation holds in whatever month the test runs. In
 * March 2025 the patterns give 2025年3月 for the page and 2025-03-01 for the request.
 */
const month_text = formatDate(new Date(), 'yyyy年M月')
const sell_month = formatDate(new Date(), 'yyyy-MM-01')
const stockReport = { trade_name: chain, trade_id: unit(chain), sell_month, month_text }
/**
 * The check carries the report's own key: 0 on the first save, the stored key on the second. It is
 * listed ahead of the write in both saves of the page.
 */
const duplicateCheck = (key: unknown) =>
  called('getishaveoaxstradejxc1', {
    in_oa_xs_trade_jxc_id: ['int', key],
    in_unit_id: ['int', unit(chain)],
    in_date: ['varchar', sell_month],
    in_stationid: ['varchar', mine('station_id')],
  })

const shop = { unit_name: '江边药店', unit_address: '杭州市之江路5号' }
const price = { cp_jc: '银黄颗粒', ls_dj: '9.9元' }
/**
 * A new row has key 0 and points to the newest report. ls_dj is expected exactly as typed, with
 * its 元. The current and the legacy page share this row.
 */
const priceRow = {
  ...price,
  oa_xs_jgwg_dtl_id: 0,
  oa_xs_jgwg_id: newest('oa_xs_jgwg'),
  cp_id: productId('银黄颗粒'),
}
/**
 * The overrides must follow the spread, or key 0 and 9.9元 would remain. The other columns are
 * expected again, because an edit sends the whole row.
 */
const changedPrice = { ...priceRow, oa_xs_jgwg_dtl_id: newest('oa_xs_jgwg_dtl'), ls_dj: '8.8' }
const offer = {
  cp_name: '澄羽12支',
  platform: '京东',
  num: '2',
  price: '29.66',
  shop: '好药师旗舰店',
  shoplink: 'https://shop.example/1',
}
const found = { cp_jc: '银黄颗粒', cp_ph: '260118', cp_num: '30', ch_dtl_memo: '外箱已拆' }

/**
 * Derives both saves of a legacy page from one input. The model starts with key 0, and extra holds
 * columns that are expected but never typed, which is why it is left out of the returned input.
 */
function legacyRequest(table: string, [add, update]: [string, string], input: object, extra: object) {
  const model = legacyModel({
    ...legacyFiling,
    in_arch_code: stored('oa_arch', 'arch_code', { arch_name: '浙江档案室' }),
    [`${table}_id`]: 0,
    unit_id: 0,
    ...input,
    ...extra,
  })
  // These values replace the zeros of the first save. Where extra has buzPKID it follows the
  // record key, from 0 to the stored key; otherwise the condition is false and spreading it adds
  // nothing.
  const saved = { [`${table}_id`]: newest(table), in_sp_id: newest(table, 'in_sp_id'), isNew: false }
  return {
    input: { ...legacyFiling, ...input },
    expected: member(add, model),
    secondSave: member(update, { ...model, ...saved, ...('buzPKID' in extra && { buzPKID: newest(table) }) }),
  }
}

// In the qeltradejxc step, in_kc_num and in_sykc_num are expected without being typed: 40 + 50 -
// 73 = 17. Changing gj_num or dx_num there changes the expected 17 too.
testSaves({
  'qelzdjgzpmx/Apply': {
    input: {
      ...filing,
      // A function replaces typing where a value has to be picked. The short name is enough for
      // the choice, but the save must hold the unit's full name and its key.
      trade_name: (name) => pick(name, '浙江华康', { in_unit_zjm: 'ZJHK' }),
      terminal_name: chain,
      md_num: '12',
    },
    expected: started({
      trade_name: '浙江华康医药有限公司',
      trade_id: unit('浙江华康医药有限公司'),
      terminal_name: chain,
      md_num: '12',
    }),
    steps: [
      {
        addRow: '订单明细',
        input: {
          cppicker: '银黄颗粒',
          zpxz: '六味地黄丸',
          buy_num: '300',
          gift_num: '15',
          rebate_je: '80',
          memo: '月底前送到',
        },
        expected: orderLine(0, '300'),
        expectedText: { buy_num: false },
      },
      {
        editRow: ['订单明细', '银黄颗粒'],
        input: { buy_num: '320' },
        expected: orderLine(newest('oa_xs_clientpurchase_dtl'), '320', true),
      },
    ],
  },
  'qeltradejxc/Apply': {
    input: { ...filing, trade_name: chain, month_text },
    expected: [duplicateCheck(0), started(stockReport)],
    secondSave: [duplicateCheck(newest('oa_xs_trade_jxc')), updated('oa_xs_trade_jxc', stockReport)],
    steps: [
      {
        addRow: '产品明细',
        input: { cppicker: '感冒灵颗粒', gj_num: '50', dx_num: '73', memo: '换季' },
        expected: called('pro_oa_xs_trade_jxc_dtl_edit', {
          in_oa_xs_trade_jxc_dtl_id: ['int', 0],
          in_oa_xs_trade_jxc_id: ['int', newest('oa_xs_trade_jxc')],
          in_buy_product_name: ['varchar', '感冒灵颗粒'],
          in_buy_product_id: ['int', productId('感冒灵颗粒')],
          in_gj_num: ['int', '50'],
          in_dx_num: ['int', '73'],
          in_kc_num: ['int', 17],
          in_sykc_num: ['int', 40],
          in_memo: ['varchar', '换季'],
        }),
      },
    ],
  },
  'qellsjwg/Apply': {
    input: filing,
    expected: started({}),
    steps: [
      {
        addRow: '违规明细',
        input: offer,
        expected: added('oa_xs_lsjwg_dtl', {
          ...offer,
          oa_xs_lsjwg_dtl_id: 0,
          oa_xs_lsjwg_id: newest('oa_xs_lsjwg'),
          cp_id: 370,
        }),
      },
    ],
  },
  'qelxsch/Apply': {
    input: { ...filing, unit_address: '文三路90号', unit_name: chain, ch_memo: '来自江苏' },
    expected: started({
      unit_id: unit(chain),
      unit_name: chain,
      unit_address: '文三路90号',
      ch_memo: '来自江苏',
      ch_status: 0,
    }),
    steps: [
      {
        addRow: '窜货明细',
        input: found,
        expected: added('oa_xs_ch_dtl', {
          ...found,
          oa_xs_ch_id: newest('oa_xs_ch'),
          cp_id: productId('银黄颗粒'),
        }),
      },
    ],
  },
  'qelxsjgwg/Apply': {
    input: { ...filing, ...shop, jgwg_memo: '门口有海报' },
    expected: started({ unit_id: 0, ...shop, jgwg_memo: '门口有海报', jgwg_status: 0 }),
    steps: [
      {
        addRow: '违规明细',
        input: price,
        expected: added('oa_xs_jgwg_dtl', priceRow),
        expectedText: { ls_dj: false },
      },
      {
        editRow: ['违规明细', '银黄颗粒'],
        input: { ls_dj: '8.8' },
        expected: updated('oa_xs_jgwg_dtl', changedPrice),
      },
    ],
  },
  'xsjgwg/Apply': {
    ...legacyRequest(
      'oa_xs_jgwg',
      ['xsjgwg/addMainInfo', 'xsjgwg/updateMainInfo'],
      { ...shop, jgwg_memo: '门口有海报' },
      { jgwg_status: 0, buzPKID: 0 },
    ),
    steps: [
      {
        addRow: '违规明细',
        input: price,
        expected: member('xsjgwg/addDtlInfo', priceRow),
        expectedText: { ls_dj: false },
      },
      {
        editRow: ['违规明细', '银黄颗粒'],
        input: { ls_dj: '8.8' },
        expected: member('xsjgwg/updateDtlInfo', changedPrice),
      },
      (it) => expect(it.bodies('WebAPI/api/crmCommon/GetPrds')).toEqual([{ in_dep_station_id: '请选择' }]),
      () => photo(),
    ],
  },
  'xsch/Apply': legacyRequest(
    'oa_xs_ch',
    ['xsch/SaveMainInfo', 'xsch/UpdateMainInfo'],
    { ...shop, ch_memo: '来自江苏' },
    { ch_status: 0 },
  ),
})
