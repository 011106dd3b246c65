/*
 * Lists what a user enters on the signing pages and the requests that must follow, and hands the
 * table to testSaves. Typed constants are spread into both the input and the expectation, so a
 * value has to arrive under the name and in the form in which it was entered. Ids are looked up by
 * name or taken from the newest row, so they do not depend on numbering. The steps of an entry
 * come after its header save, because their rows carry the new header's key.
 */
import { expect } from 'vitest'
import {
  added,
  asText,
  legacyModel,
  member,
  mine,
  newest,
  noKey,
  picked,
  started,
  stored,
  testSaves,
  updated,
} from '../../../tests/forms'

const filing = { flow_title: '明年的签约', flow_archname: '浙江档案室' }
const productKey = (cp_jc: string) => stored('xs_cp', 'cp_id', { cp_jc })

const typed = {
  unit_frdb: '林志远',
  unit_addr: '文三路 88 号',
  jx_area: '杭州、湖州',
  fee_pay_fs: '每季度电汇',
}
/**
 * The input names the representative before the unit, since on the legacy page a later choice of
 * representative can empty the unit. The expectation adds what the two picks must fill in: picking
 * 姜海燕 also has to yield the station id, the full post title and the phone number.
 */
const signing = (unit_name: string) => ({
  input: { dep_station_name: picked('姜海燕'), unit_name, ...typed },
  expected: {
    ...typed,
    unit_name,
    unit_id: stored('xs_unit', 'unit_id', { unit_name }),
    dep_station_id: mine('station_id', 'A026'),
    dep_station_name: '商务部 华东商务代表(姜海燕)',
    sw_tel: '13800000026',
  },
})
const [ofApplicant, ofRepresentative] = [signing('仁和药店'), signing('南京广济医药有限公司')]

const terms = {
  cdhp_bl: '30%',
  qy_start_date: '2027-01-01',
  qy_end_date: '2027-12-31',
  ck_addr: '康桥路 5 号',
  ck_shr: '方晓',
}

const amounts = { kh_kc: '300', kh_dj: '12.80', kh_dj2: '12.5', gh_dj: '面议' }
/**
 * The zero key marks a row that is not stored yet. An edit therefore has to put its own
 * oa_qy_dtl_id after this spread, or the zero would win.
 */
const line = (goods_name: string, goodsstype: string) => ({
  oa_qy_dtl_id: 0,
  oa_qy_id: newest('oa_qy'),
  good_id: asText(productKey(goods_name)),
  goods_name,
  goodsstype,
  ...amounts,
})
/**
 * The package size is expected but not entered, so it must come from the picked product.
 */
const addsLine = {
  addRow: '签约产品',
  input: { goods_name: '银黄颗粒', ...amounts },
  expected: added('oa_qy_dtl', line('银黄颗粒', '4g*12袋')),
}

const chain = { unit_name: '百姓缘连锁', jhdd: '总仓', md_num: '120', sq_memo: '续签' }
const chainTerms = {
  cp_jc: '复方丹参片',
  tj_level: '首推',
  dyjl: '每瓶一元',
  ls_dj: '19.8',
  gh_dj: '13.2',
  hk_fs: '月结',
  zk: '九五折',
  jh_qd: '华康医药',
  other_yd: '端架陈列',
}

const shop = {
  authorized_person: '康寿堂电子商务',
  web_name: '康寿堂网上药房',
  domain_name: 'shop.example.com',
  supply_company: '华康医药',
  supply_ways: '商供',
  authorization_start_date: '2027-01-01',
  authorization_end_date: '2027-06-30',
}

// Order matters within the steps: the first entry edits the row that its previous step added. The
// legacy page sends a second request after its header, GetCYSignPrdDetails, and the row for 感冒灵颗粒
// that its last step edits is not added by any step here.
testSaves({
  'qeljxsqy/Apply': {
    input: { ...ofApplicant.input, ...terms },
    expected: started({ ...ofApplicant.expected, ...terms }),
    steps: [
      { ...addsLine, expectedText: { goods_name: false } },
      {
        editRow: ['签约产品', '银黄颗粒'],
        input: { goods_name: '六味地黄丸' },
        expected: updated('oa_qy_dtl', { ...line('六味地黄丸', '200丸'), oa_qy_dtl_id: newest('oa_qy_dtl') }),
      },
    ],
  },
  'qelsales/DistributorsSign': {
    input: { ...filing, ...ofApplicant.input },
    button: 'chanpinmingxibtn',
    expected: started(ofApplicant.expected),
    steps: [addsLine],
  },
  'sales/DistributorsSign': {
    input: { in_sp_caption: '广济签约', ...ofRepresentative.input },
    button: 'chanpinmingxibtn',
    expected: [
      member(
        'fxsqy/AddFXSign',
        legacyModel({ in_sp_caption: '广济签约', oa_qy_id: noKey, ...ofRepresentative.expected }),
      ),
      member('fxsqy/GetCYSignPrdDetails', { oa_qy_id: newest('oa_qy') }),
    ],
    steps: [
      {
        addRow: '签约产品',
        input: { ...addsLine.input, goodsstype: '6g*12袋' },
        expected: member('fxsqy/SignPrdDetailsNew', line('银黄颗粒', '6g*12袋')),
      },
      {
        editRow: ['签约产品', '感冒灵颗粒'],
        input: amounts,
        expected: member('fxsqy/SignPrdDetailsEdit', {
          ...line('感冒灵颗粒', '10g*9袋'),
          good_id: productKey('感冒灵颗粒'),
          oa_qy_dtl_id: stored('oa_qy_dtl', 'oa_qy_dtl_id', { goods_name: '感冒灵颗粒' }),
        }),
      },
    ],
  },
  'qelkaqy/Apply': {
    input: { ...filing, ...chain },
    expected: started({ unit_id: '', ...chain }),
    steps: [
      {
        addRow: '签约明细',
        input: chainTerms,
        expected: added('oa_kaqy_dtl', {
          oa_kaqy_dtl_id: 0,
          oa_kaqy_id: newest('oa_kaqy'),
          cp_id: asText(productKey('复方丹参片')),
          ...chainTerms,
        }),
      },
    ],
  },
  'qeldssqsq/Apply': {
    input: { ...filing, ...shop, cooperate_cp: picked(['感冒灵颗粒', '板蓝根颗粒']) },
    expected: started({
      ...shop,
      cooperate_cp: '感冒灵颗粒,板蓝根颗粒',
      cooperate_cp_id: expect.stringMatching(/^\d+,\d+$/),
    }),
  },
})
