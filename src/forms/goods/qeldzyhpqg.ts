import { newcommonOpeners } from '../../core/navigation/pickerOpeners'
import {
  applicantButtons,
  requireRows,
  hiddenKey,
  picker,
  recordRows,
  requestForm,
  rowList,
  text,
  type Check,
} from '../engine'
import { purpose } from '../parts/purpose'
import { relatedFlows } from '../parts/relatedFlows'
import { noPurchaseLines, purchase, purchaseLines } from './parts/purchase'

/** Picks a budget line. The picker also chooses the department and returns it next to the rows. */
const budgetLine = (label: string, control?: string) =>
  picker(
    label,
    {
      opener: newcommonOpeners.openfeeKMMX2,
      args: () => [false, '', ''],
      toValues: ([line], _, answer) => ({
        fybm: answer.cw_budget_name,
        fybm_id: answer.cw_budget_id,
        fyxm: line.km_name,
        fyxm_id: line.cw_budget_dtl_id,
      }),
    },
    { control },
  )

const itemChecks = [
  ['wp_mc', '物品名称不能为空'],
  ['wp_gg', '物品规格不能为空'],
  ['cg_num', '采购数量不能为空'],
  ['cg_dj', '预算单价不能为空'],
  ['cp_je', '预算数量(元)不能为空'],
] as const

const chanplist = rowList({
  ...purchaseLines,
  fields: {
    ...purchaseLines.fields,
    fybm: budgetLine('费用部门'),
    fybm_id: hiddenKey(),
    fyxm: budgetLine('费用项目', 'kmmxselect'),
    fyxm_id: hiddenKey(),
    ...purpose,
    khdwlx: { ...purpose.khdwlx, label: '客户类型' },
    memo: text('备注'),
  },
  lockChoicesOnEdit: true,
  checks: itemChecks,
  updateChecks: true,
  store: recordRows({ parent: 'oa_wp_cg_sq_id' }),
})

/** In `views` a line must also say who pays for it and whom it serves. */
const chargedLines = {
  ...chanplist,
  checks: [
    ...itemChecks,
    ['fybm', '费用部门不能为空'],
    ['fyxm', '费用项目不能为空'],
    ['khdw', '客户单位全称不能为空'],
    ['khdwlx', '客户类型不能为空'],
    ['fwnr', '服务内容不能为空'],
    ['fwdx', '服务对象不能为空'],
  ] satisfies Check[],
}

const approversLists = { chanplist: chargedLines, prodlist: relatedFlows }

/** In `views` the applicant also enters what was actually paid. */
const applicantsLists = {
  ...approversLists,
  chanplist: {
    ...chargedLines,
    fields: {
      ...chanplist.fields,
      sjdj: text('实际单价', { keyboard: 'decimal' }),
      sjje: text('实际金额(元)', { keyboard: 'decimal' }),
      dtl_memo: text('补充说明'),
    },
  },
}

/** 低值易耗品请购单: an employee asks for low-value consumables to be bought. */
export default requestForm({
  title: '低值易耗品请购单',
  table: 'oa_wp_cg_sq',
  fields: purchase,
  lists: { chanplist },
  before: { next: requireRows('chanplist', noPurchaseLines) },
  pages: {
    Apply: { buttons: applicantButtons },
    Examine: { checks: [['flow_title', '请填写请示标题!']], lock: ['finished', 'cameBack'] },
    'views/Apply': { lists: applicantsLists },
    'views/Examine': { lists: approversLists },
  },
})
