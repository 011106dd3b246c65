/*
 * Declares shipping on credit to the server: its flow, the module xsfh and the services of the
 * three neighbouring files. All of them work on the same table and key from the record file, so a
 * request saved through one controller can be opened through another.
 */
import { add, addRow, load, update, type Action, type Module } from '../../server/legacy/module'
import { id, object, row } from '../../server/schema'
import type { Subject } from '../../server/subject'
import { accounts, approval, manager } from '../../server/workflow/approvalChains'
import { flowsOf } from '../../server/workflow/versions'
import { deliveryServices } from './delivery'
import { erpServices } from './erp'
import { fileServices } from './files'
import { appTID, key, orderLines, removeLine, table, title } from './record'

const SaveMain: Action = (body, call, module) => {
  if (!row(body, 'dataModel').isNew) return update(body, call, module)
  // The id exists only after add has run, so the record is fetched again by that id to receive
  // in_sp_id, which equals the key as a number.
  const record = call.tables.get(table, key, add(body, call, module)[key])
  record.in_sp_id = Number(record[key])
  return { [key]: record[key], in_sp_id: record.in_sp_id }
}

/**
 * The goods_d field is part of the expected body but doesn't select the line; removeLine goes by
 * the two ids and refuses a line of another request.
 */
const DelDtl: Action = (body, { tables }) => {
  const line = object({ oa_fhd_id: id, oa_fhd_dtl_id: id, goods_d: id })(body, '请求')
  removeLine(tables, orderLines, line.oa_fhd_id, line.oa_fhd_dtl_id)
}

/** The flow type is declared here once; the controller ccd stores requests of the same type. */
const xsfh: Module = {
  controller: 'xsfh',
  title,
  appTID,
  table,
  key,
  approvalChain: [[manager], [approval('商务科审批', '商务代表')], [accounts]],
  rows: { mxlist: orderLines },
  actions: { getdetail: load, SaveMain, AddDtl: addRow(orderLines), DelDtl },
}

/** Shipping on credit: one record behind three sets of pages. */
export default {
  flows: flowsOf(
    '营销管理',
    [[manager], [approval('商务科长审批', '主管')], [accounts]],
    [{ id: 1501, name: title, table, folder: 'qelxsfh' }],
  ),
  modules: [xsfh],
  legacyServices: { ...deliveryServices, ...erpServices, ...fileServices },
} satisfies Subject
