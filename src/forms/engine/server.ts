import type { Row } from '../../core/answers'
import type { Office } from '../../core/office'
import type { Page } from '../../pages/pages'
import type { FlowIdea } from '../../workflow/model'
import type { FormDefinition } from './definition'
import type { Fields } from './fields'

/** What a form's user thinks of the request, which travels with every step. */
export interface Opinion {
  oaSPYJValue: 'true' | 'false'
  oaSPYJValueName: string
  appIdea: string
}

/** A step that the user may take now. */
export interface Action {
  id: string
  label: string
  run(): unknown
}

export interface Attachment {
  id: string | number
  name: string
  /** Whether it may be removed while the request is open. */
  isOwn: boolean
}

/** How a request lives on its server: all in which the two generations of servers differ. */
export interface RequestServer {
  /** What the tabs with attachments and opinions are called, and the fields of the user's own opinion. */
  labels: { files: string; ideas: string; agreement: string; opinion: string }
  /** How the request is filed: fields that are filled in before its first save. */
  header: Fields
  opinion: Opinion
  applicant(): { name: string; place: string; date: string }
  status(): string
  isNew(): boolean
  /** The key of the record. */
  key(): string | number
  closing(): { locked: boolean; rowsOpen: boolean }
  /** Reads the request, or what a new one begins with; tells whether the page can go on. */
  read(): Promise<boolean>
  /** Rows that came together with the record, by the name of their list. */
  brought?(list: string): Row[] | undefined
  /** Creates or changes the record, and tells the user. */
  save(): Promise<unknown>
  /** The steps in the order of their weight. */
  steps(): Action[]
  /** Whether the user decides about somebody's request. */
  decides(): boolean
  ideas(): FlowIdea[]
  /** What was done with the record, where the server keeps a log. */
  log?(): string[]
  /** Loads the flow chart, as the address of an image. */
  chart(): Promise<string | undefined>
  attachments(): Attachment[]
  /** Adds a photo, where the request takes any. */
  attach?(): Promise<unknown>
  detach(file: Attachment): Promise<unknown>
  download(file: Attachment): Promise<unknown>
}

/** One kind of server, with the header that its requests begin with. */
export interface ServerKind<H, R> {
  blank(): H
  serve(request: R, basis: Basis<H>): RequestServer
}

/** What a page gives to the server of its request. */
export interface Basis<H> {
  definition: FormDefinition
  page: Page
  office: Office
  /** The record together with its header, as the page shows them. */
  record: H & Record<string, unknown>
  /** The saved fields of the record. */
  saved(): Record<string, unknown>
}
