/*
 * Declares the co-visit form for the khxf controller, which has separate members for loading,
 * adding and updating. The applicant needs a photo before sending the record on. The approver's
 * page is locked, yet it saves quietly before each send, and a save that fails blocks the send.
 */
import { blocked, datetime, employee, legacyHeaderChecks, legacyForm, requireFiles, text } from '../engine'
import { place } from '../parts/place'
import { conclusions, inOrder, ratings } from './parts/covisit'

/**
 * One text for two places, the notice on an unsaved record and the check for files, so that the
 * applicant reads the same in both.
 */
const noPhoto = '请上传拍照图片!'

/** 客户协访 (co-visit) on the legacy server. */
export default legacyForm({
  title: '客户协访',
  flow: 'QEL_TESBO_YX_KHXF',
  controller: 'khxf',
  members: { load: 'getdetail', add: 'AddXFJL', update: 'UpdateXFJL' },
  key: 'oa_client_visit_assist_id',
  log: 'bdlx_yx_khxf_logBuztype',
  fields: {
    ...employee(
      '协访对象',
      { assist_dep_station_memo: 'dep_station_memo', assist_dep_station_id: 'dep_station_id' },
      { legacy: true, control: 'bxfr', selectnum: 'bxfrbtn', noKey: '0' },
    ),
    visit_kh: text('拜访客户'),
    start_date: datetime('开始时间', { control: 'ksrq' }),
    end_date: datetime('结束时间', { control: 'jsrq' }),
    ...place,
    ...ratings,
    ...conclusions,
  },
  checks: [...legacyHeaderChecks, ['assist_dep_station_memo', '协访对象不能为空！'], inOrder],
  saveControl: 'savebaseinfobtn',
  pages: {
    AssistanceRecord: { unsavedMessage: noPhoto, before: { next: requireFiles(noPhoto) } },
    AssistanceRecordApprove: {
      approves: true,
      lock: 'always',
      // The record is saved again before each approval.
      before: { send: async ({ store }) => !(await store.save?.({ quiet: true })) && blocked },
    },
  },
})
