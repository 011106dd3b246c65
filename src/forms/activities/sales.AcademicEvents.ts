import { auth, listAnswer } from '../../core/firstserver'
import { lookup, type PickerItem } from '../../core/lookups'
import { acceptedRows } from '../../core/transport'
import { textOf } from '../../core/values'
import {
  area,
  choice,
  controllerRows,
  datetime,
  firstForm,
  group,
  rowList,
  text,
  valuesOf,
  type Filling,
} from '../engine'
import { firstActivity, promoted } from './parts/first'

const rowsAt = async (path: string, data: object) =>
  acceptedRows(await auth(path, data, { accepts: listAnswer }))

/** The lines of the budgets that the applicant's department has in the open periods. */
async function budgetLines({ office, owner: { in_office_name } }: Filling): Promise<PickerItem[]> {
  async function linesIn({ text: period, value: cw_period_id }: PickerItem) {
    const budgets = await rowsAt('Common/GetCWBM', { budget_dep_name: in_office_name, cw_period_id })
    const { cw_budget_id } = budgets.find(({ budget_dep_name }) => budget_dep_name === in_office_name) ?? {}
    const lines = cw_budget_id ? await rowsAt('feeCommon/GetKMMX', { budget_dep_name: '', cw_budget_id }) : []
    return lines.map((line) => ({
      text: `${textOf(line.km_name)}（${period}）`,
      value: textOf(line.cw_budget_dtl_id),
    }))
  }
  return (await Promise.all((await lookup(office, 'GetCWZQ')).map(linesIn))).flat()
}

const huodonglist = rowList({
  title: '活动明细',
  table: 'huodonglist',
  key: 'crm_active_dtl_id',
  fields: {
    active_start: datetime('开始时间', { missing: '开始时间不能为空！', control: 'kssjpicker' }),
    active_end: datetime('结束时间', { missing: '结束时间不能为空！', control: 'jssjpicker' }),
    fzr: text('负责人'),
    active_dtl_memo: area('备注'),
  },
  checksChanges: true,
  controls: ['addhuod', 'new-cancelbtn', 'new-savebtn'],
  store: controllerRows('xshd', {
    parent: 'crm_active_id',
    brought: 'huodonglist',
    list: ['GetXSHuoDongDetails', (crm_active_id) => ({ crm_active_id })],
    add: ['XSHuoDongDetailsNew'],
    update: ['XSHuoDongDetailsEdit'],
    remove: ['XSHuoDongDetailsDel', (line) => valuesOf(line, ['crm_active_id', 'crm_active_dtl_id'])],
  }),
})

const amount = (label: string) => text(`${label}(元)`, { keys: 'decimal' })

const feiyonglist = rowList({
  title: '费用明细',
  table: 'feiyonglist',
  key: 'in_xshd_dtl1_id',
  fields: {
    cw_budget_dtl_id: choice('科目名称', {
      rows: budgetLines,
      missing: '科目名称不能为空！',
      control: 'kmmcpicker',
    }),
    ysje: amount('预算金额'),
    ksqje: amount('可申请金额'),
    apply_je: amount('申请金额'),
    sp_je: amount('审批金额'),
    remark: area('备注'),
  },
  checksChanges: true,
  controls: ['addfeiy', 'new-cancelbtn', 'new-savebtn'],
  store: controllerRows('xshd', {
    parent: 'crm_active_id',
    brought: 'feiyonglist',
    add: ['XSFeiYongDetailsNew'],
    update: ['XSFeiYongDetailsEdit'],
    remove: ['XSFeiYongDetailsDel', (line) => valuesOf(line, ['crm_active_id', 'in_xshd_dtl1_id'])],
  }),
})

/** 学术活动: an academic event, with its time slots and its fees. */
export default firstForm({
  ...firstActivity,
  title: '学术活动',
  flow: 'QEL_TESBO_YX_XSHD',
  controller: 'xshd',
  members: { load: 'getxshdinfo', add: 'AddXSHuoDong', update: 'UpdateXSHuoDong' },
  log: 'bdlx_yx_xshd_logBuztype',
  fields: {
    active_date: datetime('活动时间'),
    active_num: text('参加人数', { keys: 'numeric' }),
    active_addr: text('活动地点'),
    ...promoted,
    host_zw: text('主持人及职务'),
    active_md: area('申请理由'),
    ...group('目标与奖惩', {
      active_date_txt1: area('申请目标'),
      active_date_txt2: area('批准目标'),
      active_other: area('奖惩办法'),
    }),
  },
  lists: { huodonglist, feiyonglist },
  saveControl: 'huodongmingxibtn',
  unsaved: '请保存数据！',
  pages: { AcademicEventsApply: {}, AcademicEventsApprove: { approves: true, lock: 'always' } },
})
