/*
 * Assembles the form from the shared gift pieces and adds its own invoice and bank fields. The
 * product lines come in two variants under one name, `falist`: Apply uses the plain one, and
 * Examine replaces it with one that has the reward policy.
 */
import { textarea, choice, group, hiddenKey, requestForm, text } from '../engine'
import { relatedFlows } from '../parts/relatedFlows'
import { bankAccount, nationalChain } from './parts/fields'
import { giftFields, giftLines, giftRequest, rewardPolicy } from './parts/gifts'

const table = 'oa_xs_ddrl'
const gift = { zycp: text('赠药产品'), zycp_id: hiddenKey(0) }

const withPolicy = giftLines(table, gift, rewardPolicy)
/**
 * `giftLines` carries over `jh_num` and the gift's own keys but not the further fields, so `jlzc`
 * is appended here. Spreading into a new object leaves `withPolicy` unchanged.
 */
const approversLines = { ...withPolicy, carryOver: [...withPolicy.carryOver!, 'jlzc'] }

/** 单店进货让利: a discount, given in gift medicine, on what one store buys. */
export default requestForm({
  ...giftRequest,
  title: '单店进货让利',
  table,
  fields: {
    ...giftFields,
    ischain: nationalChain,
    isdiscount: choice('是否含折扣折让', { items: ['是', '否'], control: 'zkpicker' }),
    ...group('开票与收款', {
      bill_memo: textarea('开票内容'),
      bill_factory: text('打款厂家'),
      bill: text('开票说明'),
      ...bankAccount(),
    }),
  },
  columns: [
    'unit_id',
    'unit_name',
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
    'bank_name',
    'bank_kh_name',
    'bank_code',
    'bill_factory',
    'bill',
  ],
  lists: { falist: giftLines(table, gift), prodlist: relatedFlows },
  lock: { rows: 'ended' },
  pages: { Apply: {}, Examine: { lists: { falist: approversLines } } },
})
