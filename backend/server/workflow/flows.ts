/*
 * Carries workflow requests from draft to end by changing Instance objects held in an array and
 * copying each status to the request's table record. startFor puts a request on the applicant's
 * own step; the step methods then check the user's pending task, mark it finished through
 * complete, and either move to a new Position or close the request. Those checks come first and
 * rely on refuse not returning, so that a refused call leaves the request as it was. complete has
 * to run before moveTo or close, because both drop the tasks that are still unfinished.
 */
import { dayText, timeText } from '../dates'
import { authorship, employeeOf, type Person } from '../people'
import { refuse } from '../responses'
import type { Row, Tables } from '../tables'
import {
  bookmark,
  isCountersign,
  isEnded,
  isFinished,
  isLastToSign,
  mayRevoke,
  nextSteps,
  statusCodes,
  hasParticipated,
  pendingTaskOf,
  waiting,
  withdrawable,
  type FlowHeader,
  type Instance,
  type Position,
  type Status,
  type Task,
} from './instance'
import type { Distribution, StepRequest } from './requests'
import type { FlowVersion, Step } from './versions'

/**
 * Partial, so that revoke and withdraw can pass complete just the fields they have; complete fills
 * in defaults for the rest.
 */
type Opinion = Partial<StepRequest>

/** The workflow engine: the requests under way and the only place that changes their state. */
export class Flows {
  instances: Instance[] = []
  /** Replaceable, so that demo requests can be backdated. */
  clock = () => new Date()

  constructor(
    readonly versions: FlowVersion[],
    private readonly people: Person[],
    private readonly tables: Tables,
  ) {}

  version(versionId: number): FlowVersion {
    return this.versions.find(({ id }) => id === versionId) ?? refuse(`没有编号为 ${versionId} 的流程版本`)
  }

  find(instanceid: number): Instance {
    const instance = this.instances.find((instance) => instance.instanceid === instanceid)
    return instance ?? refuse(`没有编号为 ${instanceid} 的流程`)
  }

  /** The number of a new request: its day and a running number. */
  nextFileNumber(): string {
    // Keeps the last three digits of the key: if dayText gives 2024-05-01 and the key is 1007, the
    // number is 20240501007.
    return `${dayText(this.clock()).replaceAll('-', '')}${String(this.tables.nextKey('flow_fileno')).slice(-3)}`
  }

  /**
   * The applicant is judged by allowsApplicant alone, so holding one of the listed posts does not
   * make him an approver of his own request.
   */
  approvers({ creator }: Pick<Instance, 'creator'>, { posts, allowsApplicant }: Step): Person[] {
    return this.people.filter((person) =>
      person === creator ? allowsApplicant : posts.includes(person.station_lx),
    )
  }

  start(versionId: number, header: FlowHeader, values: Row, creator: Person): Instance {
    const version = this.version(versionId)
    // The record has to exist before the flow starts, because startFor copies its key into
    // buzpkid, by which setStatus finds it again.
    const record = this.tables.insert(version.table, version.key, {
      ...authorship(creator),
      make_date: this.now(),
      ...values,
    })
    return this.startFor(record, version, header, creator)
  }

  /** Starts the flow of a record that was saved before. */
  startFor(record: Row, version: FlowVersion, header: FlowHeader, creator: Person): Instance {
    // Both hooks run before the instance is built, so if one throws, no request is added to
    // instances.
    version.onStart?.(record, this.tables, creator)
    version.onSave?.(record, this.tables)
    // The instance's task list starts as a separate array with the same Task objects, so finishing
    // a task shows both there and in its position.
    const current = this.position(version.applicantStep, [creator])
    const instance: Instance = {
      ...header,
      flow_title: header.flow_title || `${creator.employee_name}的${version.name}(${dayText(this.clock())})`,
      flow_fileno: header.flow_fileno || this.nextFileNumber(),
      instanceid: this.tables.nextKey('instanceid'),
      version,
      buzpkid: Number(record[version.key]),
      creator,
      creationtime: this.now(),
      emergency_levelid: 0,
      status: '拟稿',
      passed: [],
      current,
      tasks: [...current.tasks],
      readers: [],
    }
    this.instances.push(instance)
    // The literal above already holds this status; the call is needed to write its code, 9, to the
    // record.
    this.setStatus(instance, '拟稿')
    return instance
  }

  /** Sends a request on, back, or to its end after the last step. */
  process(request: StepRequest, user: Person): void {
    // Must come before open, which demands a pending task: whoever withdraws has already finished
    // his.
    if (request.beenrollback) return this.withdraw(request, user)
    const { instance, task } = this.open(request, user, 'fixed')
    // open has shown that the user is among those waiting, so if just one is left, it is he.
    if (!isLastToSign(instance)) refuse('还有其他会签人没有办理，请先会签')
    // Tests for false itself, so a request without gonext counts as going on.
    if (request.gonext === false) {
      // Looked up before complete, so that an unknown step is refused while the task is still
      // pending.
      const target = this.passedPosition(instance, request)
      this.complete(instance, task, request, 'back')
      this.returnTo(instance, target)
      // moveTo has set 退回 if the request is back with its applicant; this replaces it for versions
      // that stay in approval.
      if (instance.version.returnsInApproval) this.setStatus(instance, '审批中')
      return
    }
    // The number of passed positions picks the stage. With two stages, 0 passed gives the first, 1
    // the second, and 2 gives no steps, so the request ends below. Without JumpStepAct_ID the
    // first step of the stage is taken.
    const steps = nextSteps(instance)
    const chosen = request.JumpStepAct_ID
    const step = chosen ? steps.find(({ act_id }) => act_id === chosen) : steps[0]
    if (step) return this.sendOn(instance, task, request, step)
    if (chosen || request.NextApprovers?.length) refuse('所选步骤不是流程的下一步')
    this.end(instance, task, request, '结束')
  }

  /** Records a countersigner's opinion; the last one chooses where the request goes instead. */
  countersign(request: StepRequest, user: Person): void {
    // This call also refuses if the current step is no countersign step.
    if (this.isLastCountersigner(request, user)) refuse('您是最后会签人，请选择下一步或退回')
    const { instance, task } = this.open(request, user, 'fixed')
    // Nothing moves here: the position stays current and the other signers' tasks stay pending.
    this.complete(instance, task, request)
  }

  isLastCountersigner(request: StepRequest, user: Person): boolean {
    const { instance } = this.open(request, user, 'fixed')
    return isCountersign(instance) ? isLastToSign(instance) : refuse('当前步骤不是会签')
  }

  /** In a free flow the handler names the post that is next, or an earlier one to go back to. */
  processFreely(request: StepRequest, user: Person): void {
    const { instance, task } = this.open(request, user, 'free')
    const [next, ...others] = request.NextApprovers ?? []
    const person = this.people.find(({ station_id }) => station_id === next?.approver_employee_station_id)
    if (!person || others.length) return refuse('请选择一个岗位')
    if (request.gonext === false) {
      // Takes the latest of the passed positions where this person had a task, in case he handled
      // the request more than once.
      const target = instance.passed.findLast(({ tasks }) => tasks.some((task) => task.person === person))
      if (!target) return refuse('所选岗位没有办理过此流程')
      this.complete(instance, task, request, 'back')
      return this.returnTo(instance, target)
    }
    this.complete(instance, task, request)
    // A free flow has no stages to take a step from, so the applicant's step is copied under the
    // post's name and keeps its act_id and single-approver type.
    const step = { ...instance.version.applicantStep, actname: person.station_name }
    this.moveTo(instance, [...instance.passed, instance.current], step, [person])
  }

  endFreely(request: StepRequest, user: Person): void {
    const { instance, task } = this.open(request, user, 'free')
    this.end(instance, task, request, '结束')
  }

  /** Ends a request early; only its current handler may. */
  endByForce(instanceid: number, opinion: Opinion, user: Person): void {
    const instance = this.find(instanceid)
    // Ended requests fail here too, since close drops the tasks that were still waiting.
    const task = pendingTaskOf(instance, user)
    if (!task || instance.status === '拟稿') return refuse('您不能强制结束此流程')
    this.end(instance, task, opinion, '强制结束')
  }

  revoke(instanceid: number, flow_commit: string, user: Person): void {
    const instance = this.find(instanceid)
    if (!mayRevoke(instance, user)) refuse('只能由申请人撤销审批中的流程')
    // The applicant usually has no pending task while others approve, so a new one is made and
    // finished at once to show the revocation among the request's tasks.
    const trace = this.newTask(instance.version.applicantStep, user)
    this.end(instance, trace, { flow_commit, isagree: false }, '强制结束')
  }

  remove(instanceid: number, user: Person): void {
    const instance = this.find(instanceid)
    const { creator, version, buzpkid } = instance
    if (creator !== user || !pendingTaskOf(instance, user)) refuse('只能由申请人删除拟稿或退回的流程')
    // Assigns a new array, so a reference taken to the old one still holds the removed request.
    this.instances = this.instances.filter((other) => other !== instance)
    this.tables.remove(version.table, version.key, buzpkid)
  }

  distribute({ FlowInstanceID, NotiContent, DisToReadUsers }: Distribution, user: Person): void {
    const instance = this.find(FlowInstanceID)
    if (!hasParticipated(instance, user)) refuse('您没有办理过此流程，不能分发')
    if (!DisToReadUsers.length) refuse('请选择分发人员')
    // The whole list is resolved before anything is added, so an error on one reader adds none.
    // Sending to the same person twice lists him twice.
    const readers = DisToReadUsers.map(({ approver_employee_id: id }) => employeeOf(this.people, id))
    instance.readers.push(...readers.map((person) => ({ person, notice: NotiContent })))
  }

  /** The request and the user's pending task on it; refuses if there is none. */
  private open(request: StepRequest, user: Person, kind: 'fixed' | 'free') {
    const instance = this.find(request.instanceid)
    if (isEnded(instance)) refuse('流程已结束，不能再办理')
    // A version without stages is a free flow. Two stages with kind 'free', or none with 'fixed',
    // are refused.
    if (instance.version.stages.length ? kind === 'free' : kind === 'fixed') {
      refuse(kind === 'free' ? '此流程不是自由流程' : '自由流程应由自由流程的接口办理')
    }
    const task = pendingTaskOf(instance, user)
    if (!task) {
      const names = waiting(instance).map(({ person }) => person.employee_name)
      return refuse(`流程现在由${names.join('、')}办理，您不能办理`)
    }
    const { bookmarkname, CurrentToDoListID } = request
    // Each move creates a position with a new act_instanceid, so a page opened at step_12 no
    // longer matches once the request has moved to step_15. Without a bookmark this check is
    // skipped.
    if (bookmarkname && bookmarkname !== bookmark(instance)) refuse('流程已经变化，请重新打开')
    // A free flow offers its steps whether or not the request was opened as a to-do item.
    if (!CurrentToDoListID && kind === 'fixed' && instance.status !== '拟稿') {
      refuse('缺少待办编号 CurrentToDoListID')
    }
    // A second visit to a step creates tasks with new numbers, so an item left from the first
    // visit does not match.
    if (CurrentToDoListID && CurrentToDoListID !== task.todolistid) refuse('待办编号 CurrentToDoListID 不对')
    return { instance, task }
  }

  /**
   * Both numbers must match, since a step keeps its act_id while each visit gets its own
   * act_instanceid. Positions cut off by an earlier return are no longer in passed and cannot be
   * chosen.
   */
  private passedPosition(
    { passed }: Instance,
    { RollbackActID, RollbackAct_InstanceID }: StepRequest,
  ): Position {
    const target = passed.find(
      ({ act_instanceid, step }) =>
        act_instanceid === RollbackAct_InstanceID && step.act_id === RollbackActID,
    )
    return target ?? refuse('所选步骤不是已经办理的步骤')
  }

  private sendOn(instance: Instance, task: Task, request: StepRequest, step: Step): void {
    const approvers = this.approvers(instance, step)
    const chosen = (request.NextApprovers ?? []).map(({ approver_employee_id: id }) => {
      const person = approvers.find(({ employee_id }) => employee_id === id)
      return person ?? refuse(`编号为 ${id} 的员工不是“${step.actname}”的办理人`)
    })
    // An end step may be reached with nobody chosen, but only if nobody qualifies for it;
    // otherwise a choice is still required.
    const needsNobody = step.isEnd && !approvers.length
    if (!chosen.length && !needsNobody) refuse(`请选择“${step.actname}”的办理人`)
    if (chosen.length > 1 && step.acttypename === '单人审批') refuse(`“${step.actname}”只能有一个办理人`)
    this.complete(instance, task, request)
    this.moveTo(instance, [...instance.passed, instance.current], step, chosen)
    // moveTo has just set 审批中 and created tasks for those chosen; close drops these tasks again
    // and sets the final status.
    if (step.isEnd) this.close(instance, '结束')
  }

  private withdraw(request: StepRequest, user: Person): void {
    const instance = this.find(request.instanceid)
    const target = withdrawable(instance, user)
    if (!target) return refuse('下一步已经办理，或不是由您送出，不能撤回')
    // Compares by identity, which works because both lookups return elements of the same passed
    // array.
    if (this.passedPosition(instance, request) !== target) refuse('只能撤回到您送出的步骤')
    // The user's own task is finished already, so the withdrawal gets a task of its own. Marked as
    // a return, it also stops withdrawable from offering a second withdrawal straight after.
    const trace = this.newTask(target.step, user)
    this.complete(instance, trace, { flow_commit: request.beenrollback_reason }, 'back')
    // Only the user gets a task again. If he was the last of three countersigners, the new
    // position waits for him alone, and he can send it on without the other two.
    this.returnTo(instance, target, [user])
  }

  private returnTo(
    instance: Instance,
    target: Position,
    people = target.tasks.map(({ person }) => person),
  ): void {
    // The target is left out of passed because moveTo opens a new visit to its step: with A, B, C
    // passed and B as target, passed becomes A. The target must be an element of passed.
    this.moveTo(instance, instance.passed.slice(0, instance.passed.indexOf(target)), target.step, people)
  }

  private moveTo(instance: Instance, passed: Position[], step: Step, people: Person[]): void {
    const current = this.position(step, people)
    // Must run before current is replaced, since it clears the position being left, which then
    // stands in passed with its finished tasks.
    this.dismissWaiting(instance)
    instance.passed = passed
    instance.current = current
    instance.tasks.push(...current.tasks)
    // Nothing passed means the applicant has the request again. A new draft does not come through
    // here, so this is a return.
    this.setStatus(instance, passed.length ? '审批中' : '退回')
  }

  private end(instance: Instance, task: Task, opinion: Opinion, status: Status): void {
    this.complete(instance, task, opinion)
    this.close(instance, status)
  }

  private close(instance: Instance, status: Status): void {
    this.dismissWaiting(instance)
    this.setStatus(instance, status)
  }

  /** Drops the step's unfinished tasks when the request moves on. */
  private dismissWaiting(instance: Instance): void {
    // The pending tasks are in both lists, so both are filtered; instance.tasks keeps the finished
    // ones of earlier positions.
    instance.current.tasks = instance.current.tasks.filter(isFinished)
    instance.tasks = instance.tasks.filter(isFinished)
  }

  private complete(instance: Instance, task: Task, opinion: Opinion, direction: 'on' | 'back' = 'on'): void {
    // Countersigners sign in any order, and only the last of them has sent the request on.
    const others = instance.tasks.filter((other) => other !== task)
    // Puts the task after the finished ones and before those still waiting. If A, B and C wait and
    // B signs, then C, the order is B, C, A. withdrawable relies on this to find the latest
    // finished task.
    instance.tasks = [...others.filter(isFinished), task, ...others.filter((other) => !isFinished(other))]
    task.finishedtime = this.now()
    // An empty flow_commit is kept, as ?? passes over null and undefined only. In the same way an
    // explicit isagree of false stands, while a missing one falls back to hqagree and then to
    // true.
    task.flow_commit = opinion.flow_commit ?? opinion.hqcommit ?? ''
    task.isagree = opinion.isagree ?? opinion.hqagree ?? true
    task.isrollback = direction === 'back'
  }

  private position(step: Step, people: Person[]): Position {
    const tasks = people.map((person) => this.newTask(step, person))
    return { act_instanceid: this.tables.nextKey('act_instanceid'), step, tasks }
  }

  /**
   * The task is put in no list here; position, revoke and withdraw see to that.
   */
  private newTask({ actname }: Step, person: Person): Task {
    const todolistid = this.tables.nextKey('todolistid')
    const waits = { finishedtime: '', flow_commit: '', isagree: true, isrollback: false }
    return { todolistid, person, actname, createtime: this.now(), ...waits }
  }

  /** The record follows its request, so that lists of approved records need not ask the engine. */
  private setStatus(instance: Instance, status: Status): void {
    instance.status = status
    const record = this.tables.find(instance.version.table, instance.version.key, instance.buzpkid)
    if (!record) return
    record.approvestatus = statusCodes[status]
    // Runs after approvestatus is set, so the hook sees code 6. A forced end does not call it.
    if (status === '结束') instance.version.onApproved?.(record, this.tables, instance)
  }

  /**
   * Reads the clock on each call, so a replaced clock takes effect at once.
   */
  private now = () => timeText(this.clock())
}
