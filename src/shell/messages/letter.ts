import type { FileStore } from '../../attachments/attachments'
import type { Row } from '../../core/api/answers'
import type { Opener } from '../../core/navigation/pickerOpeners'
import type { Extras } from '../../pages/pages'

/** A picture that goes with a message, or a file of the message that is passed on. */
export interface Attachment {
  fileName: string
  mediaID?: string | number
  /** The name to show, where the service keeps the file under another one. */
  realfileName?: string
}

/** A message while it is written. */
export interface Letter {
  /** The recipients' names, as the user sees them. */
  jieshouren: string
  content: string
  filelist: Attachment[]
  /** The recipients, as the message carries them. */
  recipientList: readonly unknown[]
  /** The message that is answered or passed on. */
  msgid?: string | number
}

/** What differs between the composers of the message services. */
export interface Writing {
  title: string
  picker: Opener
  /** A row of the picker as a recipient, and his name. */
  recipient(row: Row): unknown
  nameOf(row: Row): unknown
  /** The recipients that an answer begins with. */
  answered(param: Extras): readonly unknown[]
  /** How photos are chosen and uploaded; each one that the server has is handed over. */
  photos(attach: (file: Attachment) => void): FileStore['photos']
  /** The message as the opener takes it; nothing when it could not be made, which the user has been told. */
  record(letter: Letter): Promise<object | undefined>
  /** The opener's function that takes it. */
  callback: string
}
