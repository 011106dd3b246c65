/*
 * Lists flow types, flows and the user's own, pending and finished requests. The three request
 * lists come from one factory, `requests`, which translates a page's optional filters into the
 * full set of `in_` parameters that the list functions take. Filters left out become empty text,
 * or -1 for the status. The user's station is taken from the login and not from the request.
 */
import { doneRequests, ownRequests, todoRequests } from '../functions/flowLists'
import { id, nothing, object, optional, text } from '../schema'
import { service, type Service } from '../service'
import { flowTypes } from '../workflow/versions'

/** Each page sends a subset of these filters. */
const criteria = object({
  flow_title: optional(text),
  flow_type_name: optional(text),
  flow_type_id: optional(text),
  flowid: optional(text),
  flow_fileno: optional(text),
  flow_status: optional(id),
  emergency_levelid: optional(id),
  creator_employee_name: optional(text),
  flow_createtime_start: optional(text),
  flow_createtime_end: optional(text),
  flow_todotime_start: optional(text),
  flow_todotime_end: optional(text),
})

/**
 * The value of `flow_status` with which a page asks for its drafts.
 */
const draft = 9

/** One page of a list of requests. Pages count from 0, but those of the to-dos and the drafts from 1. */
const requests = (list: (...asked: Parameters<typeof ownRequests>) => { Total: number; Data: unknown }) =>
  service(
    object({ model: optional(criteria), pageIndex: id, pageSize: id }),
    ({ model = {}, pageIndex, pageSize }, call) => {
      const { Total: total, Data: data } = list(
        {
          in_employeestationid: call.user.station_id,
          in_flow_title: model.flow_title ?? '',
          in_flow_type_name: model.flow_type_name ?? '',
          // -1 stands for all types.
          in_flow_type_id: model.flow_type_id === '-1' ? '' : (model.flow_type_id ?? ''),
          in_flowid: model.flowid ?? '',
          in_flow_fileno: model.flow_fileno ?? '',
          in_flow_status: model.flow_status ?? -1,
          in_creator_employee_name: model.creator_employee_name ?? '',
          in_flow_createtime_start: model.flow_createtime_start ?? '',
          in_flow_createtime_end: model.flow_createtime_end ?? '',
          in_pageindex:
            list === todoRequests || model.flow_status === draft ? Math.max(0, pageIndex - 1) : pageIndex,
          in_pagesize: pageSize,
        },
        call,
      )
      // The list functions capitalise these two names, but the pages of these endpoints read them
      // in lower case.
      return { total, data }
    },
  )

/** The engine's own lists of flows and of the user's requests. */
export const processServices: Record<string, Service> = {
  'flow/types': service(nothing, (_, { versions }) => flowTypes(versions)),
  'flow/all': service(nothing, (_, { versions }) =>
    flowTypes(versions).flatMap(({ flow_type_id, flow_type_name }) =>
      versions
        .filter(({ type }) => type === flow_type_name)
        .map(({ id: flow_id, name: flow_name }) => ({ flow_id, flow_name, flow_type_id })),
    ),
  ),
  'flow/own': requests(ownRequests),
  'flow/todo': requests(todoRequests),
  'flow/done': requests(doneRequests),
}
