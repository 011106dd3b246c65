/*
 * Serves the netcall messages in the form the older client expects. List requests continue from
 * the last message shown instead of using page numbers, sending resolves attachments and
 * recipients before anything is stored, and one operation service marks or removes messages
 * according to numeric codes. Storage and the rules of the lists are left to Messages; this module
 * translates names and codes.
 */
import type { LegacyCall, LegacyService } from '../../server/legacy/call'
import { employeeOf } from '../../server/people'
import { refuse } from '../../server/responses'
import { id, list, object, optional, text } from '../../server/schema'
import { service } from '../../server/service'
import { same } from '../../server/tables'
import { Messages, type MessageList } from './store'

/**
 * The number of messages in one answer of a list.
 */
const batch = 10

/**
 * The success envelope of the answers; fields of answer are spread last and so would replace
 * success or mes if they had the same names.
 */
const done = (answer: object = {}) => ({ success: 1, mes: '操作成功', ...answer })

/** The newest messages of a list, or those that follow the one shown last. */
const messagesIn = (kind: MessageList) =>
  service(
    object({ callID: optional(id), sendTime: optional(text) }),
    ({ callID }, { tables, user }: LegacyCall) => {
      const rows = new Messages(tables, 'netcall').list(kind, user)
      // findIndex gives -1 when callID is missing or no longer in the list, and adding 1 makes
      // that 0, the top of the list. If the last one shown is at index 9, the next batch starts at
      // 10 and ends at 19.
      const start = rows.findIndex(({ message }) => same(message.msgid ?? null, callID ?? '')) + 1
      return done({
        list: rows.slice(start, start + batch).map(({ message, receivers, files }) => ({
          callID: message.msgid,
          sendTime: message.createtime,
          sendContent: message.content,
          sender: message.fromuseremployeeid,
          senderName: message.fromuseremployeename,
          recipientList: receivers.map(({ touseremployeename }) => ({ recipientName: touseremployeename })),
          fileList: files.map(({ mediaID, fileName }) => ({ fileID: mediaID, fileName })),
        })),
      })
    },
  )

const sending = service(
  object({
    RecipientList: list(id),
    SendContent: text,
    Attachs: optional(list(object({ UploadedFileName: text }))),
  }),
  ({ RecipientList, SendContent, Attachs = [] }, { tables, people, files, user }: LegacyCall) => {
    /** A new upload is named by its key, a file that is forwarded by its own name. */
    const attached = Attachs.map(({ UploadedFileName: name }) => {
      // Looking among the stored attachments first lets a forwarded file be found by its name.
      // Several attachments may share a name, and then the first one stored is taken.
      const known = tables.rows('netcall_media').find(({ fileName }) => fileName === name)
      // A name that is no stored attachment is read as a numeric file key. Refusing here, ahead of
      // send, leaves no half-stored message behind.
      const file = files.find(Number(known?.mediaID ?? name)) ?? refuse(`没有附件 ${name}`)
      return { mediaID: file.file_id, fileName: file.file_realname }
    })
    const receivers = RecipientList.map((key) => employeeOf(people, key))
    new Messages(tables, 'netcall').send(user, { content: SendContent, receivers, files: attached })
    return done()
  },
)

/**
 * Indexed by the request's Type: 0 marks as read and 1 as favourite. Another value finds no entry
 * and so falls through to removal, which makes the order of this array part of the protocol.
 */
const marks = [{ isread: true }, { iscollecting: true }]
/**
 * The ListType for the sent list. There the message itself gets isremoved, which takes it off that
 * list while the recipients keep their rows.
 */
const ofSent = 3

/**
 * Each code yields two service names with the same handler, for instance GetWDTopList and
 * GetWDLastList for unread. One handler suffices because the presence of callID decides where the
 * batch starts.
 */
export const legacyServices: Record<string, LegacyService> = {
  ...Object.fromEntries(
    Object.entries({ WD: 'unread', YY: 'received', SC: 'favourites', YF: 'sent' } as const).flatMap(
      ([code, kind]) =>
        [`Get${code}TopList`, `Get${code}LastList`].map((name) => [`NetCall/${name}`, messagesIn(kind)]),
    ),
  ),
  'NetCall/savexunhu': sending,
  'NetCall/saveattachxunhu': sending,
  'NetCall/NetCallOperation': service(
    object({ CallIDs: list(id), ListType: id, Type: id }),
    ({ CallIDs, ListType, Type }, { tables, user }: LegacyCall) => {
      for (const key of CallIDs) {
        const message = tables.get('netcall_msg', 'msgid', key)
        // The user's own copy of the message. Marks and removal act on this row, so the other
        // recipients' lists don't change.
        const own = tables
          .rows('netcall_receivers')
          .find(({ msgid, touseremployeeid }) => msgid === key && touseremployeeid === user.employee_id)
        if (ListType === ofSent) message.isremoved = true
        else if (!own) refuse('没有此消息')
        else if (marks[Type]) Object.assign(own, marks[Type])
        else tables.remove('netcall_receivers', 'recid', Number(own.recid))
      }
      return done()
    },
  ),
}
