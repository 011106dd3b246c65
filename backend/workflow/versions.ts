import type { Row, Tables } from '../tables'
import { addClaimLines, attachPunches } from './effects'

/** How many people a step asks, by its name and its code. */
export const stepTypes = { 单人审批: 1, 多人会签: 3, 多人或签: 4 }

/** How the file service keeps the attachments of every flow. */
export const flow_attach_savetype = 1

export interface StepPlan {
  actname: string
  acttypename: keyof typeof stepTypes
  /** Types of post whose holders may handle the step. */
  posts: string[]
}

export interface Step extends StepPlan {
  act_id: number
}

interface Form {
  id: number
  name: string
  table: string
  /** Folder of the form's pages. */
  folder: string
  /** The table's key, where it isn't called after the table. */
  key?: string
  /** Names of the pages for starting and for approving, where they aren't Apply and Examine. */
  pages?: [string, string]
  /** What the firm does with a record when its flow starts. */
  started?: (record: Row, tables: Tables) => void
}

export interface FlowVersion extends Form {
  type: string
  key: string
  mobile_start_viewname: string
  mobile_direct_view_name: string
  applicantStep: Step
  /** The stages after the applicant; of the steps of a stage the handler before chooses one. */
  stages: Step[][]
}

const applicant: StepPlan = { actname: '申请人', acttypename: '单人审批', posts: [] }
const manager: StepPlan = { actname: '大区经理审批', acttypename: '单人审批', posts: ['大区经理', '主管'] }
const staffOffice: StepPlan = { actname: '人事审批', acttypename: '单人审批', posts: ['人事专员'] }
const provinceManager: StepPlan = { actname: '省区经理审批', acttypename: '单人审批', posts: ['省区经理'] }
const accounts: StepPlan = { actname: '财务审批', acttypename: '单人审批', posts: ['会计'] }
const departments: StepPlan = { actname: '部门会签', acttypename: '多人会签', posts: ['主管', '省区经理'] }

/** The flow versions of one type that take the same road. A free flow has no stages. */
export function flowsOf(type: string, road: StepPlan[][], forms: Form[]): FlowVersion[] {
  return forms.map((form) => {
    const [start, approve] = form.pages ?? ['Apply', 'Examine']
    return {
      ...form,
      type,
      key: form.key ?? `${form.table}_id`,
      mobile_start_viewname: `${form.folder}/${start}`,
      mobile_direct_view_name: `${form.folder}/${approve}`,
      applicantStep: { ...applicant, act_id: form.id * 100 },
      stages: road.map((steps, stage) =>
        steps.map((step, at) => ({ ...step, act_id: form.id * 100 + (stage + 1) * 10 + at })),
      ),
    }
  })
}

/** First one's manager, then the staff office or the manager of the province. */
export const usualRoad = [[manager], [staffOffice, provinceManager]]

/** Money is approved by one's manager, and then by the accounts or by the manager of the province. */
const feeRoad = [[manager], [accounts, provinceManager]]

const personnelForms = flowsOf('人事相关', usualRoad, [
  { id: 101, name: '外出申请', table: 'oa_hr_out', folder: 'qelwcsq' },
  { id: 102, name: '出差申请', table: 'oa_hr_trip', folder: 'qelccsq' },
  { id: 103, name: '休假申请', table: 'oa_hr_rest', folder: 'qelxjsq' },
  { id: 104, name: '销假申请', table: 'oa_hr_rest_xj', folder: 'qelsqxj' },
  {
    id: 105,
    name: '考勤申诉',
    table: 'oa_work_kqjlss',
    key: 'kqssid',
    folder: 'qelhr',
    pages: ['kqssApply', 'kqssApprove'],
    started: attachPunches,
  },
  { id: 106, name: '考勤拜访申诉', table: 'oa_hr_bfss', folder: 'qelbfkqss' },
  { id: 107, name: '拜访异常', table: 'oa_client_bfxf_ss', folder: 'qelbfxfss' },
])

const feeForms = flowsOf('费用相关', feeRoad, [
  { id: 201, name: '费用申请', table: 'oa_fee_apply', folder: 'qelfysq' },
  { id: 203, name: '差旅费报销', table: 'oa_fee_trip', folder: 'qelclfbx' },
  { id: 204, name: '费用支付', table: 'oa_fee_sum_pay', folder: 'qelfeepay' },
  { id: 205, name: '费用报销', table: 'oa_fee_wipe', folder: 'qelfybx', started: addClaimLines },
  { id: 206, name: '借资申请', table: 'oa_fee_yj', folder: 'qeljksq' },
])

/** A fee that several departments bear can be countersigned by them. */
const sharedFeeForms = flowsOf(
  '费用相关',
  [[manager], [accounts, provinceManager, departments]],
  [{ id: 202, name: '费用分摊', table: 'oa_fee_ft', folder: 'qelfyft' }],
)

/** The types that the flows fall into, with a number each. */
export const flowTypes = (versions: FlowVersion[]) =>
  [...new Set(versions.map(({ type }) => type))].map((flow_type_name, at) => ({
    flow_type_id: at + 1,
    flow_type_name,
  }))

export const versions: FlowVersion[] = [...personnelForms, ...feeForms, ...sharedFeeForms]
