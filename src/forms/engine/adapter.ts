import type { FileStore } from '../../attachments/attachments'
import type { Row } from '../../core/api/answers'
import type { FlowActions } from '../../core/async/flowActions'
import type { Resource } from '../../core/async/resource'
import type { ApiClient } from '../../core/api/apiClient'
import type { Outcome } from '../../core/api/transport'
import type { Fields, FormState } from '../../fields'
import type { Page } from '../../pages/pages'
import type { RowOwner } from '../../rows/rowList'
import type { FlowIdea } from '../../workflow/model'
import type { Opinion } from '../../workflow/opinion'
import type { Locks } from './lock'

/** Connects a form to its server. Everything that differs between the kinds of form is behind this interface. */
export interface FormAdapter {
  record: RecordStore
  flow?: Flow
  files?: FileStore
  /** Overrides of the default labels for this kind of form. */
  labels?: Partial<typeof defaultLabels>
  /** The default locks, for the parts that the definition has no rule for. */
  lock?: Locks
}

export const defaultLabels = {
  main: '基本信息',
  files: '附件',
  addsFile: '添加照片',
  downloads: '已下载的文件',
  /** The tab with the approval history. */
  ideas: '审批',
  /** The prefix of each opinion in that history. */
  beforeIdea: '',
  /** The label of the agree/disagree field. An empty label hides the field. */
  agreement: '是否同意',
  opinion: '我的意见',
  /** Shown instead of rows and attachments until the record is saved. */
  notYet: '请您先保存基本信息，然后再进行其他操作',
}

/** Loads and saves a form's record. */
export interface RecordStore {
  key(): string | number
  isNew(): boolean
  /** Loads the record, or the initial values of a new one. Returns whether it succeeded. */
  read(): Promise<boolean>
  /** Fetches the server's current copy, to detect concurrent edits. */
  fetchRecord?(): Promise<Outcome>
  /**
   * Creates or updates the record and reports the result; `quiet` omits the success message. Most list forms
   * have none.
   */
  save?(options: { quiet: boolean }): Promise<boolean>
  /** Whether there are changes that only a step saves, for a record without `save`. */
  isDirty?(): boolean
  /** Deletes a record that has no flow. */
  remove?(): Promise<boolean>
  embedded?: RowOwner['embedded']
  formType?: RowOwner['formType']
}

/**
 * The workflow steps: `HqYes` and `HqNo` countersign for or against, `next` sends on, `over` ends, `back`
 * rejects, `this` withdraws, `Dis` distributes copies, `term` forces the end and `Del` deletes. Only sheets
 * have `abort` (cancel) and `fix` (return for correction).
 */
export type StepKind =
  'HqYes' | 'HqNo' | 'next' | 'over' | 'back' | 'this' | 'Dis' | 'term' | 'abort' | 'fix' | 'Del'

/** A button in the bottom bar. */
export interface Action {
  id: string
  label: string
  run(): unknown
}

/** An action that moves the request through its workflow. */
export interface Step extends Action {
  kind: StepKind
  /** What the step submits: the user's comment (`opinion`), or the comment and their agreement. */
  carries?: 'opinion' | 'agreement'
  /** Whether a tap takes the step at once, without a page or a question. */
  isImmediate?: boolean
  /** Whether the definition's guards for its kind don't apply. */
  isUnguarded?: boolean
  /** Whether it sends the record itself, so that only the rest is saved before. */
  sendsRecord?: boolean
}

/** A step without its button. */
export type StepAction = Omit<Step, 'id' | 'label'>

/** A request's workflow, as the form page sees it. */
export interface Flow {
  /** The header fields, such as title, archive room and number. */
  header: Fields
  /** Whether a save still sends the header. */
  sendsHeader(): boolean
  applicant(): { name: string; place: string; date: string }
  status(): string
  /** Reads the status and the history again, which change when the request is handled elsewhere. */
  readStatus?(): Promise<Outcome>
  /** The comment and agreement that the user is entering. */
  opinion: Opinion
  /** Opens the agree/disagree choice. */
  picksAgreement?(): unknown
  /** The steps available to the user, most important first. */
  steps(): Step[]
  /** The request that loads the available steps, if they are loaded separately. */
  buttons?: Resource<unknown>
  flowActions: FlowActions
  /** Whether the user is acting as an approver. */
  decides(): boolean
  /** Whether the user may only read the request, being neither its applicant nor the one to handle it. */
  isReader?(): boolean
  /** Whether the request waits for the user, also if it was opened without the steps to handle it. */
  waitsForUser?(): boolean
  /** Whether the request was opened as an item of the to-do list, which alone brings those steps. */
  isToDo?(): boolean
  /** The approval history: the opinions given so far. */
  ideas(): FlowIdea[]
  /** The note below an opinion. Defaults to its time. */
  noteOn?(idea: FlowIdea): string
  /** The audit log, if the server keeps one. */
  log?: Resource<string>
  /** Loads the flow chart and returns its image URL. */
  chart(): Promise<string | undefined>
}

/** A kind of form, such as `requestForm`. `Options` are the options that it adds to a definition. */
export interface FormKind<Header, Options> {
  /** The initial header: the values that every record of this kind has besides its fields. */
  blank(): Header
  /** The API client. Defaults to that of the page set. */
  api?: ApiClient
  /** Show field errors inline only, without an alert. */
  inlineErrorsOnly?: boolean
  createAdapter(definition: Options & { title: string }, context: FormContext<Header>): FormAdapter
}

/** What the form provides to its adapter. */
export interface FormContext<Header = Row> {
  page: Page
  api: ApiClient
  /** The form's own fields, without the header. */
  fields: Fields
  formState: FormState
  /** The reactive record, including its header. */
  record: Header & Row
  /** The key of the record that the user has switched to with `showRecord`. */
  chosen?: string | number
  /** Copies loaded values into the record without making it dirty. `names` defaults to the saved fields. */
  assign(row: Row, names?: readonly string[]): void
  /** The whole record for sending, with `extraColumns`. A null that the user has not touched is sent back as null. */
  values(): Row
  /** Only the columns to save, including `extraColumns`. */
  columns(): Row
  /** Whether a row is being edited. */
  hasOpenRow(): boolean
  /** Runs the `send` guards, after the user has confirmed the next-step page. Returns whether to go ahead. */
  beforeSend(): Promise<boolean>
  /** Runs `afterNext` once the server has accepted the step. May return a custom success message. */
  afterNext(): Promise<string | void>
}
