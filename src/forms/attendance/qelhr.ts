/*
 * Lets an employee pick a period and explain the punch records that fall in it. The period is the
 * header's two dates; the records form a list that is read through a link table and keyed by the
 * appeal, so it depends on a saved header. Rows can be edited but not added or removed, and a
 * later save of the header reloads them in the background.
 */
import { rowsWhere } from '../../core/api/queries'
import type { Row } from '../../core/api/answers'
import { day } from '../../core/utils/dates'
import type { ApiClient } from '../../core/api/apiClient'
import { ignoreLost } from '../../core/api/networkErrors'
import { applicantButtons, textarea, date, recordRows, requestForm, rowList, display } from '../engine'

/** Maps the displayed fields of a punch record to its columns. */
const columns = {
  oa_work_inout_id: 'oa_work_inout_id',
  workdate: 'work_date',
  checkintime: 'in_work_time',
  checkingpsaddress: 'in_work_addr',
  checkinflag: 'in_flag',
  checkouttime: 'out_work_time',
  checkoutgpsaddress: 'out_work_addr',
  checkoutflag: 'out_flag',
  report_memo: 'report_memo',
}

/** The punch records that the server has attached to an appeal. */
async function punchRecords(api: ApiClient, appeal: string | number): Promise<Row[] | undefined> {
  // Two queries in turn: the link rows of this appeal give the record ids, then the records are
  // fetched by them. If the first one fails, its undefined is passed on and the second isn't sent.
  const attached = await rowsWhere(api, 'oa_work_kqjlss_dtl', [['kqssid', '=', appeal, 'int']])
  // Each id is followed by a comma, the last one too: 12 and 15 become "12,15,".
  const keys = attached?.map((row) => `${String(row.checkindata)},`).join('')
  const records =
    attached && (await rowsWhere(api, 'oa_work_inout', [['oa_work_inout_id', 'IN', keys, 'int']]))
  // Only mapped columns and the two below reach the list. An approval flag of 1 shows 已通过; 0 or
  // null shows nothing.
  return records?.map((row) => ({
    ...Object.fromEntries(Object.entries(columns).map(([name, column]) => [name, row[column]])),
    report_makedate: day(row.report_makedate),
    isworkflowapproved: Number(row.isworkflowapproved) ? '已通过' : '',
  }))
}

/** 考勤申诉: an employee explains the punch records of a period. */
export default requestForm({
  title: '考勤申诉',
  table: 'oa_work_kqjlss',
  key: 'kqssid',
  fields: {
    sskssj: date('开始日期', { control: 'sskspicker' }),
    ssjssj: date('结束日期', { control: 'ssjspicker' }),
  },
  periods: [['sskssj', 'ssjssj']],
  checks: [
    ['flow_archno', '档案室不能为空！'],
    ['flow_title', '请示标题不能为空！'],
  ],
  lists: {
    chanplist: rowList({
      title: '考勤记录',
      table: 'oa_work_inout',
      fields: {
        workdate: display('日期'),
        checkintime: display('签到时间', { saved: false }),
        checkouttime: display('签退时间', { saved: false }),
        checkinflag: display('签到状态'),
        checkoutflag: display('签退状态'),
        checkingpsaddress: display('签到地点', { saved: false }),
        checkoutgpsaddress: display('签退地点', { saved: false }),
        report_makedate: display('申诉日期', { saved: false }),
        isworkflowapproved: display('申诉审批', { saved: false }),
        report_memo: textarea('申诉原因'),
      },
      // Reading is custom, while updating is borrowed from the standard record store.
      store: (appeal, list) => ({
        list: () => punchRecords(appeal.api, appeal.key()),
        update: recordRows({})(appeal, list).update,
      }),
    }),
  },
  // The server replaces the punch records with those of the new period. After the first save they are loaded anyway.
  onSaved: ({ lists }, wasNew) => wasNew || void ignoreLost(lists.chanplist.load),
  pages: {
    kqssApply: { buttons: applicantButtons },
    kqssApprove: { lock: 'always' },
  },
})
