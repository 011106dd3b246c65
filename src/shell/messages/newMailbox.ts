/*
 * Connects the message lists and their actions to one message service. Favourite, read and delete
 * act on the user's own receiver record, which is looked up first, while recalling changes the
 * message itself. The changes made by these actions end in reportOutcome, whose result tells the
 * caller whether the service accepted them. Saving returns the bare outcome instead, because the
 * sender must tell a lost response from a rejected one, and then uses read and isSame to look for
 * the message.
 */
import { rowOf, rowsOf } from '../../core/api/answers'
import { userLoader } from '../../core/api/baseInfo'
import { createDownload } from '../../core/files/downloads'
import { acceptedOrAlert, type ApiClient, type ApiUrl } from '../../core/api/apiClient'
import type { Outcome } from '../../core/api/transport'
import { alert, toast } from '../../platform/dialogs'
import { parseTime, type ListName, type Mailbox } from './mailbox'

interface ChatReceiver {
  recid: string | number
  touseremployeeno: string | number
  touseremployeename: string
}

interface ChatFile {
  mediaID: string | number
  fileName: string
}

/** A message as the service lists it. */
export interface ChatListRow {
  msgid: string | number
  content: string
  createtime: string
  fromuseremployeename: string
  receiverstr: string
  receivers: readonly ChatReceiver[]
  mediaIs: readonly ChatFile[]
}

/** The composer's payload. */
interface ChatMessage {
  /**
   * Declares just the fields that isSame compares; the composer adapter's toPayload sends more.
   */
  Content: string
  Recivers: readonly { RecUserEmployeeName: string }[]
  MediaIs: readonly unknown[]
}

const listUrls: Record<ListName, ApiUrl> = {
  noreadlist: 'get_weiyuelist_url',
  shoucanglist: 'get_shoucanglist_url',
  hassendlist: 'get_yifalist_url',
  hasreadlist: 'get_yiyuelist_url',
}
const pageSize = 10

/** A message can be recalled for two minutes. If its time can't be parsed, the server decides. */
export const isPastRecall = (createtime: string, now = Date.now()) => now - parseTime(createtime) > 120_000

/**
 * Shows the toast on success only; otherwise the falsy result is passed on, so an action's caller
 * knows that nothing was confirmed.
 */
async function reportOutcome(outcome: Outcome) {
  const done = await acceptedOrAlert(outcome)
  if (done) toast('操作成功')
  return done
}

/** The second-generation message service (寻呼). */
export function newMailbox(api: ApiClient): Mailbox<ChatListRow> {
  const loadUser = userLoader(api)

  /** The id of the user's receiver record, which holds their read and favourite flags. */
  async function ownReceiverId({ receivers }: ChatListRow) {
    // Without a user the search below is skipped, and so is its alert. In that search, '00123' ==
    // 123 holds, whereas two strings must match exactly.
    const user = await loadUser()
    if (!user) return
    // Loose comparison: the server may send a number, without the leading zeros.
    const own = rowsOf<ChatReceiver>(receivers).find((row) => row.touseremployeeno == user.employeeNO)
    // The alert isn't awaited, so the caller gets its undefined at once and sends no request.
    if (!own?.recid) void alert('您不在这条消息的接收人之中')
    return own?.recid
  }

  // Changes one record, found by its key. The changes travel as a JSON string inside the request,
  // so a Date among them becomes an ISO string in UTC.
  const update = async (TableName: string, PKFieldName: string, BuzPKID: unknown, changes: object) =>
    reportOutcome(
      await api.newauth('update_Newxuhu_url', {
        TableName,
        PKFieldName,
        BuzJSON: JSON.stringify(changes),
        BuzPKID,
      }),
    )

  async function mark(row: ChatListRow, changes: object) {
    const recid = await ownReceiverId(row)
    return !!recid && update('oa_chat_receivers', 'recid', recid, changes)
  }

  return {
    title: '寻呼',
    composer: 'qelselect/sendmessage',
    callback: 'mNewSendMsgCallBack',
    size: pageSize,
    sentLinks: ['撤回'],
    // The index starts at 0 but the service counts from 1, so index 0 requests page 1. Undefined
    // means that the list couldn't be loaded, which callers must not confuse with an empty list:
    // the sender doesn't send a doubtful message again while the answer is undefined.
    async read(list, index) {
      const outcome = await api.newauth(listUrls[list], { pageIndex: index + 1, pageSize })
      return outcome.is === 'accepted' ? rowsOf<ChatListRow>(rowOf(outcome.answer)?.data) : undefined
    },
    toMessage: (row) => ({
      sender: row.fromuseremployeename,
      receivers: row.receiverstr,
      content: row.content,
      time: row.createtime,
      files: rowsOf<ChatFile>(row.mediaIs).map(({ mediaID, fileName }) => ({
        id: mediaID,
        name: fileName,
      })),
    }),
    // The files already have the mediaID and fileName that the composer adapter's toPayload needs,
    // so they are passed on without a new upload.
    forward: ({ content, mediaIs, msgid }) => ({ content, filelist: mediaIs, msgid }),
    /** A reply goes to everybody who received the message. */
    reply: ({ receivers, msgid }) => ({
      jieshouren: rowsOf<ChatReceiver>(receivers)
        .map(({ touseremployeename }) => touseremployeename)
        .join(','),
      msgid,
      touser: receivers,
    }),
    actions: {
      收藏: (row) => mark(row, { iscollecting: true, collectingtime: new Date() }),
      已阅: (row) => mark(row, { isread: true, readtime: new Date() }),
      async 删除(row) {
        const recid = await ownReceiverId(row)
        // Names the user's receiver record, not the message. It is built even without a recid, but
        // the check below then prevents the request.
        const copy = { TableName: 'oa_chat_receivers', PKFieldName: 'recid', BuzPKID: recid }
        return !!recid && reportOutcome(await api.newauth('delete_Newxuhu_url', copy))
      },
      async 撤回({ msgid, createtime }) {
        // Exactly 120,000 ms after creation a recall still goes to the server; one millisecond
        // later it is refused here.
        if (isPastRecall(createtime)) {
          void alert('只允许撤回2分钟内的消息！')
          return false
        }
        return update('oa_chat_msg', 'msgid', msgid, { iscancel: true, canceltime: new Date() })
      },
    },
    save: (message) => api.newauth('save_Newxuhu_url', JSON.parse(message)),
    // Every recipient must be among the row's receivers, but the row may have more: a message to A
    // and B also matches a row for A, B and C. Files are compared by number alone. The sender
    // checks the time in addition.
    isSame(row, message) {
      const { Content, Recivers, MediaIs } = JSON.parse(message) as ChatMessage
      const names = new Set(
        rowsOf<ChatReceiver>(row.receivers).map(({ touseremployeename }) => touseremployeename),
      )
      return (
        row.content === Content &&
        Recivers.every(({ RecUserEmployeeName }) => names.has(RecUserEmployeeName)) &&
        rowsOf(row.mediaIs).length === MediaIs.length
      )
    },
    download: ({ id, name }) => createDownload(api, { file_id: id, file_realname: name }),
  }
}
