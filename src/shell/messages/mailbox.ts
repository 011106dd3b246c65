import type { Outcome } from '../../core/api/transport'
import type { Extras } from '../../pages/pages'

/** The lists of unread, favourite, sent and received messages. */
export type ListName = 'noreadlist' | 'shoucanglist' | 'hassendlist' | 'hasreadlist'

/** An attachment of a message. */
export interface MessageFile {
  id: string | number
  name: string
}

/** A message as it is displayed. */
export interface Message {
  sender: string
  receivers: string
  /** May contain HTML. */
  content: string
  time: string
  files: readonly MessageFile[]
}

/** Parses a message's time. Not every WebView accepts a space between date and time. */
export const parseTime = (time: unknown) => Date.parse(String(time).replace(/^([\d-]+) /, '$1T'))

/** Actions on a message, by label: favourite, mark as read, delete, recall. `Link` adds forward and reply. */
type Action = '收藏' | '已阅' | '删除' | '撤回'
export type Link = '转发' | '回复' | Action

/** A message service behind the message box. */
export interface Mailbox<Row> {
  title: string
  /** The composer's path, and the name of the callback that receives its message. */
  composer: string
  callback: string
  /** The page size: a shorter page is the last one. */
  size: number
  /** The links of the messages that the user has sent. */
  sentLinks: readonly Link[]
  /** Fetches a page, after `last` if given; undefined on failure. */
  read(list: ListName, index: number, last?: Row): Promise<readonly Row[] | undefined>
  toMessage(row: Row): Message
  /** The composer's initial values. */
  forward(row: Row): Extras
  reply(row: Row): Extras
  /** Each returns whether it succeeded. */
  actions: Partial<Record<Action, (row: Row, list: ListName) => Promise<boolean>>>
  /** Sends the composer's payload. */
  save(message: string): Promise<Outcome>
  /** Whether a sent row has the same content and recipients as a payload. */
  isSame(row: Row, message: string): boolean
  download(file: MessageFile): unknown
}
