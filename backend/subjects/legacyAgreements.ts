/*
 * Builds the legacy modules for five kinds of agreement and one activity request, all stored in
 * the one table of the current agreements. `qy_class` tells the kinds apart: a module owns only
 * records of its own title, and adding one of another class is refused. The kinds fall into two
 * families, chains and distributors, which differ in their row lists, their actions and the rows
 * that a new agreement receives. The check service passes a stored agreement to the same module
 * that supplies the table and key.
 */
import { modelService, type LegacyCall } from '../server/legacy/call'
import {
  add,
  addRow,
  listRows,
  load,
  removeRowByKey,
  update,
  updateRow,
  type Action,
  type Module,
  type RowList,
} from '../server/legacy/module'
import { refuse } from '../server/responses'
import { id, object, row, text } from '../server/schema'
import { service } from '../server/service'
import type { Subject } from '../server/subject'
import type { Row } from '../server/tables'
import { key, validateAgreement, table } from './agreements/record'
import { addDiscounts, addPrices, addStock, addStocking } from './agreements/rows'

/**
 * The kind becomes part of both names: `jh` gives a table ending in `_jh` and a key ending in
 * `_jh_id`. The parent column is the agreement's own key.
 */
const listOf = (kind: string): RowList => ({
  table: `${table}_${kind}`,
  key: `${table}_${kind}_id`,
  parent: key,
})

/**
 * The names on the left are bound by position, so both lists must keep the same order.
 */
const [jh, tj, jg, kc, xszk, ph] = [
  listOf('jh'),
  listOf('tj'),
  listOf('jg'),
  listOf('kc'),
  listOf('xszk'),
  listOf('ph'),
]

/**
 * `jg` can be listed and updated but has no action to add or remove rows; `addPrices` runs when
 * the agreement is added.
 */
const ofChains = {
  rows: { jhlist: jh, tjlist: tj, jglist: jg },
  actions: {
    GetjhDetail: listRows(jh),
    addjhInfo: addRow(jh),
    updatejhInfo: updateRow(jh),
    deljhInfo: removeRowByKey(jh),
    GettjDetail: listRows(tj),
    addtjInfo: addRow(tj),
    updatetjInfo: updateRow(tj),
    deltjInfo: removeRowByKey(tj),
    GetJGDetail: listRows(jg),
    updateJGInfo: updateRow(jg),
  },
  given: [addPrices],
}

/**
 * `kc` has no action to add rows and `xszk` none to remove them, while `ph` has no action here and
 * appears only among the row lists.
 */
const ofDistributors = {
  rows: { kclist: kc, xszklist: xszk, phlist: ph },
  actions: {
    GetkcDetail: listRows(kc),
    updatekcInfo: updateRow(kc),
    delkcInfo: removeRowByKey(kc),
    GetxszkDetail: listRows(xszk),
    addxszkInfo: addRow(xszk),
    updatexszkInfo: updateRow(xszk),
  },
  given: [addStock, addDiscounts, addStocking],
}

/**
 * `in` tests whether the record has the property at all, so a record with an `in_sp_id` of null
 * still counts, and one without the property is not owned whatever its class.
 */
const isOfKind = (kind: string) => (record: Row) => record.qy_class === kind && 'in_sp_id' in record

/** One kind of agreement, whose own actions end in `suffix`. A new one is `given` the rows that no page adds. */
function agreement(
  title: string,
  appTID: string,
  suffix: string,
  { rows, actions, given }: typeof ofChains | typeof ofDistributors,
): Module {
  const addWithRows: Action = (body, call, module) => {
    // Checked before anything is stored, because a record of another class would not pass this
    // module's `owns`.
    if (row(body, 'dataModel').qy_class !== title) refuse(`协议类别不是${title}`)
    const keys = add(body, call, module)
    // The rows need the keys that `add` returns, so they can only follow it.
    for (const addRows of given) addRows(keys, call.tables)
    return keys
  }
  // The suffix keeps the main actions of the five modules apart, as they share the controller
  // `qysq`: 4 gives `getdetail4`, and the empty suffix plain `getdetail`.
  return {
    controller: 'qysq',
    title,
    appTID,
    table,
    key,
    owns: isOfKind(title),
    rows,
    actions: {
      ...actions,
      [`getdetail${suffix}`]: load,
      [`SaveMainInfo${suffix}`]: addWithRows,
      [`UpdateMainInfo${suffix}`]: update,
    },
  }
}

const check = service(
  object({ in_oa_client_qy_id: id, in_qy_class: text }),
  ({ in_oa_client_qy_id, in_qy_class }, { tables }: LegacyCall) => {
    const objection = validateAgreement(tables.get(table, key, in_oa_client_qy_id), in_qy_class, tables)
    // An objection turns the result to 0 and is returned as the memo; without one the result is 1
    // and the memo is empty.
    return { result: objection ? 0 : 1, out_memo: objection ?? '' }
  },
)

/** No page reads this flag, so the demo sets it for every department. */
const departmentFlag = modelService(object({ dep_id: id }), () => true)

/** The agreements of the legacy server, which share a table with the current ones. */
export default {
  modules: [
    agreement('区县大客户合作协议书', 'QEL_TESBO_XS_QXDKHQY', '4', ofChains),
    agreement('商供连锁合作协议书', 'QEL_TESBO_XS_SGLSQY', '2', ofChains),
    agreement('直供连锁合作协议书', 'QEL_TESBO_XS_ZGLSQY', '3', ofChains),
    agreement('浙江分销商合作协议书', 'QEL_TESBO_XS_ZJFXQY', '6', ofDistributors),
    agreement('浙江经销商合作协议书', 'QEL_TESBO_XS_ZJJXSQY', '', ofDistributors),
    {
      controller: 'phhdqy',
      title: '铺货活动申请表',
      appTID: 'QEL_TESBO_XS_PHHDSQ',
      table,
      key,
      owns: isOfKind('铺货活动申请表'),
      actions: { getdetail: load, AddMainInfo: add, UpdateMainInfo: update },
    },
  ],
  legacyServices: { 'crmCommon/GetOAClientQYCheck': check, 'crmCommon/GetISZJbyDepID': departmentFlag },
} satisfies Subject
