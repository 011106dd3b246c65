/*
 * Declares the co-visit form for the applicant's page and the approver's page, which share fields
 * and checks but differ in columns, locks and buttons. Choosing a colleague fills in the post
 * under two names, one shown and one stored, and showPost keeps the shown one equal to the stored
 * one. Chosen times are completed with a date before they are compared.
 */
import type { Row } from '../../core/api/answers'
import { day, today } from '../../core/utils/dates'
import { alert } from '../../platform/dialogs'
import { deleteAtOnce } from '../../workflow/steps'
import { applicantButtons, employee, hidden, lookup, requestForm, text, time } from '../engine'
import { gps, place } from '../parts/place'
import { conclusions, endsBeforeStart, inOrder, ratings } from './parts/covisit'

/**
 * Used twice: as saved columns, and as fields the approver can't change.
 */
const scores = ['ly', 'gr_xx', 'yy_cl', 'kh_gx', 'cp_zs', 'sl_jq'] as const
/**
 * Apart from the rest so that the approver's page can put the shown post between the two groups.
 */
const post = ['assist_dep_statioin_memo', 'assist_dep_station_id'] as const
const rest = [
  'start_date',
  'end_date',
  'visit_assist_goal',
  'find_question',
  'better_way',
  'gps_address',
  'gps_jd',
  'gps_wd',
  'assist_jg',
  ...scores,
  'assist_man_yj',
  'db_lx',
  'visit_kh',
] as const

/**
 * The shown field is not saved by itself, so it is refilled from the stored one on load and on
 * each derivation. A value written only to the shown field would be overwritten here; the employee
 * picker therefore sets both.
 */
const showPost = ({ record }: { record: Row }) =>
  (record.assist_dep_station_memo = record.assist_dep_statioin_memo)

/** 客户协访: a co-visit; the user rates the work of a colleague whom they accompanied to a terminal. */
export default requestForm({
  title: '客户协访',
  table: 'oa_client_visit_assist',
  fields: {
    ...employee(
      '协访对象',
      {
        assist_dep_station_memo: 'dep_station_memo',
        assist_dep_statioin_memo: 'dep_station_memo',
        assist_dep_station_id: 'dep_station_id',
      },
      { control: 'bxfr', selectnum: 'bxfrbtn', noKey: '0', saved: false, loaded: true },
    ),
    // The same text under the table's misspelled column name. The label names it in a notice of concurrent edits.
    assist_dep_statioin_memo: { ...hidden(''), label: '协访对象' },
    visit_kh: text('终端'),
    db_lx: lookup('客户类型', 'GetKHLX', { control: 'zdpicker' }),
    start_date: time('开始时间', { control: 'ksrq' }),
    end_date: time('结束时间', { control: 'jsrq' }),
    ...place,
    ...ratings,
    ...conclusions,
  },
  columns: [...post, ...rest],
  checks: [
    ['assist_dep_station_memo', '协访对象不能为空！'],
    ['visit_kh', '终端不能为空！'],
    ['start_date', '开始时间不能为空！'],
    ['end_date', '结束时间不能为空！'],
    ['gr_xx', '个人形象不能为空！'],
    ['ly', '礼仪不能为空！'],
    ['yy_cl', '异议处理不能为空！'],
    ['kh_gx', '客户关系不能为空！'],
    ['cp_zs', '产品知识不能为空！'],
    ['sl_jq', '上量技巧不能为空！'],
    ['find_question', '发现问题不能为空！'],
    ['better_way', '改进计划不能为空！'],
    ['assist_jg', '协访成果不能为空！'],
    inOrder,
  ],
  onLoad: showPost,
  derive: showPost,
  // Expects a bare time: 09:30 becomes the record's date, a space and 09:30. Today stands in when
  // the record has no applyTime. A cleared time is skipped, or a date without a time would be left
  // behind.
  onChange({ record }, field) {
    if ((field !== 'start_date' && field !== 'end_date') || !record[field]) return
    // The times always fall on the record's date, whenever they are chosen.
    record[field] = `${day(record.applyTime) || today()} ${record[field]}`
    // This only warns and keeps the chosen value. It comes after the date has been added, so that
    // both times are compared in their full form.
    if (record.end_date && endsBeforeStart(record)) void alert('结束时间不能小于开始时间')
  },
  saveControl: 'savebaseinfobtn',
  photos: { stamp: gps.address, gallery: false },
  views_wf2: { photos: { gallery: false } },
  pages: {
    AssistanceRecord: { buttons: applicantButtons, onDelete: deleteAtOnce, lock: { untilSaved: true } },
    AssistanceRecordApprove: {
      columns: [...post, 'assist_dep_station_memo', ...rest],
      readonly: ['assist_dep_station_memo', 'gps_address', ...scores],
      lock: { record: ['ended', 'cameBack'], files: 'ended' },
      buttons: ['next', 'over', 'back', 'Dis', 'term'],
    },
  },
})
