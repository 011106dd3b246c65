/*
 * Exposes the workflow engine to the pages: starting flows, showing their state, offering next and
 * earlier steps with their people, and acting on them. The handlers mostly find the instance by
 * id, ask the engine about it and rename the result to the fields the pages read. A page usually
 * asks for steps first and for the people of one step next, so the ids given out by one answer are
 * the input of another. Rules about who may act are left to `flows` and the instance helpers.
 */
import { refuse, WithAddition } from '../responses'
import { flag, id, object, optional, text } from '../schema'
import { service, type Service } from '../service'
import { drawChart } from '../workflow/chart'
import { isEnded, nextSteps, pendingTaskOf, withdrawable } from '../workflow/instance'
import { distribution, stepRequest } from '../workflow/requests'
import { flow_attach_savetype } from '../workflow/versions'
import { buttons, header, stepRow } from '../workflow/views'
import { start } from './start'

const instanceOnly = object({ instanceid: id })

export const workflowServices: Record<string, Service> = {
  'flow/startable': service(object({ FromMobile: flag }), (_, { versions }) =>
    versions
      .filter(({ startsElsewhere }) => !startsElsewhere)
      .map(({ id, name, type, onlyIn, mobile_start_viewname }) => ({
        flow_versionid: id,
        flow_name: name,
        flow_type_name: type,
        version: '1.0',
        flow_attach_savetype,
        // One list serves the menus of both page sets.
        mobile_start_viewname: onlyIn ? `/${onlyIn}/${mobile_start_viewname}` : mobile_start_viewname,
      })),
  ),
  'gWorkflowCommon/GetFlowFileNo': service(
    object({ flow_fileno: text, UsingCaChe: optional(flag) }),
    (_, { flows }) => flows.nextFileNumber(),
  ),
  'flow/start': start,
  'flow/info': service(instanceOnly, ({ instanceid }, { flows, user }) =>
    header(flows.find(instanceid), user),
  ),
  'flow/buttons': service(
    object({ instanceid: id, todolistid: optional(id) }),
    ({ instanceid, todolistid = 0 }, { flows, user }) => ({
      flowBtn: buttons(flows.find(instanceid), user, todolistid),
    }),
  ),
  'flow/chart': service(
    object({ todolistid: optional(id), instanceid: optional(id), flow_versionid: optional(id) }),
    ({ instanceid, flow_versionid = 0 }, { flows }) => {
      // Without an instance there is no progress to show, so the plain chart of the version is
      // drawn.
      if (!instanceid) return drawChart(flows.version(flow_versionid))
      const instance = flows.find(instanceid)
      // The version comes from the instance, so a `flow_versionid` sent along with it has no
      // effect.
      return drawChart(instance.version, instance)
    },
  ),
  'flow/nextsteps': service(
    object({ instanceid: id, FlowToDoListID: optional(id) }),
    ({ instanceid }, { flows }) => {
      const instance = flows.find(instanceid)
      // An ended instance is answered before `nextSteps` is asked.
      if (isEnded(instance)) return { flowIsFinished: true, nextStepList: [] }
      const nextStepList = nextSteps(instance).map(stepRow)
      // A running instance with no step left also counts as finished, which tells the page that
      // this approval is the last.
      return { flowIsFinished: !nextStepList.length, nextStepList }
    },
  ),
  'flow/nextapprovers': service(
    object({ instanceid: id, act_id: id }),
    ({ instanceid, act_id }, { flows }) => {
      const instance = flows.find(instanceid)
      // The next steps are worked out again from the instance's present state, so a step the page
      // learned of earlier is refused once it no longer follows.
      const step =
        nextSteps(instance).find((step) => step.act_id === act_id) ?? refuse('所选步骤不是流程的下一步')
      // The page expects a number: 1 marks people from the creator's department as preselected, 0
      // all others. Several people may be marked.
      return flows.approvers(instance, step).map(({ employee_id, employee_name, dep_id }) => ({
        approver_employee_id: employee_id,
        approver_employee_name: employee_name,
        default_approver: Number(dep_id === instance.creator.dep_id),
      }))
    },
  ),
  'flow/earliersteps': service(
    object({
      instanceid: id,
      FlowToDoListID: optional(id),
      bookmark: optional(text),
      beenrollback: optional(flag),
    }),
    ({ instanceid, beenrollback }, { flows, user }) => {
      const instance = flows.find(instanceid)
      const sent = withdrawable(instance, user)
      // With `beenrollback` the user wants to take back what they sent, which is one position or
      // none. Otherwise they want to return the request, for which they need a pending task; the
      // choice is then every position already passed.
      const positions = beenrollback
        ? sent
          ? [sent]
          : []
        : pendingTaskOf(instance, user)
          ? instance.passed
          : []
      if (!positions.length) refuse('当前没有可以退回的步骤')
      // `act_instanceid` identifies this one passage through the step, and `flow/earlierapprovers`
      // needs it to find the people.
      return positions.map(({ step, act_instanceid }) => ({ ...stepRow(step), act_instanceid }))
    },
  ),
  'flow/earlierapprovers': service(object({ act_instanceid: id }), ({ act_instanceid }, { flows }) => {
    // The request names no instance, so the passed positions of all instances are searched.
    const positions = flows.instances.flatMap(({ passed }) => passed)
    const position = positions.find((position) => position.act_instanceid === act_instanceid)
    return (position ?? refuse('没有此步骤')).tasks.map(({ person }) => ({
      approver_employee_id: person.employee_id,
      approver_employee_name: person.employee_name,
    }))
  }),
  'flow/freebuttons': service(instanceOnly, ({ instanceid }, { flows, user }) => {
    const instance = flows.find(instanceid)
    // Without a pending task the id is 0, the same value `flow/buttons` uses when the page sends
    // none.
    return { flowBtn: buttons(instance, user, pendingTaskOf(instance, user)?.todolistid ?? 0) }
  }),
  'flow/freehandlers': service(instanceOnly, ({ instanceid }, { flows }) => {
    const people = flows.find(instanceid).passed.flatMap(({ tasks }) => tasks.map(({ person }) => person))
    // The `Set` compares people as objects, so someone who handled several steps appears once,
    // provided the tasks share the same person object.
    return [...new Set(people)].map(({ station_id, employee_name }) => ({
      approver_station_id: station_id,
      approver_employee_name: employee_name,
    }))
  }),
  'flow/process': service(stepRequest, (request, { flows, user }) => flows.process(request, user)),
  'flow/freeprocess': service(stepRequest, (request, { flows, user }) => flows.processFreely(request, user)),
  'flow/freeend': service(stepRequest, (request, { flows, user }) => flows.endFreely(request, user)),
  'flow/distribute': service(distribution, (request, { flows, user }) => flows.distribute(request, user)),
  'flow/delete': service(instanceOnly, ({ instanceid }, { flows, user }) => flows.remove(instanceid, user)),
  'flow/forceend': service(
    object({ instanceid: id, flow_commit: optional(text), isagree: optional(flag) }),
    ({ instanceid, ...opinion }, { flows, user }) => flows.endByForce(instanceid, opinion, user),
  ),
  'flow/islastcountersigner': service(stepRequest, (request, { flows, user }) => {
    const isLast = flows.isLastCountersigner(request, user)
    // The answer itself is true or false; the text travels beside it and is empty unless this is
    // the last signer.
    return new WithAddition(isLast, isLast ? '最后会签' : '')
  }),
  'flow/countersign': service(stepRequest, (request, { flows, user }) => flows.countersign(request, user)),
  /** The grid sheets' countersign: asks and signs in one; the last signer's choice follows as a step. */
  'flow/countersign2': service(stepRequest, (request, { flows, user }) => {
    // For the last signer nothing is signed yet, because they must still choose how the flow goes
    // on. The check has to come before `countersign`, which would change who is left to sign.
    if (flows.isLastCountersigner(request, user)) return new WithAddition(true, '最后会签')
    flows.countersign(request, user)
    // Tells the sheet that the signature is recorded and others have yet to sign.
    return false
  }),
}
