/*
 * Pins down what three shipping pages send when a request is saved and when an order line is
 * added. The expected bodies are put together from shared pieces, so a difference between pages
 * shows up as an override or an extra column. Each entry of testSaves pairs the typed input and
 * the button with the request that must follow.
 */
import { expect } from 'vitest'
import {
  added,
  expectWrites,
  fill,
  legacyModel,
  member,
  mine,
  newest,
  openTab,
  press,
  started,
  stored,
  submitRow,
  testSaves,
  valueShown,
} from '../../../tests/forms'
import type { Phone, Sent } from '../../../tests/harness'

const credit = {
  zxxh: '50000',
  sum_ysk: '1200.5',
  ht_hkts: '60',
  cht_ysk: '0',
  c60_ysk: '300',
  c90_ysk: '100',
}
const terms = { unit_name: '仁和药店', fhd_no: 'HT-7', ...credit, fh_memo: '月底回款', fk_fs: '货到付款' }
const typed = { ...terms, fh_address: '文三路 8 号', fh_lxr: '刘大伟', fh_lxr_phone: '13900001001' }
const unit_id = stored('xs_unit', 'unit_id', { unit_name: '仁和药店' })
/**
 * Nobody types these: unit_id follows from the chosen unit, and the others keep their initial
 * values. Two of them start as 0 and the rest as '', a difference the expected bodies preserve.
 */
const untouched = {
  unit_id,
  hk_addi_daynum: 0,
  targetposid: 0,
  discountprice: '',
  fh_status_name: '',
  input_man_id: '',
  fh_status: '',
}
/**
 * unit_main_code is kept out of the shared columns because the pages differ: it is blank here but
 * holds the unit's id in the application below.
 */
const record = { ...typed, ...untouched, unit_main_code: '' }
const filing = { in_sp_caption: '十二月发货', in_arch_name: '公司档案室' }
/**
 * Stands for the request that the test itself saves, so it serves as the key in a second save and
 * as the parent of the added line.
 */
const key = newest('oa_fhd')

const order = { t_cp_name: '感冒灵颗粒', fh_sq_num: '3' }
/**
 * Just the product and the quantity are typed. The line's own key is 0 because it is still to be
 * added.
 */
const line = {
  ...order,
  oa_fhd_dtl_id: 0,
  oa_fhd_id: key,
  goodsid: stored('xs_cp', 'cp_id', { cp_mc: '感冒灵颗粒' }),
  goodstype: '10g*9袋',
  packingsize: 200,
  goodsunit: '盒',
  ht_dj: 12.8,
}

/** The legacy row editor is cleared and stays open for the next line. */
const addsLine = (expected: Sent) => async (it: Phone) => {
  await openTab('订货')
  await press('addchanp')
  await fill(order)
  await expectWrites(it, expected, submitRow)
  // Clearing may come a moment after the request was sent, so the blank fields are awaited rather
  // than read once.
  await expect.poll(() => [valueShown('t_cp_name'), valueShown('fh_sq_num')]).toEqual(['', ''])
  await press('concel')
}

const xsfh = { ...record, ...filing, in_arch_code: 'DA01', buzPKID: 0, t_bcfhhlyd: '请选择' }

/**
 * Address and phone go under names of their own here, unit_address and in_fh_lxr_phone. That is
 * why it builds on terms and not on typed: fh_address keeps '请选择', and fh_lxr_phone stays blank.
 */
const application = {
  ...terms,
  ...untouched,
  ...filing,
  in_arch_code: 'DA01',
  unit_address: '文三路 8 号',
  in_fh_lxr_phone: '13900001001',
  unit_main_code: unit_id,
  in_flaw_id: 0,
  in_makeman_id: mine('employee_id'),
  in_makeman_name: '陈晓雯',
  in_office_no: mine('dep_id'),
  in_office_code: mine('dep_id'),
  in_office_name: '浙江省区',
  in_dep_station_id: mine('station_id'),
  t_gw: '杭州销售代表',
  make_date: expect.stringMatching(/^\d{4}\/\d\d\/\d\d \d\d:\d\d:\d\d$/),
  businesstype: 0,
  businesstype_name: '请选择',
  fh_address: '请选择',
  ...Object.fromEntries(
    `in_flaw_add_lx_id in_assistant_lx in_apply_je In_sp_file_id in_sp_file_lx in_file_no in_select_employeeid
    in_select_employee in_memo In_urgent_flag in_secret_flag t_document_area t_bcfhhlyd fh_lxr fh_lxr_phone`
      .split(/\s+/)
      .map((name) => [name, '']),
  ),
}

// On the two legacy pages a first save carries 0 as oa_fhd_id and the second the key it was given,
// so that the same record is updated.
testSaves({
  'qelxsfh/Apply': {
    input: { ...typed, flow_archname: '公司档案室' },
    button: 'SaveMainbtn',
    expected: started(record),
    expectedText: { flow_title: '仁和药店的发货申请' },
    steps: [
      {
        addRow: '订货',
        input: order,
        expected: added('oa_fhd_dtl', {
          ...line,
          zkh_dj: 12.16,
          cp_main_code: 'CP0001',
          ht_je: 38.4,
          zkh_je: 36.48,
        }),
      },
    ],
  },
  'xsfh/Apply': {
    input: { ...typed, ...filing },
    button: 'SaveMainbtn',
    expected: member('xsfh/SaveMain', legacyModel({ ...xsfh, oa_fhd_id: 0 })),
    secondSave: member(
      'xsfh/SaveMain',
      legacyModel({ ...xsfh, oa_fhd_id: key, in_sp_id: key, isNew: false }),
    ),
    steps: [
      addsLine(member('xsfh/AddDtl', { ...line, zkh_dj: '', ht_je: '', t_je: '', cp_main_code: 'CP0001' })),
    ],
    // Its approvers get the commercial delivery page.
    expectedText: { fh_memo: false, in_sp_caption: false, sp_caption: '十二月发货' },
  },
  'commercialdelivery/CommercialDeliveryApply': {
    input: { ...terms, unit_address: '文三路 8 号', in_fh_lxr_phone: '13900001001', ...filing },
    button: 'fahuomingxibtn',
    expected: member('ccd/SendGoodsApply', { ...application, in_sp_id: 0, oa_fhd_id: 0, fileid: 0 }),
    secondSave: member('ccd/SendGoodsApply', { ...application, in_sp_id: key, oa_fhd_id: key, fileid: key }),
    steps: [
      addsLine(
        member('ccd/DingHuoDetailsEdit', {
          ...line,
          sum_sl: 400,
          in_cp_main_code: 'CP0001',
          zkh_dj: '',
          ht_je: '',
          cp_main_code: '',
        }),
      ),
    ],
  },
})
