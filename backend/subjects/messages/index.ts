/*
 * Connects the oa_chat messages to the current services. The four list services differ in the kind
 * they pass to Messages.list and share one output shape, while message/save checks the recipients
 * and hands the message to Messages.send. The older services come from the legacy module and work
 * on the netcall tables, so the two sets of messages stay apart.
 */
import { pageOf } from '../../server/paging'
import { refuse } from '../../server/responses'
import { flag, id, list, object, text } from '../../server/schema'
import { service } from '../../server/service'
import type { Subject } from '../../server/subject'
import { addMessages } from './demo'
import { legacyServices } from './legacy'
import { Messages, type MessageList } from './store'

/**
 * A recipient as the client sends it. Saving uses the employee id alone; number, name, station and
 * department are taken from the people known to the server.
 */
const receiver = object({
  RecUserEmployeeID: id,
  RecUserEmployeeNO: text,
  RecUserEmployeeName: text,
  RecEmployeeStationID: id,
  RecEmployeeStationName: text,
  RecEmployeeDeptID: id,
  RecEmployeeDeptName: text,
  IsRead: flag,
  IsCollecting: flag,
})

/**
 * The Creator fields belong to the request's shape, but the sender is recorded from the user of
 * the call.
 */
const chatMessage = object({
  CreatorUserEmployeeID: id,
  CreatorUserEmployeeNO: text,
  CreatorUserEmployeeName: text,
  CreatorEmployeeStationID: id,
  CreatorEmployeeStationName: text,
  CreatorEmployeeDeptID: id,
  CreatorEmployeeDeptName: text,
  Content: text,
  IsCancel: flag,
  Recivers: list(receiver),
  MediaIs: list(object({ FileName: text, MediaID: id })),
  PrevMsgID: id,
})

const messagesIn = (kind: MessageList) =>
  service(object({ pageIndex: id, pageSize: id }), ({ pageIndex, pageSize }, { tables, user }) => {
    // Joins the recipients' names with commas for display and also passes on their full rows,
    // which hold the read and favourite marks.
    const rows = new Messages(tables, 'oa_chat').list(kind, user).map(({ message, receivers, files }) => ({
      msgid: message.msgid,
      content: message.content,
      createtime: message.createtime,
      fromuseremployeename: message.fromuseremployeename,
      receiverstr: receivers.map(({ touseremployeename }) => touseremployeename).join(','),
      receivers,
      mediaIs: files,
    }))
    // Pages are cut after filtering and sorting, so the order holds across pages.
    return pageOf(rows, pageIndex, pageSize)
  })

/** The users' messages. Marking, recalling and deleting one are plain record updates. */
export default {
  services: {
    'message/unread': messagesIn('unread'),
    'message/received': messagesIn('received'),
    'message/favourites': messagesIn('favourites'),
    'message/sent': messagesIn('sent'),
    'message/save': service(
      chatMessage,
      ({ Content, Recivers, MediaIs, PrevMsgID }, { tables, people, user }) => {
        // Matching people against a set gives a person one copy even if the id was sent twice, and
        // drops ids that belong to nobody.
        const chosen = new Set(Recivers.map(({ RecUserEmployeeID }) => RecUserEmployeeID))
        const receivers = people.filter(({ employee_id }) => chosen.has(employee_id))
        // This must precede send, which would store a message without recipients.
        if (!receivers.length) refuse('没有接收人')
        const files = MediaIs.map(({ FileName, MediaID }) => ({ fileName: FileName, mediaID: MediaID }))
        new Messages(tables, 'oa_chat').send(user, {
          content: Content,
          receivers,
          files,
          prevmsgid: PrevMsgID,
        })
      },
    ),
  },
  legacyServices: legacyServices,
  masterData: ({ tables, people, files }) => addMessages(tables, people, files),
} satisfies Subject
