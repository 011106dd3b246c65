import { alert, confirm } from '../../platform/dialogs'
import { saveBeforeStep, sendToReaders } from '../steps'
import type { DistributionChoice, ReaderPicker } from './definition'

export const employees: ReaderPicker = {
  page: 'newEmployeeSel',
  callback: 'EmployeeCallBack',
  id: 'employee_id',
  name: 'employee_name',
}

const confirmDistribution = () => confirm('您确定将此单据分发给选定的人员查看吗?')

const ending = { title: '结束流程', ends: true }

/** Lets the form end the flow. Readers without a notice, or a notice without readers, are left out. */
export const endsFlow = (callback: string): DistributionChoice => ({
  ...ending,
  needsNotice: true,
  async finish({ form, handBack }, distribution) {
    if (!distribution.NotiContent || !distribution.DisToReadUsers.length) {
      if (form.ended && form.button === '分发') return alert('请选择人员并填写通知内容！')
      return handBack(callback, { ...distribution, NotiContent: '', DisToReadUsers: [] })
    }
    if (await confirmDistribution()) handBack(callback, distribution)
  },
})

/** Lets a legacy form end the flow, with the readers and the notice as they are. */
export const endsLegacyFlow: DistributionChoice = {
  ...ending,
  button: 'done',
  readers: { page: 'c6Employee', callback: 'c6EmployeeCallBack', id: 'userID', name: 'userName' },
  finish: ({ handBack }, { NotiContent, DisToReadUsers }) =>
    handBack('overStepCallBack', {
      callUsers: [],
      distributeUsers: DisToReadUsers.map((reader) => ({
        appFieldName: reader.approver_employee_id,
        appFieldType: null,
        appFieldValue: reader.approver_employee_name,
      })),
      txfscheckvalue: '',
      tzlr: NotiContent,
    }),
}

/** Sends the request to its readers; the flow stays where it is. */
export const distributesOnly: DistributionChoice = {
  title: '分发',
  async finish({ api, page }, distribution) {
    if (!(await confirmDistribution()) || !(await saveBeforeStep(page.opener))) return
    if (!(await sendToReaders({ api, page }, distribution))) return
    void alert('分发成功！')
    page.close()
  },
}
