import { day, today } from '../../core/utils/dates'
import { answerOrAlert } from '../../core/api/apiClient'
import { isUnconfirmed } from '../../core/api/transport'
import { xPost } from '../../core/sheets/access'
import { sheetUser } from '../../core/sheets/sheetApi'
import { isSameValue, textOf } from '../../core/utils/values'
import { choice, display, text, type Fields, type FormState } from '../../fields'
import type { Header } from '../../workflow/model'
import { ToDateStr } from './dates'
import { functionEntries, perPage } from './sources'

const archiveRooms = perPage(functionEntries('funclistquery_url', 'getarchinfo', 'arch_name', 'arch_code'))

/** The applicant and filing fields. */
export const headerFields = (hasAddressee = false): Fields => ({
  employeeDeptName: display('申请部门', { control: 'div_myinfo_sqrbm' }),
  applyTime: display('申请时间', { control: 'div_myinfo_sqsj', format: (time) => dayOf(time) }),
  employeeName: display('申请人', { control: 'div_myinfo_sqr' }),
  employeeStationName: display('申请人岗位', { control: 'div_myinfo_sqrgw' }),
  flow_fileno: display('请示编号', { control: 'div_flow_fileno' }),
  flow_archname: choice('档案室', {
    control: 'div_flow_archno',
    items: archiveRooms,
    storesText: true,
    toValues: ({ value }) => ({ flow_archno: value }),
  }),
  flow_title: text('请示标题', { control: 'div_flow_title' }),
  ...(hasAddressee && { flow_spman: text('主送', { control: 'div_flow_sp' }) }),
})

/** A stored date is shown with leading zeros, today's date on a new sheet without. */
const dayOf = (time: unknown) => (textOf(time) === ToDateStr(today()) ? textOf(time) : day(time))

export const getFlowtitle = (employeeName: string, title: string) =>
  `${employeeName}的${title.endsWith('申请') ? title : `${title}申请`}(${ToDateStr(today())})`

/** Fetches the sheet's number; returns whether the server responded. */
export async function getFlowNO(record: Header, title: string): Promise<boolean> {
  const outcome = await xPost('wf_getfileno_url', { flow_fileno: title })
  record.flow_fileno = textOf((await answerOrAlert(outcome))?.executedModel)
  return !isUnconfirmed(outcome)
}

/** Presets the archive room: the sheet's own where it is offered, or else the first. */
export async function getArchSelect(record: Header, formState: FormState, code: number) {
  const rooms = await archiveRooms(formState)
  const room = rooms.find(({ value }) => isSameValue(value, code)) ?? rooms[0]
  if (room && !record.flow_archno)
    Object.assign(record, { flow_archno: room.value, flow_archname: room.text })
}

/** Fills in the applicant and a title; returns whether the user could be loaded. */
export async function fillApplicant(record: Header, title: string): Promise<boolean> {
  const user = await sheetUser()
  if (!user) return false
  const { employeeName, employeeDeptName, employeeStationName } = user
  Object.assign(record, {
    employeeName,
    employeeDeptName,
    employeeStationName,
    applyTime: ToDateStr(today()),
  })
  record.flow_title ||= getFlowtitle(employeeName, title)
  return true
}
