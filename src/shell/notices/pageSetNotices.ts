import { rowsOf, type Row } from '../../core/api/answers'
import { userLoader } from '../../core/api/baseInfo'
import type { UserInfo } from '../../core/auth/logins'
import type { ApiClient } from '../../core/api/apiClient'
import { functionCall } from '../../core/api/procedures'
import { mainTypes } from '../portal'
import { countedRows, portalNotice, type ListedNotice, type MainType } from './noticeList'

/** The lists of the second-generation pages: portal notices and the user's chart reports. */

const pageSize = 10

/** The server numbers its pages 0, 2, 3 and so on. */
export const pageSetPages = { size: pageSize, page: (index: number) => index && index + 1 }

const openArgs = ({ msgid }: Row, viewer = 'qelannouncement'): ListedNotice['opens'] => [
  viewer,
  { messageid: msgid },
]

const isReportsType = ({ id }: MainType) => Number(id) === 0

/** The main types that have notices. */
export const noticeTypes = async (api: ApiClient) =>
  (await mainTypes(api))?.filter((type) => !isReportsType(type))

/** The published notices of one main type. */
export async function publishedNotices(api: ApiClient, type: MainType | undefined, page: number) {
  if (!type) return []
  const request = { protal_msg_maintype: type.id, PageIndex: page, PageSize: pageSize }
  const answer = await api.answerTo('portal_msg_list', request)
  return answer && countedRows(answer).map((row) => portalNotice(row, openArgs(row)))
}

/** The chart reports that the server allows a user. */
async function chartReports(api: ApiClient, { employeeDeptID, employeeStationID, employeeID }: UserInfo) {
  const answer = await api.answerTo(
    'funclistquery_url2',
    functionCall('getoareportsetinfoforoa', [
      ['in_dep_id', 'int', employeeDeptID],
      ['in_dep_station_id', 'varchar', employeeStationID],
      ['in_employee_id', 'varchar', employeeID],
    ]),
  )
  return (
    answer &&
    rowsOf(answer).map(({ oa_report_set_name, mobile_name, oa_report_set_id }): ListedNotice => ({
      title: String(oa_report_set_name),
      isRead: true,
      opens: [`${String(mobile_name)}#&ui-state=dialog`, { reportid: oa_report_set_id }],
    }))
  )
}

/** The home page's notices. Its type 0 stands for the chart reports. */
export function homeNotices(api: ApiClient) {
  const loadUser = userLoader(api)

  /** The notices of one main type. Watermarked documents open as page images. */
  async function notices(type: MainType, page: number, reader: UserInfo) {
    const answer = await api.answerTo(
      'funclistquery_url',
      functionCall('getmyoamsginfoforpdf', [
        ['in_dep_id', 'int', reader.employeeDeptID],
        ['in_dep_station_id', 'int', reader.employeeStationID],
        ['in_employee_id', 'int', reader.employeeID],
        ['in_employee_no', 'text', reader.employeeNO],
        ['in_portal_msg_subtype', 'int', -1],
        ['in_protal_msg_maintype', 'int', type.id],
        ['in_pageindex', 'int', page],
        ['in_pagesize', 'int', pageSize],
        ['in_iskn', 'int', 0],
        ['in_title', 'varchar', ''],
      ]),
    )
    return (
      answer &&
      rowsOf(answer).map((row) =>
        portalNotice(row, openArgs(row, Number(row.add_pdf_watermarker) === 1 ? 'pdf_view' : undefined)),
      )
    )
  }

  return async (type: MainType | undefined, page: number) => {
    if (!type) return []
    const isReports = isReportsType(type)
    if (!isReports && api.name === 'views_wf2') return publishedNotices(api, type, page)
    const user = await loadUser()
    if (!user) return undefined
    return isReports ? chartReports(api, user) : notices(type, page, user)
  }
}
