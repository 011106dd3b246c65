/*
 * Lists, page by page, what is typed into a promotion form, what its save is expected to send and
 * which row edits follow, then hands the table to `testSaves`. Constants such as `activity` and
 * `award` feed both the input and the expectation, so values that are stored as typed are written
 * once, while converted or calculated ones are spelled out. `legacyActivity` builds the entries
 * that are saved twice, and `awardEntry` those that go on to add and change a fee row.
 */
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
  type Entry,
} from '../../../tests/forms'
import { today } from '../../core/utils/dates'

/**
 * Typed into the forms that expect `started`, whose arguments here leave these two fields out.
 */
const filing = { flow_title: '武林店活动', flow_archname: '浙江档案室' }
/**
 * Expected just where a form also records the applicant's department and station; the award and
 * chain entries leave it out.
 */
const post = { dep_id: mine('dep_id'), dep_station_id: mine('station_id') }

const unit_name = '百姓缘大药房武林店'
/**
 * The id is looked up by the same name that is typed, so the two can't drift apart.
 */
const unit = { unit_name, unit_id: stored('xs_unit', 'unit_id', { unit_name }) }
const productId = (cp_jc: string) => asText(stored('xs_cp', 'cp_id', { cp_jc }))
/**
 * Two products picked in one field are expected as two comma-separated strings, one of ids and one
 * of names. A change here needs both strings changed.
 */
const two = picked(['感冒灵颗粒', '复方丹参片'])
const [twoIds, twoNames] = ['744001,744003', '感冒灵颗粒,复方丹参片']

/**
 * The `yb_` period, 6 to 19 January, lies inside the `active_` period, 5 to 20 January.
 */
const activity = {
  per_month_num: '80',
  goal_num: '200',
  active_start: '2027-01-05',
  active_end: '2027-01-20',
  active_num: '3',
  yb_start: '2027-01-06',
  yb_end: '2027-01-19',
  jt_j: '每盒2元',
  cl_j: '每店50元',
}
const selling = { unit_name, unit_lx: '医疗机构', ...activity, yb_j: 'PK赛形式' }
/**
 * Has no `yb_j`, unlike `selling`, so what is expected of it must state the empty text.
 */
const promotion = { unit_name, unit_lx: '隐性连锁', ...activity }
/**
 * The flag is typed as the text '1' but expected as the number 1.
 */
const savedGoal = { ...unit, cp_id: twoIds, cp_jc: twoNames, hd_status: 0, wx_flag: 1 }

/**
 * The spread order matters: a typed `yb_j` replaces the empty default, and the saved ids and flags
 * come last. The first save expects `noKey` as its id, and the second one the keys of the row that
 * the first created.
 */
function legacyActivity(values: Record<string, string>): Entry {
  const typed = { ...values, in_sp_caption: '武林店活动', in_arch_name: '浙江档案室' }
  const model = {
    yb_j: '',
    ...typed,
    ...savedGoal,
    in_arch_code: stored('oa_arch', 'arch_code', { arch_name: '浙江档案室' }),
    active_time: '',
    active_start_display: '',
    active_end_display: '',
    yb_start_display: '',
    yb_end_display: '',
  }
  // Both keys come from the newest row of the same table, so they have to be read after the first
  // save.
  const keys = { oa_xs_dxhd_id: newest('oa_xs_dxhd'), in_sp_id: newest('oa_xs_dxhd', 'in_sp_id') }
  return {
    input: { ...typed, cp_jc: two, wx_flag: '1' },
    expected: member('dxhd/SaveMainInfo', legacyModel({ ...model, oa_xs_dxhd_id: noKey })),
    secondSave: member('dxhd/UpdateMainInfo', legacyModel({ ...model, ...keys, isNew: false })),
  }
}

/**
 * The expected growth `zzl` follows from the last two sales figures: (160.1 - 100) / 100 gives
 * 60.1 percent. The training ends on the day of the run, so that date moves with the clock.
 */
const award = {
  zy_md: '40',
  jm_md: '12',
  hd_kssj: '2027-01-05',
  hd_jssj: '2027-01-20',
  xxdj: '5场',
  dj_kssj: '2025-12-28',
  dj_jssj: today(),
  sy_dxl: '100',
  mb_dxl: '160.1',
  gzz_md: '1',
  gxs_md: '3',
  jlzc: '每盒奖励2元',
  mddxj: '300',
  bgmdj: '800',
}
/**
 * Quantities such as '约90盒' are free text and are expected exactly as typed.
 */
const further = { tjcjtc: '每盒1元', djsjxs: '晨会讲解', qn_dxl: '约90盒', ls_dxl: '95盒' }
/**
 * Growth is (210 - 120) / 120 = 75 percent, and `kdl` is 210 / 84 = 2.5. The free text in `dxl`
 * takes no part in either.
 */
const payout = {
  hdkssj: '2026-11-01',
  hdjssj: '2026-11-30',
  sydxl: '120',
  bydxl: '210',
  dhdxl: '70盒',
  lhysdxl: '140盒',
  dxbs: '84',
  mddxj: '420',
  hm: '百姓缘大药房',
  khh: '工商银行',
  zh: '0622202',
  fpnr: '服务费',
  dxl: '约211盒',
}

/** An award form with these values, and a fee that is added and changed. */
function awardEntry(table: string, values: Record<string, string>, calculated: object): Entry {
  // The row carries its parent's key, whose name is built from the table name. The amount keeps
  // its unit, '120.5元', because it is stored as text.
  const fee = { [`${table}_id`]: newest(table), xm: '店员奖励', fee: '120.5元' }
  return {
    input: { ...filing, unit_name, cp_name: two, ...values },
    expected: started({ ...unit, cp_id: twoIds, cp_name: twoNames, ...values, ...calculated }),
    steps: [
      {
        addRow: '费用明细',
        input: { xm: '店员奖励', fee: '120.5元' },
        expected: added(`${table}_dtl`, fee),
        expectedText: { fee: false },
      },
      {
        editRow: ['费用明细', '店员奖励'],
        input: { fee: '99' },
        expected: updated(`${table}_dtl`, { ...fee, fee: '99' }),
      },
    ],
  }
}

const plan = {
  active_goal: '月销翻倍',
  active_date: '元旦至春节',
  active_fa: '每盒奖励2元',
  active_hs: '家中常备',
  memo: '先试点',
}
/**
 * The parent key that the target and fee rows of the chain form share.
 */
const chain = { oa_xs_lsdxhd_id: newest('oa_xs_lsdxhd') }
/**
 * The negative monthly number is expected to be stored as typed.
 */
const target = { cp_jc: '银黄颗粒', per_month_num: '-5', goal_num: '300' }
const chainFee = { fee_obj: '陈列费', amount: '600' }

// An entry can be a function of the page set when the sets store different values, as the first
// one does for its products. In the chain form the picked month '2月' becomes the number 2.
testSaves({
  'qelnewdxhd/Apply': (set) => ({
    input: { ...filing, ...selling },
    expected: started({ ...selling, ...unit, cp_id: 0, cp_jc: '', hd_status: 0, ...post }),
    steps: [
      {
        addRow: '产品目标',
        input: { product_name: two, last_selnum: '30', goal_selnum: '90' },
        expected: added('oa_xs_dxhd_dtl', {
          oa_xs_dxhd_id: newest('oa_xs_dxhd'),
          // Where only one can be chosen, the second takes the place of the first.
          product_id: set === 'views' ? twoIds : productId('复方丹参片'),
          product_name: set === 'views' ? twoNames : '复方丹参片',
          last_selnum: '30',
          goal_selnum: '90',
        }),
        expectedText: { product_name: '复方丹参片' },
      },
    ],
  }),
  'qelnewdxhd1/Apply': {
    input: { ...filing, ...promotion, cp_jc: two, wx_flag: '1' },
    expected: started({ ...promotion, ...savedGoal, yb_j: '', ...post }),
  },
  'newdxhd/Apply': legacyActivity(selling),
  'newdxhd1/Apply': legacyActivity({ ...promotion, unit_fl: '潜力' }),
  'qeldxhdxb/Apply': {
    ...awardEntry('oa_xs_dxhdxb', { ...award, ...further }, { zzl: 60.1 }),
    expectedText: { zzl: '60.1%' },
  },
  // Neither the growth nor the end of the training is bounded here.
  'qelmddxjdh/Apply': awardEntry(
    'oa_xs_dxhdxb',
    { ...award, mb_dxl: '100.0', dj_jssj: '2099-01-01' },
    { zzl: 0 },
  ),
  'qelmdxjdx/Apply': {
    ...awardEntry('oa_cw_mddxjdx', payout, { zzl: 75, kdl: 2.5 }),
    expectedText: { zzl: '75%', kdl: '2.5' },
  },
  'qeldxfasq/Apply': { input: { ...filing, ...plan }, expected: started({ ...plan, ...post }) },
  'qellsdxhd/Apply': {
    input: { ...filing, unit_name, active_month: '2月' },
    expected: started({ ...unit, active_month: 2 }),
    steps: [
      {
        addRow: '产品目标',
        input: target,
        expected: added('oa_xs_lsdxhd_dtl', {
          oa_xs_lsdxhd_dtl_id: 0,
          ...chain,
          ...target,
          cp_id: productId('银黄颗粒'),
          fee_obj: '',
          amount: 0,
        }),
      },
      {
        addRow: '费用项',
        input: chainFee,
        expected: added('oa_xs_lsdxhd_dtl_feeobj', { oa_xs_lsdxhd_dtl_feeobj_id: 0, ...chain, ...chainFee }),
        expectedText: { amount: false },
      },
      {
        editRow: ['费用项', '陈列费'],
        input: { amount: '0' },
        expected: updated('oa_xs_lsdxhd_dtl_feeobj', {
          oa_xs_lsdxhd_dtl_feeobj_id: newest('oa_xs_lsdxhd_dtl_feeobj'),
          ...chain,
          ...chainFee,
          amount: '0',
        }),
      },
    ],
  },
})
