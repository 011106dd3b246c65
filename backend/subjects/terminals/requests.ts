/*
 * Describes the terminal request controllers as data: each names its table, key and detail rows,
 * and maps action names to shared handlers. Additions and removals come from one factory and
 * differ in the change_lx value stored with each record, while change requests have tables of
 * their own.
 */
import {
  add,
  addRow,
  listRows,
  load,
  removeRow,
  removeRowByKey,
  update,
  updateRow,
  type Action,
  type Module,
} from '../../server/legacy/module'
import { row } from '../../server/schema'

const coreRows = { table: 'oa_hxzd_dtl', key: 'oa_hxzd_dtl_id', parent: 'oa_hxzd_sq_id' }

/** Additions and removals share one table, where the controller notes which is which. */
const coreModule = (controller: string, stem: string, change_lx: string, appTID: string): Module => ({
  controller,
  title: `核心终端${change_lx}申请`,
  appTID,
  table: 'oa_hxzd_sq',
  key: 'oa_hxzd_sq_id',
  // Both controllers read oa_hxzd_sq, so this test keeps a removal from being treated as an
  // addition, and the reverse.
  owns: (record) => record.change_lx === change_lx,
  rows: { shenqinglist: coreRows },
  actions: {
    getdetail: load,
    // change_lx comes last, so it replaces any value the client sent and the new record passes the
    // owns test above.
    [`Add${stem}`]: (body, call, module) => add({ ...row(body, 'dataModel'), change_lx }, call, module),
    [`Update${stem}`]: update,
    [`${stem}DetailsNew`]: addRow(coreRows),
    [`${stem}DetailsEdit`]: updateRow(coreRows),
    [`${stem}DetailsDel`]: removeRowByKey(coreRows),
  },
})

const changes = { table: 'gwzd_change_dtl', key: 'gwzd_change_dtl_id', parent: 'gwzd_change_id' }

/** Returns the whole row as it is stored. */
const addChange: Action = (body, call, module) => {
  // The result of addRow is dropped, as the caller gets the stored row instead.
  addRow(changes)(body, call, module)
  // Takes the last row for the new one, which holds as long as addRow appends.
  return call.tables.rows(changes.table).at(-1)
}

/** The terminal requests of the legacy server. */
export const requestModules: Module[] = [
  coreModule('hxzdn', 'HXZDXZ', '新增', 'QEL_TESBO_YX_HXZDADD'),
  coreModule('hxzddel', 'HXZDSC', '删除', 'QEL_TESBO_YX_HXZDADEL'),
  {
    controller: 'nadt',
    title: '终端变更',
    appTID: 'QEL_TESBO_YX_ZDBG',
    table: 'gwzd_change',
    key: 'gwzd_change_id',
    rows: { zhongduanlist: changes },
    actions: {
      getxzscinfo: load,
      AddNADTerminal: add,
      UpdateNADTerminal: update,
      GetNADTerminalDetails: listRows(changes),
      NADTerminalDetailsNew: addChange,
      NADTerminalDetailsEdit: updateRow(changes),
      NADTerminalDetailsDel: removeRow(changes),
    },
  },
]
