/*
 * Starts a flow for a new business record, which arrives in one of two ways. A flow without a save
 * function gets the record as JSON, validates it and lets `flows.start` take it from there. A flow
 * with one runs that function on the given parameters, picks up the row it wrote and calls
 * `flows.startFor` on it. Both ways answer with the same header fields.
 */
import { run } from '../functions/function'
import { nameOf, parameter } from '../functions/parameters'
import { authorship } from '../people'
import { ValidationError, refuse } from '../responses'
import { flag, id, list, object, optional, rowText, text } from '../schema'
import { service, type Call } from '../service'
import type { Row } from '../tables'
import type { Instance } from '../workflow/instance'
import type { FlowVersion } from '../workflow/versions'
import { header } from '../workflow/views'

/** The business record comes as JSON text, twice, or as the parameters of the flow's save function. */
const startRequest = object({
  flow_versionid: id,
  flow_title: optional(text),
  flow_fileno: optional(text),
  flow_archno: optional(text),
  flow_archname: optional(text),
  flow_spman: optional(text),
  UseOAuthAsUserInfo: flag,
  AutoToNextApprovers: optional(flag),
  buzjsonstring: optional(rowText),
  BuzTableDMLData: optional(list(object({ ClientKeyName: text, BuzData: object({ BuzJSON: rowText }) }))),
  FuncExecData: optional(list(object({ ClientKeyName: text, fucParms: list(parameter) }))),
})

type StartRequest = ReturnType<typeof startRequest>

function recordOf({ buzjsonstring: record, BuzTableDMLData }: StartRequest): Row {
  const copy = BuzTableDMLData?.[0]?.BuzData.BuzJSON
  // The copies are compared as text, so the same fields in another order count as different. A
  // missing copy is refused too, as it never equals the text of a record.
  if (!record || JSON.stringify(copy) !== JSON.stringify(record)) {
    return refuse('buzjsonstring 和 BuzTableDMLData 应有同一条记录')
  }
  return record
}

/** Lets the flow's save function write the new record. */
function saved({ FuncExecData }: StartRequest, { name, table, key, save }: FlowVersion, call: Call) {
  const given = FuncExecData?.[0]?.fucParms
  if (!save) return refuse(`${name}没有保存函数，应以 buzjsonstring 启动`)
  if (!given) return refuse(`${name}应以 FuncExecData 启动`)
  // A new record has no key yet. `0` and empty text both become 0 and pass, while `12` would point
  // to an existing record and is refused.
  if (given.some((parameter) => nameOf(parameter) === `in_${key}` && Number(parameter.FieldValue))) {
    refuse(`启动流程时 in_${key} 应为 0`)
  }
  // The number of rows before the save is the index of the row it appends: with 3 rows, the new
  // one is at index 3. This holds only if it is read before `run` and the function adds its row at
  // the end.
  const at = call.tables.rows(table).length
  const out = run(name, save, given, call)
  const record = call.tables.rows(table)[at] ?? refuse(`${name}没有保存`)
  // The applicant is who has signed in, whatever the parameters say.
  return { record: Object.assign(record, authorship(call.user)), out }
}

function startAnswer(instance: Instance, { user }: Call) {
  const { buzpkid, clearbookmark, flow_status, flow_status_name, attach_form_type } = header(instance, user)
  const { instanceid } = instance
  return { buzpkid, instanceid, clearbookmark, flow_status, flow_status_name, attach_form_type }
}

export const start = service(startRequest, (request, call) => {
  const { flows, user, set } = call
  const { flow_title = '', flow_fileno = '', flow_archno = '', flow_archname = '', flow_spman = '' } = request
  const flowHeader = { flow_title, flow_fileno, flow_archno, flow_archname, flow_spman }
  const version = flows.version(request.flow_versionid)
  // Any other combination goes to `saved`, which refuses parameters for a flow without a save
  // function and a missing `FuncExecData` for a flow with one.
  if (!version.save && !request.FuncExecData) {
    // Validation comes before the start, so a faulty record creates no instance, and its errors
    // are reported together.
    const errors = version.validate?.(recordOf(request))
    if (errors?.length) throw new ValidationError(errors)
    return startAnswer(flows.start(version.id, flowHeader, recordOf(request), user), call)
  }
  const { record, out } = saved(request, version, call)
  // The function's own output is spread first, so the fields of the started flow win where names
  // coincide. `buz_exec_result` carries that output for both page sets.
  return {
    ...(set.startsWithOutFields && out),
    ...startAnswer(flows.startFor(record, version, flowHeader, user), call),
    buz_exec_result: JSON.stringify(out),
  }
})
