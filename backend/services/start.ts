/*
 * Starts a flow from a request that holds a version id, the cover fields and a business record.
 * `recordOf` settles in which of its two forms the record came and makes one row of it. `start`
 * hands that row to the flows together with the cover and the user, then builds the answer from
 * the header of the new instance.
 */
import { refuse } from '../answer'
import { authorship } from '../firm/people'
import { parameter, readParameter } from '../functions/parameters'
import { service, type Call } from '../service'
import { flag, id, list, object, optional, rowText, text } from '../shape'
import type { Row } from '../tables'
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

/**
 * FuncExecData takes precedence: if it is present, the two JSON fields are not looked at.
 */
function recordOf(request: ReturnType<typeof startRequest>, call: Call): Row {
  const { buzjsonstring: record, BuzTableDMLData, FuncExecData } = request
  if (FuncExecData) {
    // Just the first entry is read. An empty list leaves a record with nothing but the authorship.
    const given = (FuncExecData[0]?.fucParms ?? []).map((parameter) => readParameter(parameter, call))
    // A leading in_ is cut off to get the column name, so in_fee becomes fee.
    const columns = given.map(({ name, value }) => [name.replace(/^in_/, ''), value])
    // The applicant is who has signed in, whatever the parameters say.
    return { ...Object.fromEntries(columns), ...authorship(call.user) }
  }
  const copy = BuzTableDMLData?.[0]?.BuzData.BuzJSON
  // The copies are compared as text, so the same fields in another order count as different. A
  // missing record is refused too.
  if (!record || JSON.stringify(copy) !== JSON.stringify(record)) {
    return refuse('buzjsonstring 和 BuzTableDMLData 应有同一条记录')
  }
  return record
}

export const start = service(startRequest, (request, call) => {
  const { flow_versionid, FuncExecData } = request
  const { flow_title = '', flow_fileno = '', flow_archno = '', flow_archname = '', flow_spman = '' } = request
  const cover = { flow_title, flow_fileno, flow_archno, flow_archname, flow_spman }
  const instance = call.flows.start(flow_versionid, cover, recordOf(request, call), call.user)
  const { buzpkid, clearbookmark, flow_status, flow_status_name, attach_form_type } = header(
    instance,
    call.user,
  )
  // With the key fee_id and record 7 this gives out_result 1 and out_fee_id 7. It is sent only if
  // the record came as function parameters.
  const outcome = JSON.stringify({ out_result: 1, [`out_${instance.version.key}`]: buzpkid })
  return {
    buzpkid,
    instanceid: instance.instanceid,
    clearbookmark,
    flow_status,
    flow_status_name,
    attach_form_type,
    ...(FuncExecData && { buz_exec_result: outcome }),
  }
})
