import type { ServerFunction } from '../functions/function'
import type { SetName } from '../pageSets'
import type { Person } from '../people'
import type { Row, Tables } from '../tables'
import type { Instance } from './instance'

/** The approval modes of a step, with their codes. */
export const stepTypes = { 单人审批: 1, 多人会签: 3, 多人或签: 4 }

/** How the file service keeps the attachments of every flow. */
export const flow_attach_savetype = 1

export interface StepDefinition {
  actname: string
  acttypename: keyof typeof stepTypes
  /** Types of post whose holders may handle the step. */
  posts: string[]
  /** The applicant may handle it, which he may not otherwise. */
  allowsApplicant?: boolean
  /** Nothing is left to do there: the request ends on its arrival. */
  isEnd?: boolean
  /** The page that its to-do items name, where it isn't the form's usual one for approvers. */
  page?: string
}

export interface Step extends StepDefinition {
  act_id: number
}

interface Form {
  id: number
  name: string
  table: string
  /** Folder of the form's pages. */
  folder: string
  /** The only page set that has these pages. */
  onlyIn?: SetName | 'jqviews'
  /** The table's key, where it isn't called after the table. */
  key?: string
  /** Names of the pages for starting and for approving, where they aren't Apply and Examine. */
  pages?: [string, string]
  /** No page of the phone starts it, so the start menu leaves it out. */
  startsElsewhere?: boolean
  /** The kind under which its attachments are kept, where that isn't its name. */
  fileKind?: string
  /** Returns the invalid fields; any of them refuses the start. */
  validate?: (record: Row) => { name: string; status: string }[]
  /** Whether its applicant may call it off while it is in approval. */
  isRevocable?: boolean
  /** Whether a request that an approver returns to its applicant stays 审批中; by default it is 退回. */
  returnsInApproval?: boolean
  /** Called when the flow starts. */
  onStart?: (record: Row, tables: Tables, applicant: Person) => void
  /** Called when the flow starts, and after each update through the record service, with the values from before it. */
  onSave?: (record: Row, tables: Tables, before?: Row) => void
  /** Called when the flow ends normally. */
  onApproved?: (record: Row, tables: Tables, request: Instance) => void
  /** The procedure that writes the record, where a start brings its parameters in place of a record. */
  save?: ServerFunction
  /** Tells its records from others in the same table. */
  owns?: (record: Row) => boolean
}

export interface FlowVersion extends Form {
  type: string
  key: string
  mobile_start_viewname: string
  mobile_direct_view_name: string
  applicantStep: Step
  /** The stages after the applicant; the previous handler chooses one step of each. */
  stages: Step[][]
}

const applicant: StepDefinition = { actname: '申请人', acttypename: '单人审批', posts: [] }

/** The flow versions of one type that take the same approval chain. A free flow has no stages. */
export function flowsOf(type: string, approvalChain: StepDefinition[][], forms: Form[]): FlowVersion[] {
  return forms.map((form) => {
    const [start, approve] = form.pages ?? ['Apply', 'Examine']
    return {
      ...form,
      type,
      key: form.key ?? `${form.table}_id`,
      mobile_start_viewname: `${form.folder}/${start}`,
      mobile_direct_view_name: `${form.folder}/${approve}`,
      applicantStep: { ...applicant, act_id: form.id * 100 },
      stages: approvalChain.map((steps, stage) =>
        steps.map((step, at) => ({ ...step, act_id: form.id * 100 + (stage + 1) * 10 + at })),
      ),
    }
  })
}

/** The types that the flows fall into, with a number each. */
export const flowTypes = (versions: FlowVersion[]) =>
  [...new Set(versions.map(({ type }) => type))].map((flow_type_name, at) => ({
    flow_type_id: at + 1,
    flow_type_name,
  }))
