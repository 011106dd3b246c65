/*
 * Reads the user's processes page by page from one of two back ends and opens a chosen one for
 * viewing. The client's name decides the source; both take the same criteria and a page counted
 * from 0, but each digs its rows out of a differently shaped answer. A read goes from request to
 * outcome, from there to the accepted answer, and only then to the rows. A listed row later
 * supplies the ids that the viewing page receives, under the names which that kind of page
 * expects.
 */
import { outParameters, rowOf, rowsOf, type Answer, type Row } from '../core/api/answers'
import { userLoader } from '../core/api/baseInfo'
import { answerOrAlert, type ApiClient } from '../core/api/apiClient'
import type { Parameter } from '../core/api/procedures'
import type { Outcome } from '../core/api/transport'
import { callFunction } from '../core/api/queries'
import type { Page } from '../pages/pages'
import { alert } from '../platform/dialogs'
import { every, type Criteria } from './processCriteria'

/** The list of the user's processes on one workflow back end. */
interface Source {
  /** The page size. Pages count from 0. */
  size: number
  /**
   * Resolves to the raw outcome, failures included; `read` unwraps it.
   */
  fetchPage(criteria: Criteria, page: number): Promise<Outcome>
  /**
   * Digs the list out of an accepted answer. The result is unchecked, so `read` must test that it
   * is an array or null.
   */
  rows(answer: Answer): unknown
}

/**
 * Wraps a nested value as if it were an answer, so that `rowOf` can unpack it. Where that finds no
 * row the result is undefined, which lets calls be nested without checks in between.
 */
const field = (value: unknown, name: string) => rowOf({ executedModel: value })?.[name]

const engineList = (api: ApiClient): Source => ({
  size: 20,
  // The `pageSize` sent has to equal `size`, which `processesOf` reports to its caller as the page
  // length.
  fetchPage: (criteria, pageIndex) =>
    api.newauth('wf_getmytemplist_page_url', {
      model: {
        flow_title: criteria.flow_title,
        creator_employee_name: criteria.creator_employee_name,
        flow_type_id: criteria.flow_type_id,
        flowid: criteria.flowid,
        flow_createtime_start: criteria.flow_createtime_start,
        flow_createtime_end: criteria.flow_createtime_end,
        flow_status: -1,
        flow_fileno: criteria.flow_fileno,
      },
      pageIndex,
      pageSize: 20,
    }),
  rows: ({ executedModel }) => field(executedModel, 'data'),
})

const text = (name: string, value: unknown): Parameter => [name, 'varchar', value]
const number = (name: string, value: number): Parameter => [name, 'int', value]

function functionList(api: ApiClient): Source {
  const loadUser = userLoader(api)
  return {
    size: 10,
    // The procedure needs the employee station, so the user is loaded first. Without a user
    // nothing is sent and the page counts as lost.
    async fetchPage(criteria, page) {
      const user = await loadUser()
      if (!user) return { is: 'lost', status: 0 }
      const { flow_type_name } = criteria
      return callFunction(api, 'funclistquery_url', 'pro_bbsp_getmytemplist_paging', [
        number('in_employeestationid', user.employeeStationID),
        text('in_flow_type_name', flow_type_name === every ? '' : flow_type_name),
        text('in_flow_id', criteria.flowid),
        text('in_flow_type_id', criteria.flow_type_id),
        text('in_flow_title', criteria.flow_title),
        text('in_flow_fileno', criteria.flow_fileno),
        text('in_creator_employee_name', criteria.creator_employee_name),
        number('in_emergency_levelid', 0),
        text('in_flow_createtime_start', criteria.flow_createtime_start),
        text('in_flow_createtime_end', criteria.flow_createtime_end),
        number('in_flow_status', -3),
        number('in_pageindex', page),
        number('in_pagesize', 10),
      ])
    },
    // The rows lie three levels down: `out_result`, then `ExecutedModel`, then `Data`, both
    // capitalised here, unlike in the other source.
    rows: (answer) => field(field(outParameters(answer).out_result, 'ExecutedModel'), 'Data'),
  }
}

/** The user's processes, page by page. */
export function processesOf(api: ApiClient) {
  // Only a client named `views` gets the engine's list; any other name falls to the stored
  // procedure.
  const { size, fetchPage, rows } = api.name === 'views' ? engineList(api) : functionList(api)
  return {
    size,
    /** Undefined if the page could not be loaded; a refusal has already been shown. */
    async read(criteria: Criteria, page: number): Promise<Row[] | undefined> {
      const answer = await answerOrAlert(await fetchPage(criteria, page))
      const found = answer && rows(answer)
      // A server may answer null if there are none.
      return Array.isArray(found) || found === null ? rowsOf(found) : undefined
    },
  }
}

type Process = Partial<Record<'buzpkid' | 'instanceid' | 'flow_versionid' | 'todolistid' | 'flowid', unknown>>

/** Sheets and forms expect the same values under different names. */
export const sheetExtras = (row: Process, bookmark?: unknown) => ({
  pi: row.buzpkid,
  ins: row.instanceid,
  fvi: row.flow_versionid,
  bk: bookmark,
  tid: row.todolistid,
  fid: row.flowid,
})
export const formExtras = (row: Process, bookmark?: unknown) => ({
  buzPKID: row.buzpkid,
  flow_instanceid: row.instanceid,
  flow_versionid: row.flow_versionid,
  flow_bookmark: bookmark,
  flow_todolistid: row.todolistid,
  flow_id: row.flowid,
})

/** Opens a listed process for viewing: a grid sheet, or a form of the page's own set. */
export function openProcess(page: Page, row: Row) {
  // A row without a view name, or with a blank one, cannot be opened. The trimmed name serves as
  // both path and page id, and a sheet also gets it as `openfrom`.
  const name = String(row.mobile_start_viewname ?? '').trim()
  if (!name) return void alert('此流程无法在手机端查看！')
  if (name.includes('kaw_'))
    page.open(`/jqviews/${name}`, { ...sheetExtras(row, row.clearbookmark), openfrom: name }, { id: name })
  else page.open(`/${page.set}/${name}`, formExtras(row, row.clearbookmark), { id: name })
}
