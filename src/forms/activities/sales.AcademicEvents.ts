/*
 * Defines the form of an academic event with a list of its time slots and a list of its fees, both
 * written through the xshd controller like the event itself. A fee points to a budget line, and
 * the choices for it are gathered step by step: the periods, the budget of the applicant's
 * department in each, then the lines of that budget. A stored id that is not among these choices
 * is named by a separate query, so that an older fee keeps a readable subject.
 */
import { auth, listAnswer } from '../../core/legacy/server'
import { fetchLookup, type PickerItem } from '../../core/api/lookups'
import { tableQuery } from '../../core/api/queries'
import { acceptedRows } from '../../core/api/transport'
import { textOf } from '../../core/utils/values'
import {
  textarea,
  choice,
  controllerRows,
  datetime,
  legacyForm,
  group,
  rowList,
  text,
  type FormState,
} from '../engine'
import { optionalRows } from '../parts/lookup'
import { legacyActivity, promoted } from './parts/legacy'

/**
 * The lines of the budgets that the applicant's department has in the open periods. If an answer gets lost there are
 * none, since a part of the list would be taken for the whole, and isn't fetched again.
 */
async function budgetLines({ api, owner: { in_office_name } }: FormState): Promise<PickerItem[]> {
  let isComplete = true
  // Gives an empty list for an unusable answer, so that its callers can go on, while the shared
  // flag remembers the loss.
  async function rowsAt(path: string, data: object) {
    const rows = optionalRows(await auth(path, data, { accepts: listAnswer }))
    // Once false it stays false, whichever of the parallel requests answers last. An empty list of
    // rows is truthy and leaves the flag as it is.
    isComplete &&= !!rows
    return rows ?? []
  }
  async function linesIn({ text: period, value: cw_period_id }: PickerItem) {
    const budgets = await rowsAt('Common/GetCWBM', { budget_dep_name: in_office_name, cw_period_id })
    // The answer is searched again for the exact name, so that another department's budget is not
    // taken. A period without a budget for this one adds no lines, but that does not count as a
    // loss.
    const { cw_budget_id } = budgets.find(({ budget_dep_name }) => budget_dep_name === in_office_name) ?? {}
    const lines = cw_budget_id ? await rowsAt('feeCommon/GetKMMX', { budget_dep_name: '', cw_budget_id }) : []
    // The period is part of the label because the lines of several periods share one list, as in
    // 会议费（2027年1月）.
    return lines.map((line) => ({
      text: `${textOf(line.km_name)}（${period}）`,
      value: textOf(line.cw_budget_dtl_id),
    }))
  }
  const lines = (await Promise.all((await fetchLookup(api, 'GetCWZQ')).map(linesIn))).flat()
  // The flag can be read here because the requests of all periods have been awaited.
  return isComplete ? lines : []
}

const subject = choice('科目名称', {
  items: budgetLines,
  required: '科目名称不能为空！',
  control: 'kmmcpicker',
})

/** Names a stored subject that is no longer offered, because its period has closed. */
const closedSubject = choice('', {
  dependsOn: ({ record }) => record.cw_budget_dtl_id,
  async items({ api, record: { cw_budget_dtl_id } }) {
    const query = tableQuery('cw_budget_dtl', [['cw_budget_dtl_id', '=', cw_budget_dtl_id, 'int']])
    const lines = acceptedRows(await api.newauth('listquery_url', query))
    // The value is the record's own id and not one from the answer, so that the entry matches what
    // the field holds.
    return lines.map(({ km_name }) => ({ text: textOf(km_name), value: textOf(cw_budget_dtl_id) }))
  },
})

const huodonglist = rowList({
  title: '活动明细',
  table: 'huodonglist',
  key: 'crm_active_dtl_id',
  fields: {
    active_start: datetime('开始时间', { required: '开始时间不能为空！', control: 'kssjpicker' }),
    active_end: datetime('结束时间', { required: '结束时间不能为空！', control: 'jssjpicker' }),
    fzr: text('负责人'),
    active_dtl_memo: textarea('备注'),
  },
  updateChecks: true,
  controls: ['addhuod', 'new-cancelbtn', 'new-savebtn'],
  store: controllerRows('xshd', {
    parent: 'crm_active_id',
    embedded: 'huodonglist',
    list: ['GetXSHuoDongDetails', (crm_active_id) => ({ crm_active_id })],
    add: ['XSHuoDongDetailsNew'],
    update: ['XSHuoDongDetailsEdit'],
    remove: ['XSHuoDongDetailsDel', ['crm_active_id', 'crm_active_dtl_id']],
  }),
})

const amount = (label: string) => text(`${label}(元)`, { keyboard: 'decimal' })

const feiyonglist = rowList({
  title: '费用明细',
  table: 'feiyonglist',
  key: 'in_xshd_dtl1_id',
  fields: {
    cw_budget_dtl_id: {
      ...subject,
      // A name equal to the id's own text counts as no name. For id 31, 会议费（2027年1月） is shown as
      // it is, while a bare 31 hands the id on to closedSubject; if that gives nothing either, the
      // cell stays empty.
      format(id: unknown, formState: FormState) {
        const name = subject.format?.(id, formState)
        return name && name !== textOf(id) ? name : (closedSubject.format?.(id, formState) ?? '')
      },
    },
    ysje: amount('预算金额'),
    ksqje: amount('可申请金额'),
    apply_je: amount('申请金额'),
    sp_je: amount('审批金额'),
    remark: textarea('备注'),
  },
  updateChecks: true,
  controls: ['addfeiy', 'new-cancelbtn', 'new-savebtn'],
  store: controllerRows('xshd', {
    parent: 'crm_active_id',
    embedded: 'feiyonglist',
    add: ['XSFeiYongDetailsNew'],
    update: ['XSFeiYongDetailsEdit'],
    remove: ['XSFeiYongDetailsDel', ['crm_active_id', 'in_xshd_dtl1_id']],
  }),
})

/** 学术活动: an academic event, with its time slots and its fees. */
export default legacyForm({
  ...legacyActivity,
  title: '学术活动',
  flow: 'QEL_TESBO_YX_XSHD',
  controller: 'xshd',
  members: { load: 'getxshdinfo', add: 'AddXSHuoDong', update: 'UpdateXSHuoDong' },
  log: 'bdlx_yx_xshd_logBuztype',
  fields: {
    active_date: datetime('活动时间'),
    active_num: text('参加人数', { keyboard: 'numeric' }),
    active_addr: text('活动地点'),
    ...promoted,
    host_zw: text('主持人及职务'),
    active_md: textarea('申请理由'),
    ...group('目标与奖惩', {
      active_date_txt1: textarea('申请目标'),
      active_date_txt2: textarea('批准目标'),
      active_other: textarea('奖惩办法'),
    }),
  },
  lists: { huodonglist, feiyonglist },
  saveControl: 'huodongmingxibtn',
  unsavedMessage: '请保存数据！',
  pages: { AcademicEventsApply: {}, AcademicEventsApprove: { approves: true, lock: 'always' } },
})
