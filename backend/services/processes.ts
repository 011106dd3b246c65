/*
 * Answers three listings: the flow types, the flows with the id of their type, and a page of the
 * user's own requests. The first two come from the versions in the call, where a flow is matched
 * to its type by the type's name. The third translates the client's model into the parameters of
 * `ownRequests` and leaves the search to it.
 */
import { ownRequests } from '../functions/flowlists'
import { service, type Service } from '../service'
import { id, nothing, object, text } from '../shape'
import { flowTypes } from '../workflow/versions'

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
  'flow/own': service(
    object({
      model: object({
        flow_title: text,
        creator_employee_name: text,
        flow_type_id: text,
        flowid: text,
        flow_createtime_start: text,
        flow_createtime_end: text,
        flow_status: id,
        flow_fileno: text,
      }),
      pageIndex: id,
      pageSize: id,
    }),
    ({ model, pageIndex, pageSize }, call) => {
      // This calls `ownRequests` directly, so the values must be given under its in_ names here.
      // The station comes from the signed-in user, as the request has no field for it.
      const { Total: total, Data: data } = ownRequests(
        {
          in_employeestationid: call.user.station_id,
          in_flow_title: model.flow_title,
          in_creator_employee_name: model.creator_employee_name,
          // -1 stands for all types.
          in_flow_type_id: model.flow_type_id === '-1' ? '' : model.flow_type_id,
          in_flow_id: model.flowid,
          in_flow_createtime_start: model.flow_createtime_start,
          in_flow_createtime_end: model.flow_createtime_end,
          in_flow_status: model.flow_status,
          in_flow_fileno: model.flow_fileno,
          in_pageindex: pageIndex,
          in_pagesize: pageSize,
        },
        call,
      )
      return { total, data }
    },
  ),
}
