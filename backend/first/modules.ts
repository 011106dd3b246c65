import { appealedPunches, explainPunch } from './attendance'
import {
  addReimbursement,
  claimApplication,
  claimLines,
  linesOfNewest,
  payments,
  saveDeduction,
} from './finance'
import { add, addRow, load, removeRow, update, updateRow, type Module } from './module'

/** The forms of the first generation. Where a table is shared, the newer form keeps the same fields. */
export const modules: Module[] = [
  {
    controller: 'wcsq',
    title: '外出申请',
    appTID: 'QEL_TESBO_HR_WCSQ',
    table: 'oa_hr_out',
    key: 'oa_hr_out_id',
    members: { getdetail: load, addMainInfo: add, updateMainInfo: update },
  },
  {
    controller: 'xjsq',
    title: '休假申请',
    appTID: 'QEL_TESBO_HR_XJSQ',
    table: 'first_xjsq',
    key: 'buzPKID',
    members: { getdetail: load, addMainInfo: add, updateMainInfo: update },
  },
  {
    controller: 'hr',
    title: '考勤申诉',
    appTID: 'QEL_TESBO_HR_KQSS',
    table: 'first_kqss',
    key: 'buzPKID',
    members: {
      GetKQSSInfoByID: load,
      AddKQSS: add,
      GetKQSSListByID: appealedPunches,
      UpdateKQSSMX: explainPunch,
    },
  },
  {
    controller: 'finance',
    title: '费用报销',
    appTID: 'QEL_TESBO_FEE_FYBX',
    table: 'first_fybx',
    key: 'buzPKID',
    started: claimApplication,
    rows: { baoxiaolist: claimLines, zfmxlist: payments },
    members: {
      getfybxinfo: load,
      AddFYBX: addReimbursement,
      GetFYBXDetails: linesOfNewest,
      FYBXDetailsEdit: updateRow(claimLines),
      AddZFDetails: addRow(payments),
      UpdateZFDetails: updateRow(payments),
      DelZFDetails: removeRow(payments),
      UpdateZFInfo: saveDeduction,
    },
  },
]
