/*
 * Adapts the shared gift request to one table, adding an invoice text and a lock once the flow has
 * ended.
 */
import { textarea, product, requestForm } from '../engine'
import { relatedFlows } from '../parts/relatedFlows'
import { giftFields, giftLines, giftRequest, rewardPolicy } from './parts/gifts'

const table = 'oa_xs_rlfee'
/**
 * Picking a gift fills `zycp` from the product's `cp_jc` and `zycp_id` from its `cp_id`, so name
 * and key change together.
 */
const gift = product('赠药产品', { zycp: 'cp_jc', zycp_id: 'cp_id' }, { control: 'cppicker3' })

/** 赠药兑现: settles the gift medicine that a store is due for an activity. */
export default requestForm({
  ...giftRequest,
  title: '赠药兑现',
  table,
  fields: { ...giftFields, bill_memo: textarea('开票内容') },
  columns: [
    'unit_id',
    'unit_name',
    'start_date',
    'end_date',
    'fee_belong',
    'fee_belong_id',
    'unit_lx',
    'discountunit_id',
    'discountunit_name',
    'bill_memo',
  ],
  lists: { falist: giftLines(table, gift, rewardPolicy), prodlist: relatedFlows },
  lock: 'ended',
  pages: { Apply: {}, Examine: {} },
})
