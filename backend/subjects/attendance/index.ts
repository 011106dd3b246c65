/*
 * Offers attendance requests through two routes: workflow flows with their own pages, and modules
 * reached by controller and action names. Going out uses the same table on both routes, so a
 * change to its columns affects both, while leave and attendance appeals are kept in separate
 * tables for each. For appeals, the flow stores a list of punches on each save, whereas the module
 * works out the irregular punches when asked.
 */
import { add, load, update } from '../../server/legacy/module'
import type { Subject } from '../../server/subject'
import { usualChain } from '../../server/workflow/approvalChains'
import { flowsOf } from '../../server/workflow/versions'
import { appealedPunches, attachPunches, explainPunch } from './appeals'
import { addLeave } from './leave'

/** Going out, trips, leave and appeals. */
export default {
  flows: flowsOf('人事相关', usualChain, [
    { id: 101, name: '外出申请', table: 'oa_hr_out', folder: 'qelwcsq' },
    { id: 102, name: '出差申请', table: 'oa_hr_trip', folder: 'qelccsq' },
    { id: 103, name: '休假申请', table: 'oa_hr_rest', folder: 'qelxjsq' },
    { id: 104, name: '销假申请', table: 'oa_hr_rest_xj', folder: 'qelsqxj' },
    {
      id: 105,
      name: '考勤申诉',
      table: 'oa_work_kqjlss',
      key: 'kqssid',
      folder: 'qelhr',
      pages: ['kqssApply', 'kqssApprove'],
      onSave: attachPunches,
    },
    { id: 106, name: '考勤拜访申诉', table: 'oa_hr_bfss', folder: 'qelbfkqss' },
    { id: 107, name: '拜访异常', table: 'oa_client_bfxf_ss', folder: 'qelbfxfss' },
  ]),
  modules: [
    {
      controller: 'wcsq',
      title: '外出申请',
      appTID: 'QEL_TESBO_HR_WCSQ',
      table: 'oa_hr_out',
      key: 'oa_hr_out_id',
      actions: { getdetail: load, addMainInfo: add, updateMainInfo: update },
    },
    {
      controller: 'xjsq',
      title: '休假申请',
      appTID: 'QEL_TESBO_HR_XJSQ',
      table: 'first_xjsq',
      key: 'buzPKID',
      actions: { getdetail: load, addMainInfo: add, updateMainInfo: update },
    },
    {
      controller: 'hr',
      title: '考勤申诉',
      appTID: 'QEL_TESBO_HR_KQSS',
      table: 'first_kqss',
      key: 'buzPKID',
      actions: {
        GetKQSSInfoByID: load,
        AddKQSS: add,
        GetKQSSListByID: appealedPunches,
        UpdateKQSSMX: explainPunch,
      },
    },
  ],
  // Needs the list of people, because balances are written per employee; someone added to the list
  // afterwards gets none from this run.
  masterData: ({ tables, people }) => addLeave(tables, people),
} satisfies Subject
