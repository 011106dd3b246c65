import { rowOf, type Row } from '../../../core/api/answers'
import { fetchLookup } from '../../../core/api/lookups'
import { deferErrors, ignoreLost } from '../../../core/api/networkErrors'
import { acceptedOrAlert, answerOrAlert } from '../../../core/api/apiClient'
import { newcommonOpeners } from '../../../core/navigation/pickerOpeners'
import { callProcedure, rowsWhere } from '../../../core/api/queries'
import { isUnconfirmed } from '../../../core/api/transport'
import { isSameValue } from '../../../core/utils/values'
import { alert, confirm, during } from '../../../platform/dialogs'
import {
  textarea,
  hidden,
  hiddenKey,
  lookup,
  listRows,
  number,
  rowPicker,
  rowList,
  display,
  valuesOf,
  type Form,
  type RowOwner,
} from '../../engine'
import { budgetColumns, budgetDepartment, feeApplicationRows } from '../../parts/budget'

/** A department activity is paid from a budget. Confirming ("fixing") it creates a fee application for the fee lines. */

type Activity = Pick<RowOwner, 'api' | 'record' | 'key'>

const isFixed = (record: Row) => !!record.isBudgetFixed
const isApproval = ({ page }: Pick<RowOwner, 'page'>) => page.path.endsWith('/Examine')

export const budgetFields = {
  cw_period_name: lookup('财务周期', 'GetCWZQ', {
    control: 'cwpicker',
    saved: false,
    readonly: isFixed,
    toValues: ({ value }) => ({ cw_period_id: value }),
    // Each period has budgets of its own.
    resets: () => ({ cw_budget_id: '', cw_budget_name: '' }),
  }),
  cw_period_id: hiddenKey(),
  ...budgetDepartment('cybm', { saved: false, readonly: isFixed }),
  oa_fee_apply_id: hiddenKey('', { saved: false, loaded: true }),
  isBudgetFixed: hidden(false, { saved: false }),
}

/** Fetches the key of the activity's fee application: 0 if there is none, undefined if the request fails. */
async function linkedKey({ api, record, key }: Activity) {
  const request = { TableName: 'oa_crm_active', PKFieldName: 'crm_active_id', BuzPKID: key() }
  const answer = await answerOrAlert(await api.newauth('singlequery_url', request), { prefer: 'errorMsgTxt' })
  const row = answer && rowOf(answer)
  if (row) record.oa_fee_apply_id = row.oa_fee_apply_id ?? ''
  return row && Number(record.oa_fee_apply_id)
}

/** Loads the fee application's budget and returns whether there is one; undefined if the request fails. */
async function readApplication({ api, record }: Activity) {
  if (!Number(record.oa_fee_apply_id)) return false
  const rows = await rowsWhere(api, 'oa_fee_apply', [['oa_fee_apply_id', '=', record.oa_fee_apply_id, 'int']])
  if (rows?.[0]) Object.assign(record, valuesOf(rows[0], budgetColumns), { isBudgetFixed: true })
  return rows && isFixed(record)
}

/** Until the budget is confirmed, the record stores only the keys of the period and the department. */
async function readNames({ api, record }: Activity) {
  if (!Number(record.cw_period_id)) return
  const [periods, budgets] = await Promise.all([
    fetchLookup(api, 'GetCWZQ'),
    rowsWhere(api, 'getbudgetdepts', [['cw_period_id', '=', record.cw_period_id, 'integer']]),
  ])
  record.cw_period_name ||= periods.find(({ value }) => isSameValue(value, record.cw_period_id))?.text ?? ''
  record.cw_budget_name ||=
    budgets?.find(({ cw_budget_id }) => isSameValue(cw_budget_id, record.cw_budget_id))?.budget_dep_name ?? ''
}

export async function readBudget(activity: Activity) {
  if (!(await readApplication(activity))) await readNames(activity)
}

/** Merging another editor's changes brings only keys, so their names and lines are reloaded. */
export function reloadOnBudgetKeyChange(form: Form, field: string) {
  if (field === 'cw_period_id') form.record.cw_period_name = ''
  else if (field === 'cw_budget_id') form.record.cw_budget_name = ''
  else if (field === 'oa_fee_apply_id') void form.lists.fylist?.load()
  else return
  void readBudget(form)
}

/** A second call would create a second fee application, so check for one first and again after a lost response. */
async function sendBudget(activity: Activity): Promise<boolean> {
  const { api, record, key } = activity
  const wasFixed = async () =>
    (await linkedKey(activity)) === undefined ? undefined : readApplication(activity)
  const before = await wasFixed()
  if (before !== false) return !!before
  const outcome = await callProcedure(api, 'pro_oa_crm_active_save', [
    ['in_crm_active_id', 'int', key()],
    ['in_cw_budget_id', 'int', record.cw_budget_id],
    ['in_cw_budget_name', 'varchar', record.cw_budget_name],
    // The server's parameter name has two underscores.
    ['in_cw_period__id', 'int', record.cw_period_id],
    ['in_cw_period_name', 'varchar', record.cw_period_name],
  ])
  return (isUnconfirmed(outcome) && (await wasFixed())) || acceptedOrAlert(outcome, { prefer: 'errorMsgTxt' })
}

export async function fixBudget(form: Form) {
  const { record, isNew, lists, showList } = form
  if (!record.cw_budget_id) return alert('请选择预算使用部门')
  // A reopened request has only the keys until their names have loaded.
  const hasNames = () => record.cw_period_name && record.cw_budget_name
  if (!hasNames()) await during('', () => ignoreLost(() => readNames(form)))
  if (!hasNames()) return alert('没有取得财务周期和使用部门的名称，请稍后重试，或重新选择')
  if (isNew.value) return alert('请先保存基本信息！')
  const question = '请再次检查财务周期与预算使用部门是否选择正确，保存后将不能修改此信息。'
  if (!(await confirm(question, '确定', '取消'))) return
  const chosen = record.cw_budget_id
  if (!(await during('保存中...', () => deferErrors(() => sendBudget(form))))) return
  record.isBudgetFixed = true
  form.markSaved('cw_period_id', 'cw_budget_id')
  void lists.fylist?.load()
  // An earlier attempt, or another editor, may have confirmed a different budget.
  if (!isSameValue(chosen, record.cw_budget_id))
    return alert(`预算此前已经确定为${record.cw_period_name} ${record.cw_budget_name}，不能再修改`)
  showList('fylist')
  if (!isApproval(form)) await alert('保存成功！')
}

const subject = rowPicker(
  '科目',
  {
    km_name: 'km_name',
    cw_budget_dtl_id: 'cw_budget_dtl_id',
    km_je: 'km_je',
    fact_use_je: 'fact_use_je',
    apply_no_use_je: 'apply_no_use_je',
    can_apply_je: 'can_apply_je',
  },
  {
    opener: newcommonOpeners.openfeeKMMX,
    precondition: (_, { owner }) => !owner.cw_budget_id && '请先选择使用部门！',
    args: (_, { owner, api }) => ['kmmxselect', owner.cw_budget_id, api.settings.notfeetrip],
  },
  { control: 'kmmcpicker', saved: false },
)

export const feeLines = rowList({
  title: '费用明细',
  table: 'oa_fee_apply_dtl',
  fields: {
    ...subject,
    km_je: display('预算(元)'),
    fact_use_je: display('已使用(元)', { saved: false }),
    apply_no_use_je: display('申请未用(元)', { saved: false }),
    can_apply_je: display('可申请(元)', { saved: false }),
    apply_num: number('数量'),
    apply_dj: number('单价(元)'),
    apply_je: number('申请金额(元)'),
    sp_je: hiddenKey(),
    mx_memo: textarea('备注'),
  },
  calculate: (line) => (line.sp_je = line.apply_je),
  confirmRemove: '确认删除?',
  editable: (owner) => isFixed(owner.record) || isApproval(owner),
  // The lines are written under the activity's key, and listed under that of its fee application.
  store: (owner, list) => ({
    ...feeApplicationRows()(owner, list),
    async list() {
      const { record } = owner
      const key = Number(record.oa_fee_apply_id) || (isFixed(record) ? await linkedKey(owner) : 0)
      if (key) return listRows(owner, list, { parent: 'oa_fee_apply_id', parentKey: () => key })
      return isFixed(record) ? undefined : []
    },
  }),
})
