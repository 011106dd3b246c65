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

/** How a form's record, its flow and its files are kept on a server: all in which the generations differ. */
export interface FormAdapter {
  record: RecordStore
  flow?: Flow
  files?: FileStore
  /** What the page says in other words than usual. */
  labels?: Partial<typeof defaultLabels>
  /** What is locked where the definition says nothing. */
  lock?: Locks
}

export const defaultLabels = {
  main: '基本信息',
  files: '附件',
  addsFile: '添加照片',
  downloads: '已下载的文件',
  ideas: '审批',
  beforeIdea: '',
  /** Empty on a page that always agrees. */
  agreement: '是否同意',
  opinion: '我的意见',
  /** What stands in place of rows and files until the record is saved. */
  notYet: '请您先保存基本信息，然后再进行其他操作',
}

export interface RecordStore {
  key(): string | number
  isNew(): boolean
  /** Reads the record, or what a new one begins with; tells whether the page can go on. */
  read(): Promise<boolean>
  /** Asks for the record as it is now, to see whether somebody else has changed it. */
  ask?(): Promise<Outcome>
  /** Creates or changes the record and tells the user, unless it goes well and he is to hear nothing. A page of lists has none. */
  save?(options: { quiet: boolean }): Promise<boolean>
  /** Deletes a record that has no flow. */
  remove?(): Promise<boolean>
  embedded?: RowOwner['embedded']
  formType?: RowOwner['formType']
}

/** The ways on which a request can leave its handler. */
export type StepKind =
  'HqYes' | 'HqNo' | 'next' | 'over' | 'back' | 'this' | 'Dis' | 'term' | 'abort' | 'fix' | 'Del'

/** A button of the bar at the bottom. */
export interface Action {
  id: string
  label: string
  run(): unknown
}

export interface Step extends Action {
  kind: StepKind
  /** What it takes along of the user's opinion. */
  carries?: 'opinion' | 'agreement'
}

export interface Flow {
  /** How the request is filed. */
  header: Fields
  /** Whether a save still sends the header. */
  sendsHeader(): boolean
  applicant(): { name: string; place: string; date: string }
  status(): string
  opinion: Opinion
  /** Where the steps carry the agreement. */
  picksAgreement?(): unknown
  /** The steps that the user may take, in the order of their weight. */
  steps(): Step[]
  /** Where the steps have to be asked for. */
  buttons?: Resource<unknown>
  flowActions: FlowActions
  /** Whether the user decides about somebody's request. */
  decides(): boolean
  ideas(): FlowIdea[]
  /** What stands below an opinion, where it is more than its time. */
  noteOn?(idea: FlowIdea): string
  /** What was done with the record, where the server keeps a log. */
  log?(): string[]
  /** Loads the flow chart, as the address of an image. */
  chart(): Promise<string | undefined>
}

/** One kind of form: what its record holds beside the fields, and how it is kept. `Rules` is what a definition says about that. */
export interface FormKind<Header, Rules> {
  blank(): Header
  /** The server access, where it isn't that of the page set. */
  api?: ApiClient
  /** Whether what is wrong with a field is only written beside it, without a dialog. */
  objectsQuietly?: boolean
  createAdapter(definition: Rules & { title: string }, context: FormContext<Header>): FormAdapter
}

/** What a page gives to the keeping of its record. */
export interface FormContext<Header = Row> {
  page: Page
  api: ApiClient
  formState: FormState
  /** The record together with its header, as the page shows them. */
  record: Header & Row
  /** The key of the record to which the user has turned, on a page that shows one after another. */
  chosen?: string | number
  /** Takes what was read: by default the fields that belong to the record. */
  assign(row: Row, names?: readonly string[]): void
  /** The whole record as it is sent: what the user has not changed is as it was read. */
  values(): Row
  /** The same for its saved columns alone. */
  columns(): Row
  hasOpenRow(): boolean
  /** Tells whether the form lets the step go that was chosen on the page of the next step. */
  beforeSend(): Promise<boolean>
  /** Runs once the next step was accepted; it may give other words for that. */
  afterSend(): Promise<string | void>
}
