/*
 * Describes a fee request whose payment section follows the chosen method. `isdiscount` holds that
 * choice: the rules from `paidBy` read it to decide which payee fields are visible, and changing
 * it empties the details entered for the former method. Product lines are stored in their own
 * table and linked to the header by its key.
 */
import type { Row } from '../../core/api/answers'
import { textarea, choice, headerChecks, group, recordRows, requestForm, rowList, text } from '../engine'
import { relatedFlows } from '../parts/relatedFlows'
import { requiredChecksOf } from '../parts/requiredChecks'
import {
  activityDates,
  bankAccount,
  bankRequired,
  chainType,
  datesRequired,
  dealer,
  dealerRequired,
  feeOwner,
  invoiceRequired,
  nationalChain,
  ownerAndTypeRequired,
  shop,
  shopRequired,
} from './parts/fields'
import { figure, productLines, sales, sponsorship } from './parts/lines'

/**
 * The update checks are built from the same field definitions as the inputs, so their messages are
 * written once. `fee_je1` has no required text, unlike `zx_num` and `fee_je2`.
 */
const falist = rowList({
  ...productLines,
  table: 'oa_xs_zdfee_dtl',
  fields: {
    ...sales,
    ...sponsorship,
    fylx: choice('费用类型', {
      items: ['培训基金', '店员晒单', '门店认购', 'PK费用', '目标达成', '店员教育', '赞助'],
      control: 'fylxpicker',
    }),
    dxxs: choice('兑现形式', { items: ['打款', '折扣折让'], control: 'dxpicker' }),
    xy_num: figure('协议数量'),
    js_num: figure('结算数量'),
    xyje: figure('协议金额(元)'),
    sjdxje: figure('实际动销金额(元)'),
    sjgjje: figure('实际购进金额(元)'),
    sjgjl: figure('实际购进量'),
    mx_memo: textarea('备注'),
  },
  updateChecks: requiredChecksOf({ zx_num: sales.zx_num, ...sponsorship }),
  store: recordRows({ parent: 'oa_xs_zdfee_id' }),
})

/**
 * With 对公打款 and 其他 as arguments, the bank fields show for either method and disappear for 折扣折让.
 */
const paidBy = (...methods: string[]) => ({
  // A method not yet chosen becomes the text 'undefined', which matches no argument, so the
  // dependent fields stay hidden.
  visible: ({ isdiscount }: Row) => methods.includes(String(isdiscount)),
})

/** Changing the payment method clears these fields. */
const noPayee = {
  bank_name: '',
  bank_kh_name: '',
  bank_code: '',
  discountunit_name: '',
  discountunit_id: '',
  bill_memo: '',
}

/** 月度加提及陈列: a store's monthly extra commission and display fees. */
export default requestForm({
  title: '月度加提及陈列',
  table: 'oa_xs_zdfee',
  fields: {
    ...shop(),
    ...activityDates,
    ...feeOwner,
    unit_lx: chainType(['直供连锁', '商供连锁']),
    ischain: nationalChain,
    memo: textarea('备注'),
    ...group('支付', {
      isdiscount: choice('支付方式', {
        items: ['对公打款', '折扣折让', '其他'],
        control: 'zkpicker',
        // Runs for each change of method, even between 对公打款 and 其他, where the bank fields stay
        // visible but still have to be entered again.
        resets: () => noPayee,
      }),
      ...dealer(paidBy('折扣折让')),
      ...bankAccount(paidBy('对公打款', '其他')),
      bill_memo: textarea('开票内容', paidBy('对公打款')),
      bill_factory: text('打款厂家', paidBy('对公打款')),
    }),
  },
  columns: [
    'unit_id',
    'unit_name',
    'bank_name',
    'bank_kh_name',
    'bank_code',
    'start_date',
    'end_date',
    'fee_belong',
    'fee_belong_id',
    'unit_lx',
    'ischain',
    'isdiscount',
    'discountunit_id',
    'discountunit_name',
    'bill_memo',
    'bill_factory',
    'memo',
  ],
  checks: [
    ...headerChecks,
    shopRequired,
    ...datesRequired,
    dealerRequired,
    ...bankRequired,
    invoiceRequired,
    ['bill_factory', '请填写打款厂家!'],
    ...ownerAndTypeRequired,
    ['ischain', '请填写是否属于全国性连锁!'],
    ['isdiscount', '请填写是否含折扣折让!'],
  ],
  periods: [['start_date', 'end_date']],
  lists: { falist, prodlist: relatedFlows },
  lock: { rows: 'ended' },
  pages: { Apply: {}, Examine: {} },
})
