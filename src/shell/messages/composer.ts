import type { FileStore } from '../../attachments/attachments'
import type { Row } from '../../core/api/answers'
import type { Opener } from '../../core/navigation/pickerOpeners'
import type { Extras } from '../../pages/pages'

/** An uploaded photo, or a file of a forwarded message. */
export interface Attachment {
  fileName: string
  mediaID?: string | number
  /** The display name, if the server stores the file under another one. */
  realfileName?: string
}

/** A message being written. */
export interface Draft {
  /** The recipients' names (接收人), for display. */
  jieshouren: string
  content: string
  filelist: Attachment[]
  /** The recipients in the service's format. */
  recipientList: readonly unknown[]
  /** The message that is replied to or forwarded. */
  msgid?: string | number
}

/** What differs between the composers of the message services. */
export interface ComposerAdapter {
  title: string
  picker: Opener
  /** Converts a picked row to a recipient; `nameOf` returns its display name. */
  recipient(row: Row): unknown
  nameOf(row: Row): unknown
  /** The initial recipients of a reply. */
  replyRecipients(param: Extras): readonly unknown[]
  /** How photos are chosen and uploaded; `attach` is called after each successful upload. */
  photos(attach: (file: Attachment) => void): FileStore['photos']
  /** Builds the payload for the opener. On failure it shows the error and returns undefined. */
  toPayload(draft: Draft): Promise<object | undefined>
  /** Name of the opener's function that receives the payload. */
  callback: string
}
