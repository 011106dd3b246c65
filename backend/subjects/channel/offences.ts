/*
 * Defines two legacy report modules, each a main record with detail rows, mostly from the standard
 * module actions. Adding a monitoring code is the exception: it checks the code, skips duplicates
 * and completes the row with the goods looked up for it.
 */
import {
  add,
  addRow,
  load,
  recordOf,
  removeRowByKey,
  rowsOf,
  update,
  updateRow,
  type Action,
  type Module,
} from '../../server/legacy/module'
import { refuse } from '../../server/responses'
import { row, text } from '../../server/schema'
import { manager, ownChain } from '../../server/workflow/approvalChains'
import { goodsOf } from '../terminals/scans'

/**
 * `parent` is the column by which a detail row points to its report; the same description serves
 * the row list and the row actions.
 */
const codes = { table: 'oa_xs_ch_dtl', key: 'oa_xs_ch_dtl_id', parent: 'oa_xs_ch_id' }
const prices = { table: 'oa_xs_jgwg_dtl', key: 'oa_xs_jgwg_dtl_id', parent: 'oa_xs_jgwg_id' }

/** A code that is already in the report adds no second row. */
const addCode: Action = (body, call, module) => {
  const { tables } = call
  const given = row(body, '明细')
  const { oa_xs_ch_id } = recordOf(call, module, given.oa_xs_ch_id)
  const cp_zgm = text(given.cp_zgm, 'cp_zgm')
  // Anything but digits, including an empty text, is refused before the goods are looked up.
  if (!/^\d+$/.test(cp_zgm)) refuse('没有找到此监管码')
  // The key 0 tells the caller that no row was added. The same code may still appear in another
  // report.
  if (rowsOf(tables, codes, oa_xs_ch_id).some((other) => other.cp_zgm === cp_zgm)) return { [codes.key]: 0 }
  const { goodsname, lotno, num } = goodsOf(tables, cp_zgm)
  // The looked-up name, batch and quantity come after the spread, so they replace such values sent
  // by the page.
  return tables.insert(codes.table, codes.key, {
    ...given,
    cp_jc: goodsname,
    cp_ph: lotno,
    ch_num: String(num),
  })
}

/** The legacy reports of cross-region selling and of retail prices. */
export const offenceModules: Module[] = [
  {
    controller: 'xsch',
    title: '产品窜货举报',
    appTID: 'QEL_TESBO_YX_XSCH',
    table: 'oa_xs_ch',
    key: 'oa_xs_ch_id',
    // Its pages can only send a request on, so the last step ends it by itself.
    approvalChain: [[manager], ...ownChain],
    rows: { mxlist: codes },
    actions: {
      getdetail: load,
      SaveMainInfo: add,
      UpdateMainInfo: update,
      addmxInfo: addCode,
      updatemxInfo: updateRow(codes),
      delmxInfo: removeRowByKey(codes),
    },
  },
  {
    controller: 'xsjgwg',
    title: '产品零售价违规终端上报',
    appTID: 'QEL_TESBO_YX_JGWG',
    table: 'oa_xs_jgwg',
    key: 'oa_xs_jgwg_id',
    rows: { xsjgwglist: prices },
    actions: {
      getdetail: load,
      addMainInfo: add,
      updateMainInfo: update,
      addDtlInfo: addRow(prices),
      updateDtlInfo: updateRow(prices),
      delDtlInfo: removeRowByKey(prices),
    },
  },
]
