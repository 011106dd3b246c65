/*
 * Wires the agreement and fund workflows to the procedures and checks their pages call. Many flows
 * write to one shared table, where the stored kind and status tell the agreements apart. Starting
 * a flow may generate child rows, a check returns a verdict and may add further rows, and approval
 * marks the agreement as in force. That mark is what later checks look for, so the approval
 * callbacks and the overlap check must agree on the same status value and the same kind names.
 */
import { serverFunction } from '../../server/functions/function'
import { withTypeAliases, optionalParameter } from '../../server/functions/parameters'
import type { Subject } from '../../server/subject'
import type { Row, Tables } from '../../server/tables'
import { accounts, manager, provinceManager } from '../../server/workflow/approvalChains'
import { flowsOf } from '../../server/workflow/versions'
import { addPromotionPolicy, updateRewardLines, validateActivity } from './distribution'
import { addFundBalance, marketingQuota, noteQuota, validateFundUse } from './funds'
import { inForce, key, validateAgreement, saveContract, saveProposal, table } from './record'
import { addDiscounts, addStock, addTerms } from './rows'

/**
 * Each inner array is one step: the manager stands alone in the first, the province manager and
 * accounts share the second.
 */
const approvalChain = [[manager], [provinceManager, accounts]]

/**
 * Changes the stored row in place, and `void` drops the assigned value. Without this status an
 * approved agreement would not stop a second, overlapping one.
 */
const approved = (agreement: Row) => void (agreement.qy_status = inForce)
/**
 * Contracts and proposals share the table and the approval callback and differ in their save
 * procedure. Flow entries spread these objects first, so properties written after the spread would
 * win.
 */
const contract = { table, onApproved: approved, save: saveContract }
const proposal = { table, onApproved: approved, save: saveProposal }

/**
 * A flow has one `onStart` slot, so both generators are combined here. They fill separate tables,
 * so their order doesn't matter.
 */
function addStockAndDiscounts(agreement: Row, tables: Tables) {
  addStock(agreement, tables)
  addDiscounts(agreement, tables)
}

/** Its page doesn't store the kind, by which the check finds it once it is in force. */
const stockingApproved = (agreement: Row) =>
  void Object.assign(agreement, { qy_class: '铺货活动申请表', qy_status: inForce })

/**
 * The second name is an alternative spelling of the same type; correcting it would drop the alias.
 */
const checkedKey = withTypeAliases('int', 'interger')
/**
 * An answer is a list of one row. No objection gives `out_result` 1 with an empty memo; an
 * objection gives 0 with its text as the memo.
 */
const verdict = (objection?: string) => [{ out_result: objection ? 0 : 1, out_memo: objection ?? '' }]

/** Agreements with distributors, chains, key accounts and stores, and the funds of its sales areas. */
export default {
  flows: [
    ...flowsOf('营销管理', approvalChain, [
      { ...contract, id: 401, name: '经销商合作协议书', folder: 'qeljxshzqy', onStart: addStock },
      { ...proposal, id: 402, name: '分销商合作申请', folder: 'qelfxshzqy', onStart: addStock },
      { ...proposal, id: 403, name: '经销商合作申请', folder: 'qeljxshzqy2019', onStart: addStock },
      { ...proposal, id: 404, name: '战略合作分销商申请', folder: 'qelzlhzqy2020', onStart: addStock },
      { ...proposal, id: 405, name: '浙江分销商合作申请', folder: 'qelzjfxshzqy' },
      {
        ...contract,
        id: 406,
        name: '浙江经销商合作协议书',
        folder: 'qelzjjxshzqy',
        onStart: addStockAndDiscounts,
      },
      { ...proposal, id: 407, name: '浙江经销商合作申请', folder: 'qelzjjxshzqy2019', onStart: addStock },
      { ...proposal, id: 408, name: '经销商战略合作申请', folder: 'qeljxszlhzsq2019' },
    ]),
    ...flowsOf('营销管理', approvalChain, [
      { ...contract, id: 411, name: '精品控销合作协议书', folder: 'qelqydkhqy' },
      { ...proposal, id: 412, name: '单店控销合作申请', folder: 'qelqydkhqy2019' },
      { ...contract, id: 413, name: '商供连锁合作协议书', folder: 'qelsglsqy' },
      { ...contract, id: 414, name: '直供连锁合作协议书', folder: 'qelzglsqy' },
      { ...proposal, id: 415, name: '连锁合作申请', folder: 'qellshzsq2019' },
      { ...proposal, id: 416, name: '连锁合作申请（2020）', folder: 'qellshzsq2020', onlyIn: 'views' },
      { ...proposal, id: 417, name: '销售合作', folder: 'qelxshzsq2019' },
      { ...proposal, id: 418, name: '黄金单品合作申请', folder: 'qelzglsqy2019' },
      { ...proposal, id: 419, name: '区县连锁合作申请', folder: 'qelzglsqy20192' },
    ]),
    ...flowsOf('营销管理', approvalChain, [
      { id: 1201, name: '铺货活动申请表', table, folder: 'qelphhdqy', onApproved: stockingApproved },
      { id: 1202, name: '分销活动合作协议书', table: 'oa_fxhd_qy', folder: 'qelfxhdqy' },
      {
        id: 1203,
        name: '分销活动',
        table: 'oa_fxhd_qysq',
        folder: 'qelfxhdqy2019',
        onSave: updateRewardLines,
      },
      {
        id: 1204,
        name: '陈列及物料展示合作协议',
        table: 'oa_xs_wlzshxy',
        folder: 'qelclwlzsxy',
        onlyIn: 'views',
      },
      {
        id: 1205,
        name: '片区团建基金使用',
        table: 'oa_fee_pqtj',
        folder: 'qelpqtjjj',
        onStart: addFundBalance,
      },
      {
        id: 1206,
        name: '市场拓展费用申请',
        table: 'oa_fee_marketing',
        folder: 'qelsctzfy',
        onStart: noteQuota,
      },
    ]),
  ],
  functions: {
    pro_oa_client_qy_edit: [saveContract, saveProposal],
    getoaclientqycheck: [
      serverFunction(
        { in_oa_client_qy_id: checkedKey, in_qy_class: optionalParameter('varchar') },
        ({ in_oa_client_qy_id, in_qy_class }, { tables }) => {
          // A distribution activity has no kind, and sends its own key.
          if (!in_qy_class) return verdict(validateActivity(in_oa_client_qy_id, tables))
          // This must be the table's own row and not a copy, because the overlap check leaves the
          // agreement itself out by object identity.
          const agreement = tables.get(table, key, in_oa_client_qy_id)
          // The kind checked here comes from the request, whereas `addTerms` reads the kind stored
          // in the row. An agreement without a stored kind is therefore checked but gets no terms.
          const objection = validateAgreement(agreement, in_qy_class, tables)
          // Terms are generated after a passed check; repeating the check adds no duplicates,
          // since existing rows end the generation early.
          if (!objection) addTerms(agreement, tables)
          return verdict(objection)
        },
      ),
      serverFunction(
        { in_oa_fee_pqtj_id: checkedKey, in_qy_class: optionalParameter('varchar') },
        ({ in_oa_fee_pqtj_id }, { tables }) => verdict(validateFundUse(in_oa_fee_pqtj_id, tables)),
      ),
    ],
    getcwfeemarketingbymanid: marketingQuota,
    /** Only managers may name a party that the firm doesn't list. */
    getiszgflag: serverFunction({ in_dep_station_id: 'int' }, ({ in_dep_station_id }, { people }) => ({
      out_is: Number(
        people.some(
          ({ station_id, station_lx }) => station_id === in_dep_station_id && station_lx !== '销售代表',
        ),
      ),
    })),
  },
  demo({ tables }) {
    addPromotionPolicy(tables)
    // The sample runs for two calendar years from the current one: in 2025 it covers 2025-01-01 to
    // 2026-12-31. As it is in force, a new agreement of that kind and client name within those
    // dates is refused.
    const year = new Date().getFullYear()
    tables.insert(table, key, {
      qy_class: '直供连锁合作协议书',
      qy_status: inForce,
      client_name: '康寿堂大药房城西店',
      start_date: `${year}-01-01`,
      end_date: `${year + 1}-12-31`,
    })
  },
} satisfies Subject
