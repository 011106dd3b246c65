/*
 * Registers the flows for promotions, goods and returns, and offers two of them, 物品领用 and
 * 低值易耗品请购单, as modules of the legacy server too. Each module names the same table as its flow, so
 * both work on the same records. `requisition` builds a module from its controller, title, id and
 * table alone, which works only while the table follows the naming pattern for its keys and lines.
 */
import {
  add,
  addRow,
  listRows,
  load,
  removeRowByKey,
  update,
  updateRow,
  type Module,
} from '../server/legacy/module'
import type { Subject } from '../server/subject'
import { accounts, manager, provinceManager } from '../server/workflow/approvalChains'
import { flowsOf } from '../server/workflow/versions'

/**
 * The second stage here is the province's manager alone; `payingChain` accepts the finance
 * department in that place.
 */
const approvalChain = [[manager], [provinceManager]]

/** Requests that cost money may go to the finance department. */
const payingChain = [[manager], [accounts, provinceManager]]

/** A requisition of the legacy server, in the same tables as the current one. */
function requisition(controller: string, title: string, appTID: string, table: string): Module {
  // For `oa_wp_ly` this gives the key `oa_wp_ly_id`, and below it the lines `oa_wp_ly_dtl` with
  // the key `oa_wp_ly_dtl_id`. The lines point back to their requisition through a column named
  // like its key.
  const key = `${table}_id`
  const lines = { table: `${table}_dtl`, key: `${table}_dtl_id`, parent: key }
  return {
    controller,
    title,
    appTID,
    table,
    key,
    rows: { chanplist: lines },
    actions: {
      getdetail: load,
      addMainInfo: add,
      updateMainInfo: update,
      GetMXList: listRows(lines),
      addSubInfo: addRow(lines),
      updateSubInfo: updateRow(lines),
      delSubInfo: removeRowByKey(lines),
    },
  }
}

/** Consumer promotions, requisitions of goods and gift medicine, and returns. */
export default {
  flows: [
    ...flowsOf('营销管理', approvalChain, [
      { id: 1401, name: '消促活动签约', table: 'oa_xchd_qy', folder: 'qelxchdqysq' },
      { id: 1402, name: '消费者促销活动', table: 'oa_xs_xfzcx', folder: 'qelxfzqy' },
      { id: 1403, name: '消促核销', table: 'oa_xchd_hx', folder: 'qelxchdhx' },
      { id: 1404, name: '消促产品领用', table: 'oa_xchd_cp', folder: 'qelxchdcply' },
      { id: 1405, name: '澄羽赠药领用', table: 'oa_vwzyly', folder: 'qelvwzyly' },
      { id: 1406, name: '退货申请', table: 'oa_xs_thsq', folder: 'qelthsqb', onlyIn: 'views' },
    ]),
    ...flowsOf('费用相关', payingChain, [
      { id: 1407, name: '赠药销毁费用申请', table: 'oa_fee_zyxhfy', folder: 'qelzyxhsqb', onlyIn: 'views' },
    ]),
    ...flowsOf('行政相关', payingChain, [
      { id: 1408, name: '物品领用', table: 'oa_wp_ly', folder: 'qelwply' },
      { id: 1409, name: '低值易耗品请购单', table: 'oa_wp_cg_sq', folder: 'qeldzyhpqg' },
    ]),
  ],
  modules: [
    requisition('wplysq', '物品领用', 'QEL_TESBO_YX_WPLY', 'oa_wp_ly'),
    requisition('wpcgsq', '低值易耗品请购单', 'QEL_TESBO_XZ_WPQG', 'oa_wp_cg_sq'),
  ],
} satisfies Subject
