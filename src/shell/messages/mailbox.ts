import type { Outcome } from '../../core/api/transport'
import type { Extras } from '../../pages/pages'

/** The lists of unread, favourite, sent and received messages. */
export type ListName = 'noreadlist' | 'shoucanglist' | 'hassendlist' | 'hasreadlist'

/** An attachment of a message. */
export interface MessageFile {
  id: string | number
  name: string
}

/** A message as its reader sees it. */
export interface Message {
  sender: string
  receivers: string
  /** May be formatted. */
  content: string
  time: string
  files: readonly MessageFile[]
}

/** When a message was sent. Not every phone reads a date and a time with a blank between them. */
export const instantOf = (time: unknown) => Date.parse(String(time).replace(/^([\d-]+) /, '$1T'))

/** What a message can be made to do; the texts are those of its links. */
type Action = '收藏' | '已阅' | '删除' | '撤回'
export type Link = '转发' | '回复' | Action

/** A message service behind the message box. */
export interface Mailbox<Row> {
  title: string
  /** The page that writes messages, and the function by which its opener hears of one. */
  composer: string
  callback: string
  /** How many rows the service gives at least while there are more. */
  size: number
  /** The links of the messages that the user has sent. */
  sentLinks: readonly Link[]
  /** Reads on after the row shown last, or anew; nothing when that failed, which the user has been told. */
  read(list: ListName, index: number, last?: Row): Promise<readonly Row[] | undefined>
  shown(row: Row): Message
  /** What the composer starts with. */
  forward(row: Row): Extras
  reply(row: Row): Extras
  /** Tell whether they were done. */
  flowActions: Partial<Record<Action, (row: Row, list: ListName) => Promise<boolean>>>
  /** Sends a message that the composer has handed over. */
  save(message: string): Promise<Outcome>
  /** Whether a sent row says the same to the same people as such a message. */
  isSame(row: Row, message: string): boolean
  download(file: MessageFile): unknown
}
