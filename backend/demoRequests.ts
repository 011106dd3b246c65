/*
 * Fills the demo firm with requests at different stages of handling, by replaying short scripts
 * against the running workflow. pastRequests builds the scripts with dates reckoned from today,
 * and addDemoRequests takes them oldest first, finds the form and the applicant by name, starts an
 * instance and processes each scripted step for whoever is waiting. For each of these, direction
 * turns the scripted name into the fields that send the request on or back. The Flows objects
 * belong to the caller, so a clock changed for one request is put back after it.
 */
import { dayText, inDays } from './server/dates'
import type { SetName } from './server/pageSets'
import type { Person } from './server/people'
import type { Row } from './server/tables'
import type { Flows } from './server/workflow/flows'
import { nextSteps, waiting, type Instance } from './server/workflow/instance'
import type { StepRequest } from './server/workflow/requests'

interface PastRequest {
  /**
   * Picks the Flows from the sets given to addDemoRequests.
   */
  set: SetName | 'legacy'
  /**
   * Must equal the name of a version in that set, or addDemoRequests throws.
   */
  form: string
  /**
   * The applicant's employee_name; a name that is not among the people stops the run too.
   */
  by: string
  /** How many days ago it was written. */
  ago: number
  record: Row
  /** What its handlers did one after the other: an opinion, and to whom it went; at the end to nobody. */
  steps: [opinion: string, next?: string][]
}

/**
 * Takes the place of a name in a step to send the request back.
 */
const returned = '退回'

/**
 * A function and not a constant, so that the dates are reckoned at each call.
 */
const pastRequests = (): PastRequest[] => [
  ...(['views', 'views_wf2'] as const).map((set): PastRequest => ({
    set,
    form: '培训考试',
    by: '李静',
    ago: 4,
    record: { question_templet_id: 1 },
    steps: [['请在本周内完成', '陈晓雯']],
  })),
  {
    set: 'views',
    form: '休假申请',
    by: '陈晓雯',
    ago: 12,
    record: {
      rest_start_date: dayText(inDays(-10)),
      starttype: '上午',
      rest_end_date: dayText(inDays(-9)),
      endtype: '下午',
      rest_day_num: 2,
      rest_time_num: 0,
      rest_lx: '病假',
      rest_memo: '感冒发烧，需要在家休息',
    },
    steps: [['请审批', '王建国'], ['同意，注意休息', '李静'], ['同意']],
  },
  {
    set: 'views',
    form: '外出申请',
    by: '陈晓雯',
    ago: 1,
    record: {
      out_area: '杭州市第一人民医院',
      out_date: dayText(inDays(0)),
      back_date: dayText(inDays(0)),
      out_memo: '拜访药剂科，沟通新品进院',
      back_gps_address: '',
      back_gps_jd: '',
      back_gps_wd: '',
    },
    steps: [['请审批', '王建国']],
  },
  {
    set: 'views',
    form: '出差申请',
    by: '吴俊杰',
    ago: 2,
    record: {
      trip_area: '绍兴、台州',
      trip_date: dayText(inDays(3)),
      trip_end_date: dayText(inDays(5)),
      trip_day_num: 3,
      trip_vehicle: '高铁',
      trip_together_man: '郑雅琴',
      trip_memo: '巡访连锁门店，检查陈列',
      fact_day_num: '',
    },
    steps: [
      ['请审批', '王建国'],
      ['同意', '李静'],
    ],
  },
  {
    set: 'views',
    form: '休假申请',
    by: '郑雅琴',
    ago: 2,
    record: {
      rest_start_date: dayText(inDays(12)),
      starttype: '上午',
      rest_end_date: dayText(inDays(14)),
      endtype: '下午',
      rest_day_num: 3,
      rest_time_num: 0,
      rest_lx: '年假',
      rest_memo: '陪家人旅行',
    },
    steps: [
      ['请审批', '孙立群'],
      ['同意，工作已安排好', '周敏'],
    ],
  },
  {
    set: 'views',
    form: '考勤拜访申诉',
    by: '陈晓雯',
    ago: 3,
    record: { bf_rq: dayText(inDays(-4)), lx_memo: '拜访时信号不好' },
    steps: [
      ['请审批', '王建国'],
      ['请写明拜访的客户和时间', returned],
    ],
  },
  {
    set: 'views',
    form: '出差申请',
    by: '陈晓雯',
    ago: 0,
    record: {
      trip_area: '金华',
      trip_date: '',
      trip_end_date: '',
      trip_day_num: '',
      trip_vehicle: '',
      trip_together_man: '',
      trip_memo: '参加省区订货会',
      fact_day_num: '',
    },
    steps: [],
  },
  {
    set: 'views_wf2',
    form: '考勤拜访申诉',
    by: '陈晓雯',
    ago: 1,
    record: { bf_rq: dayText(inDays(-2)), lx_memo: '手机没电，拜访结束时未能签退' },
    steps: [['请审批', '王建国']],
  },
  {
    set: 'views_wf2',
    form: '外出申请',
    by: '吴俊杰',
    ago: 0,
    record: {
      out_area: '宁波市第二医院',
      out_date: dayText(inDays(1)),
      back_date: dayText(inDays(1)),
      out_memo: '参加科室会，介绍新品',
      back_gps_address: '',
      back_gps_jd: '',
      back_gps_wd: '',
    },
    steps: [['请审批', '王建国']],
  },
  {
    set: 'views',
    form: '信息发布',
    by: '罗天宇',
    ago: 1,
    record: {
      msgtitle: '关于年度健康体检的通知',
      msgcontent: '<p>各部门：</p><p>年度体检安排在下月第二周，请在本月底前向人事行政部<b>报名</b>。</p>',
      portalmaintypeid: 2,
      portalmaintypename: '通知公告',
      portalsubtypeid: 1,
      portalsubtypename: '员工福利',
      stringreadscopes: '全体员工',
    },
    steps: [['请审批', '李静']],
  },
  {
    set: 'legacy',
    form: '信息发布',
    by: '罗天宇',
    ago: 1,
    record: {
      in_sp_id: 1,
      in_sp_caption: '发布会议室预订办法',
      in_makeman_name: '罗天宇',
      in_office_name: '人事行政部',
      in_dep_station_name: '行政专员',
      applyTime: dayText(inDays(-1)),
      MsgTitle: '会议室预订办法',
      MsgContent: '<p>会议室须提前一天向行政专员预订，用后请关闭投影仪和空调。</p>',
      PortalMainTypeID: 3,
      PortalMainTypeName: '制度文件',
      PortalSubTypeID: 1,
      PortalSubTypeName: '行政制度',
      StringReadScopes: '人事行政部,财务部,市场部',
    },
    steps: [['请审批', '李静']],
  },
]

/** The part of a step request that says where the request goes. */
function direction(flows: Flows, instance: Instance, next: string | undefined): Partial<StepRequest> {
  // A return goes to the first entry of passed, whatever was passed after it. With nothing passed
  // yet, the code falls through to the search by name.
  const [origin] = instance.passed
  if (next === returned && origin) {
    const { step, act_instanceid } = origin
    return { gonext: false, RollbackActID: step.act_id, RollbackAct_InstanceID: act_instanceid }
  }
  // Steps are tried in the order of nextSteps, and the first that has an approver of that name
  // wins.
  for (const step of nextSteps(instance)) {
    const person = flows.approvers(instance, step).find(({ employee_name }) => employee_name === next)
    if (person) {
      return { JumpStepAct_ID: step.act_id, NextApprovers: [{ approver_employee_id: person.employee_id }] }
    }
  }
  // Reached when next is undefined, as in a closing step, and also when no approver bears the
  // name.
  return {}
}

/** Writes the firm's recent requests through the workflow itself, with its clock set back. */
export function addDemoRequests(sets: Record<PastRequest['set'], Flows>, people: Person[]): void {
  // Oldest first, so that file numbers are handed out in the order of the dates; the request of 12
  // days ago comes before those of today.
  for (const { set, form, by, ago, record, steps } of pastRequests().toSorted((a, b) => b.ago - a.ago)) {
    const flows = sets[set]
    const version = flows.versions.find(({ name }) => name === form)
    const applicant = people.find(({ employee_name }) => employee_name === by)
    if (!version || !applicant) throw new Error(`${by}的${form}`)
    let hour = 8
    // The closure reads hour anew at each call, so raising hour below moves the clock without
    // setting it again. A request starts at 8:20, and its steps fall at 10:20, 12:20 and 14:20 of
    // the same day.
    flows.clock = () => inDays(-ago, hour, 20)
    const header = {
      flow_title: '',
      flow_fileno: flows.nextFileNumber(),
      flow_archno: 'DA04',
      flow_archname: '人事档案室',
      flow_spman: '',
    }
    const instance = flows.start(version.id, header, record, applicant)
    const { instanceid } = instance
    // An empty list skips the loop and leaves the request as start made it.
    for (const [flow_commit, next] of steps) {
      hour += 2
      // Asked again for each step, since processing the one before can change who has to act. If
      // several people wait, they all give the same opinion.
      for (const { person, todolistid: CurrentToDoListID } of waiting(instance)) {
        const where = direction(flows, instance, next)
        flows.process({ instanceid, CurrentToDoListID, flow_commit, ...where }, person)
      }
    }
    // Without this the set would go on using the day of the scripted request as its present.
    flows.clock = () => new Date()
  }
}
