/*
 * Provides the services behind the grid sheets' forms: approvers as list entries, steps of a flow,
 * changes to single fields, and lookups in dictionaries and staff. Approvers come from the general
 * workflow services and are merely reshaped. Flow actions find the instance and either change it
 * here or pass it to flows, together with the user who asks. The field services write straight
 * into the rows that tables.get returns, so no separate step of saving follows.
 */
import { refuse } from '../../server/responses'
import { flag, id, list, nothing, object, optional, rowText, scalar, text } from '../../server/schema'
import { service, type Call, type Service } from '../../server/service'
import { workflowServices } from '../../server/services/workflow'
import { todoOf } from '../../server/workflow/instance'
import { flow_attach_savetype } from '../../server/workflow/versions'

/** The approvers that the forms are offered, as entries of a drop-down. */
const entries = (path: string, request: object, call: Call) =>
  (workflowServices[path]!(request, call) as Record<string, unknown>[]).map((row) => ({
    id: row.approver_employee_id,
    text: row.approver_employee_name,
  }))

/**
 * Both field services name their target this way. In the batch update, ClearField is the field
 * that receives the new value.
 */
const oneField = { TableName: text, ClearField: text, BuzJson: rowText, BuzPKField: text }

/**
 * Renames the column flag to class_kind. The rest of the row is copied into a new object first, so
 * the dictionary's own rows keep their shape.
 */
const ofKinds = ({ tables }: Call, kinds: string[]) =>
  tables
    .rows('pub_class')
    .filter(({ flag }) => kinds.includes(String(flag)))
    .map(({ flag, ...row }) => Object.assign(row, { class_kind: flag }))

/** The JSON services that only the grid sheets use. */
export const sheetServices: Record<string, Service> = {
  'flow/nextapproverentries': service(
    object({ act_id: id, instanceid: id, ShowAsList: flag }),
    ({ act_id, instanceid }, call) => entries('flow/nextapprovers', { act_id, instanceid }, call),
  ),
  'flow/earlierapproverentries': service(object({ act_instanceid: id }), (request, call) =>
    entries('flow/earlierapprovers', request, call),
  ),
  /** Each flow has one version, under the same number. */
  'flow/versions': service(object({ flow_id: id }), ({ flow_id }, { flows }) => [
    {
      flow_id,
      flow_versionid: flow_id,
      version: '1.0',
      showonstart: 1,
      in_test: 0,
      flowsvt: flow_attach_savetype,
      pc_start_viewname: '',
      mobile_start_viewname: flows.version(flow_id).mobile_start_viewname,
    },
  ]),
  'flow/hadread': service(object({ flow_instanceid: id }), ({ flow_instanceid }, { flows, user }) => {
    const instance = flows.find(flow_instanceid)
    const others = instance.readers.filter(({ person }) => person !== user)
    // A shorter list proves that the user was among the readers: of three, two remain. If the
    // lengths are equal, nothing was waiting for this user and the request is refused.
    instance.readers = others.length < instance.readers.length ? others : refuse('此流程没有您的待阅')
  }),
  'flow/abort': service(
    object({ instanceid: id, flow_commit: text }),
    ({ instanceid, flow_commit }, { flows, user }) => flows.revoke(instanceid, flow_commit, user),
  ),
  /** A request for correction returns the sheet to its applicant. */
  'flow/fix': service(
    object({ instanceid: id, flow_commit: text, CurrentToDoListID: id }),
    (request, { flows, user }) => {
      const instance = flows.find(request.instanceid)
      // The first step that was passed is taken as the applicant's, and the sheet goes back to it.
      const [origin] = instance.passed
      // Two conditions must hold: a step has been passed, and the user has a task open in this
      // instance. Otherwise there is nowhere to return to or nobody entitled to ask.
      if (!origin || !todoOf(instance, user)) return refuse('您不能要求补正此流程')
      // A return is an ordinary processing of the task with gonext false. The target is given
      // twice, as the step's definition and as its instance in this flow.
      const back = {
        gonext: false,
        RollbackActID: origin.step.act_id,
        RollbackAct_InstanceID: origin.act_instanceid,
      }
      flows.process({ ...request, ...back }, user)
    },
  ),

  'grid/clear': service(object({ ...oneField, ClearMCField: optional(flag) }), (request, { tables }) => {
    const { TableName, ClearField, BuzJson, BuzPKField, ClearMCField } = request
    // BuzJson is the form's row; just its key is used, to find the stored row.
    const row = tables.get(TableName, BuzPKField, BuzJson[BuzPKField])
    // A field may have a companion ending in _mc: clearing dep also clears dep_mc if asked to.
    // Without the flag the last argument is false or undefined, which Object.assign ignores.
    Object.assign(row, { [ClearField]: null }, ClearMCField && { [`${ClearField}_mc`]: null })
  }),
  'grid/batchupdate': service(
    object({ ...oneField, BatchPKIDs: list(scalar), BatchUpdateNewValue: text }),
    (request, { tables }) => {
      // The rows are all looked up before the first is changed, so a lookup that throws leaves the
      // whole batch as it was.
      const rows = request.BatchPKIDs.map((key) => tables.get(request.TableName, request.BuzPKField, key))
      for (const row of rows) row[request.ClearField] = request.BatchUpdateNewValue
    },
  ),

  'dictionary/kind': service(object({ class_kind: text }), ({ class_kind }, call) =>
    ofKinds(call, [class_kind]),
  ),
  'dictionary/query': service(object({ class_kinds: list(text) }), ({ class_kinds }, call) =>
    ofKinds(call, class_kinds),
  ),
  'organisation/names': service(
    object({ StationName: text, OP: text, MoreInfo: flag }),
    ({ StationName, OP }, { tables }) =>
      tables.select('pub_employee_view', [{ FieldName: 'station_name', OP, Value: StationName }]),
  ),
  'user/rights': service(nothing, (_, { tables, user }) =>
    tables.rows('pub_permission').filter(({ employee_id }) => employee_id === user.employee_id),
  ),
}
