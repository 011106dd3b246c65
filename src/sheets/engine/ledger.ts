import { rowsOf, type Row } from '../../core/api/answers'
import { answerTo } from '../../core/sheets/access'
import { OpenPage } from '../../core/sheets/sheetApi'
import { textOf } from '../../core/utils/values'
import type { Extras, Page } from '../../pages/pages'
import { alert, confirm } from '../../platform/dialogs'

/** Actions for a ledger: a page that lists the sheets of one kind. */

export interface Ledger {
  page: Page
  /** The page of the sheets that it lists. */
  pageName: string
  /** Reloads the list. */
  loadData(): unknown
}

interface Start {
  /** Whether to open the flow version's mobile page. */
  mobile?: boolean
  btntext?: string
  urladdition?: Extras
  /** Whether the list handles back navigation itself. */
  selfFunction?: boolean
}

function replace(page: Page, path: string, extras?: Extras) {
  page.open(path, extras)
  page.close()
}

const linkToStartPageli = (page: Page, version: Row, { mobile, urladdition, selfFunction }: Start) =>
  replace(page, textOf(mobile ? version.mobile_start_viewname : version.pc_start_viewname), {
    fid: version.flow_id,
    fvi: version.flow_versionid,
    svt: version.flowsvt,
    ff: 0,
    openfrom: selfFunction ? 'function' : page.path.split('/').slice(-2).join('/'),
    ...urladdition,
  })

/** A button for each version of a flow that can be started. */
export async function createStartFlowBtn(page: Page, flow_id: unknown, start: Start) {
  const versions = rowsOf((await answerTo('wf_getvbyflowid_url', { flow_id })) ?? {})
  return versions
    .filter(({ showonstart }) => [1, 3].includes(Number(showonstart)))
    .map((row) => ({
      text: `${start.btntext ?? '新增'}(V${textOf(row.version)}${Number(row.in_test) === 1 ? ',测试中' : ''})`,
      run: () => linkToStartPageli(page, row, start),
    }))
}

export function OpenSheetInQueryPage({ page, pageName }: Ledger, ins: unknown) {
  const openfrom = page.path.split('/').at(-1)
  return ins ? OpenPage(page, pageName, openfrom, { ins, openfrom }) : alert('无法获取流程实例ID')
}

export async function FlowDelInQueryPage(ledger: Ledger, instanceid: unknown) {
  if (!(await confirm('您确定删除吗?'))) return
  if (await answerTo('wf_flowdelete_url', { instanceid }, '正在删除中......')) ledger.loadData()
}

export async function UpdateToRead(ledger: Ledger, flow_instanceid: unknown) {
  if (!(await confirm('您确定设置此信息为已阅吗?'))) return
  if (await answerTo('wf_flowhadread_url', { flow_instanceid })) ledger.loadData()
}

/** Returns from a sheet to the list that opened it. */
export function backToList(sheet: Page) {
  const list = textOf(sheet.extras.openfrom)
  if (!list || list === 'winopen') return sheet.close()
  replace(sheet, /^(xstartflow$|xmyflow_portal$|qel_)/.test(list) ? `../${list}` : list)
}
