/*
 * Declares the approval flows for store activities and for their awards, and the two page
 * controllers that edit activities. Applications follow one chain and payouts another, which ends
 * with accounts. Both controllers share a name, a table and actions, so the owns test on a record
 * decides which of them it belongs to.
 */
import { add, load, update } from '../server/legacy/module'
import type { Subject } from '../server/subject'
import type { Row } from '../server/tables'
import { accounts, approval, manager, provinceManager } from '../server/workflow/approvalChains'
import { flowsOf } from '../server/workflow/versions'

/**
 * The second step holds two approvals side by side, the product manager's and the province
 * manager's, whereas the paying chain has one approval in each step.
 */
const activityChain = [[manager], [approval('市场部审批', '产品经理'), provinceManager]]

/** Payouts end at the finance department. */
const payingChain = [[manager], [provinceManager], [accounts]]

/** One controller handles both kinds of activity, of which only a promotion names the status of its store. */
const dxhd = {
  controller: 'dxhd',
  table: 'oa_xs_dxhd',
  key: 'oa_xs_dxhd_id',
  actions: { getdetail: load, SaveMainInfo: add, UpdateMainInfo: update },
  approvalChain: activityChain,
}
/**
 * Tests whether the column is present, not its value, so a record with an empty or null unit_fl
 * still counts as a promotion.
 */
const isPromotion = (record: Row) => 'unit_fl' in record

/** Activities in stores, and the awards for them. */
export default {
  flows: [
    ...flowsOf('营销管理', activityChain, [
      {
        id: 501,
        name: '动销活动申请(新版)',
        table: 'oa_xs_dxhd',
        folder: 'qelnewdxhd',
        returnsInApproval: true,
      },
      { id: 502, name: '促销活动申请表', table: 'oa_xs_dxhd', folder: 'qelnewdxhd1' },
      { id: 503, name: '动销方案', table: 'oa_dxfa', folder: 'qeldxfasq' },
      { id: 504, name: '连锁动销活动', table: 'oa_xs_lsdxhd', folder: 'qellsdxhd', onlyIn: 'views' },
      { id: 505, name: '门店动销奖申请', table: 'oa_xs_dxhdxb', folder: 'qeldxhdxb', onlyIn: 'views' },
    ]),
    ...flowsOf('营销管理', payingChain, [
      { id: 506, name: '门店动销奖兑现申请表', table: 'oa_xs_dxhdxb', folder: 'qelmddxjdh', onlyIn: 'views' },
      { id: 507, name: '门店动销奖兑现', table: 'oa_cw_mddxjdx', folder: 'qelmdxjdx', onlyIn: 'views' },
    ]),
  ],
  modules: [
    {
      ...dxhd,
      title: '动销活动申请(新版)',
      appTID: 'QEL_TESBO_XS_DXHD',
      // The exact opposite of the other module's test, so each record has one owner and neither
      // module claims the other's.
      owns: (record) => !isPromotion(record),
    },
    { ...dxhd, title: '促销活动申请表', appTID: 'QEL_TESBO_XS_CXHD', owns: isPromotion },
  ],
} satisfies Subject
