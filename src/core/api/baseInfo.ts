import { alert } from '../../platform/dialogs'
import { messageOf } from './answers'
import { acceptedRow, isUnconfirmed } from './transport'
import { today } from '../utils/dates'
import type { UserInfo } from '../auth/logins'
import type { ApiClient } from './apiClient'

/** The applicant and the header of a new request. */
export interface BaseInfo extends UserInfo {
  applyTime: string
  flow_title: string
  flow_fileno: string
}

const applicantFields = [
  'employeeID',
  'employeeNO',
  'employeeName',
  'employeeDeptID',
  'employeeDeptName',
  'employeeStationID',
  'employeeStationName',
] as const

/** Titles whose request numbers come from the server's cache. */
const cachedTitles = new Set(['客户拜访', '出差申请', '休假申请'])

/** Fetches the signed-in user; undefined on failure. */
export async function signedInUser(api: ApiClient): Promise<UserInfo | undefined> {
  const outcome = await api.newauth('getuserinfo_url')
  if (outcome.is === 'refused') void alert(messageOf(outcome.answer))
  return acceptedRow(outcome) as UserInfo | undefined
}

/**
 * Returns a function that fetches the signed-in user once, or again after a failure. Pages must not share it: they
 * are closed when another user signs in, and what they have loaded goes with them.
 */
export function userLoader(api: ApiClient) {
  let request: ReturnType<typeof signedInUser> | undefined
  return () =>
    (request ??= signedInUser(api).then((user) => {
      if (!user) request = undefined
      return user
    }))
}

/**
 * Fills in the applicant, the date and a default title; returns whether the applicant has loaded. The request
 * number is fetched in the background: only a save waits for it.
 */
export async function InitBaseInfo(
  api: ApiClient,
  info: BaseInfo,
  title: string,
  allocateNumber: () => unknown,
): Promise<boolean> {
  const user = await signedInUser(api)
  if (!user) return false
  for (const field of applicantFields) Object.assign(info, { [field]: user[field] })
  info.applyTime = today()
  info.flow_title ||= defaultTitle(info, title)
  allocateNumber()
  return true
}

const defaultTitle = ({ employeeName, applyTime }: BaseInfo, title: string) =>
  `${employeeName}的${title.endsWith('申请') ? title : `${title}申请`}(${applyTime})`

/** Allocates the request number; returns whether the server gave a definite response. */
export async function GetFlowFileNo(api: ApiClient, info: BaseInfo, title: string): Promise<boolean> {
  const outcome = await api.post(`${api.settings.basewfapi}gWorkflowCommon/GetFlowFileNo`, {
    flow_fileno: title,
    ...(cachedTitles.has(title) && { UsingCaChe: true }),
  })
  if (outcome.is === 'refused') void alert(messageOf(outcome.answer))
  if (outcome.is === 'accepted') {
    info.flow_fileno = String(outcome.answer.executedModel ?? '')
    if (title === '借' && info.flow_title === defaultTitle(info, title))
      info.flow_title = `${info.employeeName}借资申请单(${info.flow_fileno})`
  }
  return !isUnconfirmed(outcome)
}
