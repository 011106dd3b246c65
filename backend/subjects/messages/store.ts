/*
 * Stores and lists messages for either service, choosing the tables by a name prefix. A message is
 * one row in msg, with a row in receivers for each recipient and one in media for each file,
 * joined by msgid. The read and favourite marks belong to the recipient's row, and the flags for
 * recall and removal from the sent list to the message.
 */
import type { Person } from '../../server/people'
import type { Row, Tables } from '../../server/tables'

/** The firm's two message services, each with tables of its own. */
export type MessageService = 'oa_chat' | 'netcall'

/**
 * Unread and received exclude each other, while a favourite also appears in one of those two.
 */
export type MessageList = 'unread' | 'received' | 'favourites' | 'sent'

interface Attached {
  mediaID: number
  fileName: string
}

interface NewMessage {
  content: string
  receivers: Person[]
  files?: Attached[]
  /** The message that it replies to or forwards. */
  prevmsgid?: number
}

/** One service's messages, as its users send and find them. */
export class Messages {
  constructor(
    private readonly tables: Tables,
    private readonly service: MessageService,
  ) {}

  /**
   * Builds names such as oa_chat_msg or netcall_receivers, so a new service needs all three
   * tables.
   */
  private rows = (kind: 'msg' | 'receivers' | 'media') => this.tables.rows(`${this.service}_${kind}`)

  /**
   * Writes the message first, because files and recipients need its msgid. Returns the recipients'
   * rows, with which a caller can go on to set marks.
   */
  send(
    { employee_id, employee_name }: Person,
    { content, receivers, files = [], prevmsgid = 0 }: NewMessage,
    time = new Date(),
  ): Row[] {
    const { msgid = null } = this.tables.insert(`${this.service}_msg`, 'msgid', {
      content,
      // With the time zone, because the phone calculates the recall deadline from it.
      createtime: time.toISOString(),
      prevmsgid,
      iscancel: false,
      isremoved: false,
      fromuseremployeeid: employee_id,
      fromuseremployeename: employee_name,
    })
    // Pushed without a key of their own, since mediaID already names the stored file.
    this.rows('media').push(...files.map((file) => ({ ...file, msgid })))
    return receivers.map((person) =>
      this.tables.insert(`${this.service}_receivers`, 'recid', {
        msgid,
        touseremployeeid: person.employee_id,
        touseremployeeno: person.employee_no,
        touseremployeename: person.employee_name,
        touserstationid: person.station_id,
        touserstationname: person.station_name,
        touserdeptid: person.dep_id,
        touserdeptname: person.dep_name,
        isread: false,
        iscollecting: false,
      }),
    )
  }

  /** One of the user's lists, the newest first. */
  list(list: MessageList, { employee_id }: Person) {
    // A recipient who removed the message has no row left, so own is undefined and the message
    // leaves all three of their lists.
    const isListed = ({ message, receivers }: { message: Row; receivers: Row[] }) => {
      if (list === 'sent') return message.fromuseremployeeid === employee_id && !message.isremoved
      const own = receivers.find(({ touseremployeeid }) => touseremployeeid === employee_id)
      // Received means already read: isread must be true for it and false for unread. Favourites
      // ignore isread.
      return own && (list === 'favourites' ? own.iscollecting : own.isread === (list === 'received'))
    }
    // Recalled messages are dropped before the lists are told apart, so they vanish for the sender
    // too. The ISO times are all in UTC and of one format, which lets a comparison as text give
    // the order in time.
    return this.rows('msg')
      .filter(({ iscancel }) => !iscancel)
      .map((message) => ({
        message,
        receivers: this.rows('receivers').filter(({ msgid }) => msgid === message.msgid),
        files: this.rows('media').filter(({ msgid }) => msgid === message.msgid),
      }))
      .filter(isListed)
      .toSorted((a, b) => String(b.message.createtime).localeCompare(String(a.message.createtime)))
  }
}
