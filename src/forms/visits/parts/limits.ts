import { day } from '../../../core/utils/dates'
import { acceptedOrAlert } from '../../../core/api/apiClient'
import { rawType, type Parameter } from '../../../core/api/procedures'
import { acceptedRows } from '../../../core/api/transport'
import { callFunction } from '../../../core/api/queries'
import { during } from '../../../platform/dialogs'
import { blocked, hidden, type Form } from '../../engine'

/** Limits on a visitor, based on the server's clock. */
export const limits = {
  /** 1 if the user has an epidemic-period filing, which allows gallery photos and lifts the wait between visits. */
  showphotoup_flag: hidden(0, { saved: false }),
  /** Photos can only be taken on the day of the visit. */
  showimgupload: hidden(true, { saved: false }),
}

async function firstRow({ api }: Form, name: string, parameters: Parameter[] = []) {
  const outcome = await callFunction(api, 'funclistquery_url', name, parameters)
  return { outcome, row: acceptedRows(outcome)[0] }
}

async function readFiling(form: Form) {
  const { record } = form
  // The trailing space is part of the server's parameter name.
  const filing = await firstRow(form, 'getoayqbfbacheckinfo', [
    ['in_employee_id ', rawType('integer'), record.employeeID],
  ])
  if (filing.row) record.showphotoup_flag = Number(filing.row.ba_flag)
  return filing
}

async function readDay(form: Form) {
  const { row } = await firstRow(form, 'getcurdatetime')
  const { record, locked } = form
  if (!row || day(row.out_date) <= day(record.applyTime)) return
  record.showimgupload = false
  if (!locked.value.record) record.tooLate = '只能在拜访当天上传'
}

export const readLimits = (form: Form) => form.isNew.value || Promise.all([readFiling(form), readDay(form)])

/** Forms that passed the check. If the response to their first save is lost, the last visit is their own. */
const passedCheck = new WeakSet<Form>()

/** A new visit begins no sooner than 15 minutes after the last. */
export async function checkcanstart(form: Form) {
  const { outcome, row } = await during('保存中...', () => readFiling(form))
  if (!(await acceptedOrAlert(outcome))) return blocked
  if (!row) return '没有查到拜访备案信息，请稍后再保存'
  const isTooSoon = Number(row.a15_flag) === 1 && !Number(row.ba_flag)
  if (isTooSoon && form.isNew.value && !passedCheck.has(form)) return '请距上次拜访打卡15分钟后再尝试保存！'
  passedCheck.add(form)
}
