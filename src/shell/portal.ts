import type { ApiUrl } from '../core/api/apiClient'
import { rowsOf, type Answer } from '../core/api/answers'
import type { SheetUrl } from '../core/sheets/access'
import type { MainType } from './notices/noticeList'
import type { FlowRow } from './openFlow'

/** What a home page reads, from its page set's server or from that of the grid sheets. */
export interface PortalServer {
  answerTo(url: ApiUrl & SheetUrl, request?: object): Promise<Answer | undefined>
}

export interface StartableFlow extends FlowRow {
  flow_name: string
  flow_type_name: string
  version: string
}

/** The flows that the user may start. */
export async function startableFlows(server: PortalServer) {
  const answer = await server.answerTo('wf_startflow_url', { FromMobile: true })
  return answer && rowsOf<StartableFlow>(answer)
}

/** The categories of notices. */
export async function mainTypes(server: PortalServer) {
  const answer = await server.answerTo('portal_msg_maintype')
  return (
    answer &&
    rowsOf<{ maintype_id: string | number; maintype_name: string }>(answer).map(
      ({ maintype_id: id, maintype_name: name }): MainType => ({ id, name }),
    )
  )
}
