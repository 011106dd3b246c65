import { textarea, controllerRows, date, legacyHeaderChecks, legacyForm, rowList, display } from '../engine'

/** 考勤申诉 (legacy): an attendance appeal. */
export default legacyForm({
  title: '考勤申诉',
  flow: 'QEL_TESBO_HR_KQSS',
  controller: 'hr',
  members: { load: 'GetKQSSInfoByID', add: 'AddKQSS' },
  log: 'bdlx_yx_kqss_logBuztype',
  removesFiles: 'Common/DelFile',
  fields: {
    SSKSSJ: date('申诉开始时间：', { control: 'sskspicker' }),
    SSJSSJ: date('申诉结束时间：', { control: 'ssjspicker' }),
  },
  checks: legacyHeaderChecks,
  unsavedMessage: '请先保证基本信息！',
  saveLabel: '查询考勤异常信息',
  lists: {
    chanplist: rowList({
      title: '考勤异常信息',
      table: 'oa_work_inout',
      fields: {
        workdate: display('上班时间', { saved: false }),
        checkInStatus: display('考勤签到状态', { saved: false }),
        checkOutStatus: display('考勤签退状态', { saved: false }),
        report_memo: textarea('申诉理由:'),
      },
      labels: { edit: '申诉' },
      store: controllerRows('hr', {
        list: ['GetKQSSListByID', (kqssid) => ({ kqssid })],
        update: ['UpdateKQSSMX', ['oa_work_inout_id', 'report_memo']],
      }),
    }),
  },
  pages: {
    kqssApply: { heading: '考勤结果申诉申请表' },
    kqssApprove: { heading: '考勤结果申诉审批', approves: true, lock: 'always' },
  },
})
