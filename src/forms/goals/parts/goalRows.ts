/*
 * Defines the goal lines of a goal sheet and how they are listed, changed and removed. Picking an
 * indicator fills in its code, category, weight and unit, after which the targets and past results
 * can be entered. Changes and removals go through stored procedures under the sheet's key, and the
 * list is loaded again after a change.
 */
import { newcommonOpeners } from '../../../core/navigation/pickerOpeners'
import { runProcedure } from '../../../core/api/queries'
import {
  textarea,
  hidden,
  hiddenKey,
  number,
  rowPicker,
  procedureRows,
  rowList,
  display,
  text,
} from '../../engine'
import { listGoals } from './sheet'

/**
 * Some columns have no field of the same name in the list below: item_code, sys_makeman,
 * cur_fact_jg and item_df are supplied by update in the store.
 */
const procedure = procedureRows({
  parent: 'oa_hr_mbzl_id',
  save: 'pro_oa_hr_mbzl_dtl_edit_2022',
  columns: {
    oa_hr_mbzl_dtl_id: 'int',
    oa_hr_mbzl_id: 'int',
    kh_item_name: 'varchar',
    item_qz: 'int',
    pre_fact_jg3: 'varchar',
    pre_fact_jg2: 'varchar',
    pre_fact_jg1: 'varchar',
    item_goal: 'varchar',
    pg_bz: 'varchar',
    cur_fact_jg: 'varchar',
    item_df: 'int',
    item_dw: 'varchar',
    sys_makeman: 'varchar',
    tj_cp_id: 'int',
    tj_lx: 'varchar',
    tj_cp_name: 'varchar',
    cw_flag: 'varchar',
    kh_item_index: 'int',
    item_code: 'varchar',
    item_order: 'varchar',
  },
  anonymous: true,
})

/** The goals of a sheet. The server creates them with it; none can be added. */
export const goalRows = rowList({
  title: '绩效目标',
  table: 'oa_hr_mbzl_dtl',
  fields: {
    ...rowPicker(
      '考核指标',
      {
        kh_item_name: 'kh_item_name',
        kh_item_index: 'kh_item_2022_id',
        kh_item_code: 'item_code',
        cw_flag: 'cw_flag',
        item_qz: 'item_qz',
        item_dw: 'kh_dw',
      },
      { opener: newcommonOpeners.openmpgxInfo, args: () => ['bkhr_gwbtn'] },
      { control: 'opnekhxsel' },
    ),
    // The procedure takes it as item_code.
    kh_item_code: hidden('', { saved: false }),
    cw_flag: display('类别'),
    item_qz: number('权重'),
    item_dw: display('单位'),
    item_goal: text('目标值'),
    pg_bz: textarea('评估标准'),
    tj_cp_id: hiddenKey(),
    tj_cp_name: hidden(''),
    tj_lx: hidden(''),
    item_order: hidden(''),
    pre_fact_jg1: text('往期实绩1'),
    pre_fact_jg2: text('往期实绩2'),
    pre_fact_jg3: text('往期实绩3'),
  },
  store(owner, list) {
    // Only the update is taken over; listing and removal have their own calls below.
    const { update } = procedure(owner, list)
    return {
      reloadAfterChange: true,
      list: () => listGoals(owner, 'getoambzldtl', 'integer', owner.key()),
      // The fixed values follow the spread so that they win over the row's own. Saving a goal
      // therefore sends an empty result and a score of 0, whatever the row held. The picked code
      // is passed on under the name the procedure uses.
      update: (row) =>
        update({
          ...row,
          cur_fact_jg: '',
          item_df: 0,
          item_code: row.kh_item_code,
          sys_makeman: owner.record.employeeName,
        }),
      // Needs the keys of both the row and its sheet, and sends the same employee name as an
      // update does.
      async remove(row) {
        // The server expects the trailing space in the key's name, and the type int for the user's name.
        return runProcedure(owner.api, 'pro_oa_hr_mbzl_dtl_del_2022', [
          ['oa_hr_mbzl_dtl_id ', 'int', row.oa_hr_mbzl_dtl_id],
          ['in_oa_hr_mbzl_id', 'int', owner.key()],
          ['in_sys_makeman', 'int', owner.record.employeeName],
        ])
      },
    }
  },
  labels: { none: '没有绩效目标' },
})
