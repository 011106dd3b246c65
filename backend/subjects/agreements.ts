/*
 * Declares the flows for agreements with distributors, chains and other clients, which share one
 * table and one road of approval. A flow is either a contract or a proposal, and some add rows
 * through a `started` hook. The functions save an agreement, check it and add its terms, or tell
 * whether a post is held by someone other than a 销售代表. `demo` puts in one agreement that is
 * already in force.
 */
import { serverFunction } from '../functions/function'
import { orSpelt } from '../functions/parameters'
import type { Subject } from '../subject'
import type { Row, Tables } from '../tables'
import { accounts, manager, provinceManager } from '../workflow/roads'
import { flowsOf } from '../workflow/versions'
import { inForce, key, objectionTo, saveContract, saveProposal, table } from './agreements/record'
import { addDiscounts, addStock, addTerms } from './agreements/rows'

const road = [[manager], [provinceManager, accounts]]

/**
 * Approval changes the status on the row it is given. `void` drops the value of the assignment, so
 * the hook returns nothing.
 */
const approved = (agreement: Row) => void (agreement.qy_status = inForce)
/**
 * Contracts and proposals differ in their save function alone. Both are spread into the flows
 * below, so a hook added here reaches each flow of that kind unless the flow sets its own.
 */
const contract = { table, approved, save: saveContract }
const proposal = { table, approved, save: saveProposal }

/**
 * `started` holds a single function, so the flow that needs both stock and discounts gets them
 * through this one, stock first.
 */
function addStockAndDiscounts(agreement: Row, tables: Tables) {
  addStock(agreement, tables)
  addDiscounts(agreement, tables)
}

/** What the firm agrees with distributors, chains and key accounts. */
export default {
  flows: [
    ...flowsOf('营销管理', road, [
      { ...contract, id: 401, name: '经销商合作协议书', folder: 'qeljxshzqy', started: addStock },
      { ...proposal, id: 402, name: '分销商合作申请', folder: 'qelfxshzqy', started: addStock },
      { ...proposal, id: 403, name: '经销商合作申请', folder: 'qeljxshzqy2019', started: addStock },
      { ...proposal, id: 404, name: '战略合作分销商申请', folder: 'qelzlhzqy2020', started: addStock },
      { ...proposal, id: 405, name: '浙江分销商合作申请', folder: 'qelzjfxshzqy' },
      {
        ...contract,
        id: 406,
        name: '浙江经销商合作协议书',
        folder: 'qelzjjxshzqy',
        started: addStockAndDiscounts,
      },
      { ...proposal, id: 407, name: '浙江经销商合作申请', folder: 'qelzjjxshzqy2019', started: addStock },
      { ...proposal, id: 408, name: '经销商战略合作申请', folder: 'qeljxszlhzsq2019' },
    ]),
    ...flowsOf('营销管理', road, [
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
  ],
  functions: {
    pro_oa_client_qy_edit: [saveContract, saveProposal],
    getoaclientqycheck: serverFunction(
      { in_oa_client_qy_id: orSpelt('int', 'interger'), in_qy_class: 'varchar' },
      ({ in_oa_client_qy_id, in_qy_class }, { tables }) => {
        const agreement = tables.get(table, key, in_oa_client_qy_id)
        // The objection is a text to show to the user, or nothing if the agreement may pass.
        // in_qy_class comes from the request and is handed on beside the stored agreement.
        const objection = objectionTo(agreement, in_qy_class, tables)
        // Terms are added only when there is no objection, so an agreement that fails the check
        // gets none from here. This makes the function more than a query: a passed check also
        // writes.
        if (!objection) addTerms(agreement, tables)
        // The answer is a list of one row: 1 with an empty memo if the agreement passes, 0 with
        // the objection if not.
        return [{ out_result: objection ? 0 : 1, out_memo: objection ?? '' }]
      },
    ),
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
    // The year is read when the demo data is made, so the agreement covers the current day. In
    // 2030 it would run from 2030-01-01 to 2031-12-31.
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
