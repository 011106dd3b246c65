import type { Backend } from '../../backend'
import { accounts } from '../../backend/accounts'
import type { Flows } from '../../backend/server/workflow/flows'
import { waiting, type Instance } from '../../backend/server/workflow/instance'
import { flow_attach_savetype, type FlowVersion } from '../../backend/server/workflow/versions'
import type { Extras } from '../../src/pages/pages'
import { flowOf, toDoExtras } from '../requests'

/** One way in which a page is opened, and by whom. */
export interface Opening {
  extras: Extras
  account?: string
}

const applicantOf = ({ people }: Backend) =>
  people.find(({ employee_no }) => employee_no === accounts[0]?.name)!

const cover = {
  flow_title: '',
  flow_fileno: '',
  flow_archno: 'DA01',
  flow_archname: '公司档案室',
  flow_spman: '',
}

/** A request of a flow that was saved with nothing filled in. */
const draft = (backend: Backend, flows: Flows, { id }: FlowVersion) =>
  flows.start(id, cover, {}, applicantOf(backend))

/** Sends a draft to its first possible approver. */
function sentOn(backend: Backend, flows: Flows, request: Instance): Instance {
  const { instanceid, creator, version } = request
  const step = version.stages[0]?.[0]
  const person = step ? flows.approvers(request, step)[0] : backend.people.find((other) => other !== creator)
  const NextApprovers = [
    { approver_employee_id: person?.employee_id, approver_employee_station_id: person?.station_id },
  ]
  const next = { instanceid, NextApprovers } as Parameters<Flows['process']>[0]
  if (step) flows.process(next, creator)
  else flows.processFreely(next, creator)
  return request
}

/** As the handler's to-do list opens it; grid sheets read the short names. */
function handled(backend: Backend, request: Instance): Opening {
  const extras = toDoExtras(backend, request)
  const {
    buzPKID: pi,
    flow_instanceid: ins,
    flow_versionid: fvi,
    flow_bookmark: bk,
    flow_todolistid: tid,
  } = extras
  return {
    extras: { ...extras, pi, ins, fvi, bk, tid },
    account: waiting(request)[0]?.person.employee_no,
  }
}

/** All extras that pickers, criteria pages, reports, lists and viewers expect, taken from the demo data. */
function usualExtras(backend: Backend): Extras {
  const { employee_id, employee_name, station_id, dep_id } = applicantOf(backend)
  const first = (table: string, column: string) => backend.tables.rows(table)[0]?.[column] ?? 1
  const period = first('cw_period', 'cw_period_id')
  return {
    selectnum: 'x',
    multi: 0,
    title: '请选择',
    initSearchFunc: 'initSearchFuncCallback',
    ...each('employee_id in_makeman_id', employee_id),
    ...each('in_dep_station_id stationid station gwid', station_id),
    ...each('depid unitid', dep_id),
    ...each('cw_period_id period_id selectedcwprdid', period),
    cw_budget_id: first('getbudgetdepts', 'cw_budget_id'),
    pkid: first('oa_xs_clientpurchase', 'oa_xs_clientpurchase_id'),
    isfeetrip: 1,
    employeename: employee_name,
    date: '2026-03-05',
    jstr: '{"text":""}',
    trigger: 0,
    flag: '月度',
    param: '{}',
    ...each('reportid messageid msgid pay_detail_id pub_employee_recuit_id sp_id ykVcustomerid', 1),
  }
}

const each = (names: string, value: unknown) =>
  Object.fromEntries(names.split(' ').map((name) => [name, value]))

/** Opens a step page on a pending request, with the extras of both generations. */
function stepOpening(backend: Backend, set: string): Opening {
  const [request, legacyRequest] = ['qelwcsq/Apply', 'xjsq/Apply'].map((page) => {
    const { flows, version } = flowOf(backend, `${set}/${page}`)!
    return sentOn(backend, flows, draft(backend, flows, version))
  }) as [Instance, Instance]
  const { extras, account } = handled(backend, request)
  const { instanceid: appID, version, current } = legacyRequest
  const legacyExtras = {
    appID,
    appTID: version.type,
    appVersion: version.id,
    condition: current.step.act_id,
    isNewFlag: 1,
  }
  return {
    account,
    extras: { ...extras, ...legacyExtras, mcomment: '同意', magree: 'true', ckn: '转下一步' },
  }
}

/** A form is opened on a real request of its flow, so that a new form needs no entry here. */
export function openingsOf(backend: Backend, path: string): Opening[] {
  const flow = flowOf(backend, path)
  if (!flow) {
    return [
      path.includes('workflow/')
        ? stepOpening(backend, path.split('/')[0]!)
        : { extras: usualExtras(backend) },
    ]
  }
  const { flows, version, approves, starts, isLegacy } = flow
  const startExtras = isLegacy ? {} : { flow_versionid: version.id, fvi: version.id, flow_attach_savetype }
  const saved = () => draft(backend, flows, version)
  const hasApprover = !version.stages[0]?.[0]?.isEnd
  return [
    ...(starts ? [{ extras: startExtras }, handled(backend, saved())] : []),
    ...(hasApprover && path.endsWith(approves) ? [handled(backend, sentOn(backend, flows, saved()))] : []),
  ]
}
