/*
 * Connects the message box to the legacy service. Requests go through NetCall, whose `accepts`
 * decides which answers count as success. A list starts with its top page and continues after the
 * last row, and rows are converted for display, reply and forwarding. save and isSame read the
 * same JSON payload, so a message whose response was lost can be looked up among the sent rows.
 */
import { isTrue, messageOf, rowsOf, type Answer } from '../../core/api/answers'
import { downloadOfLegacy } from '../../core/legacy/files'
import { toast } from '../../platform/dialogs'
import { fetchList } from '../../workflow/legacyQueries'
import type { ListName, Mailbox } from './mailbox'

interface Recipient {
  recipientName: string
}

interface NetCallFile {
  fileID: string | number
  fileName: string
}

/** A message as the service lists it. */
interface NetCallRow {
  callID: string | number
  sendTime: string
  sendContent: string
  sender: string | number
  senderName: string
  recipientList: readonly Recipient[]
  fileList: readonly NetCallFile[]
}

/** The composer's payload. */
interface NetCallMessage {
  recipientList: readonly (string | number)[]
  SendContent: string
  Attachs: readonly { UploadedFileName: string }[]
}

/**
 * `code` becomes part of the member name when a list is read, while `ListType` tells
 * NetCallOperation which list the row was taken from.
 */
const lists: Record<ListName, { code: string; ListType: number }> = {
  noreadlist: { code: 'WD', ListType: 1 },
  shoucanglist: { code: 'SC', ListType: 2 },
  hassendlist: { code: 'YF', ListType: 3 },
  hasreadlist: { code: 'YY', ListType: 0 },
}

const succeeded = ({ success }: Answer) => isTrue(success)

/** A response without `success` counts as sent. */
const isSent = (answer: Answer) => answer.success === undefined || succeeded(answer)

const NetCall = (member: string, request: Record<string, unknown> = {}, accepts = succeeded) =>
  fetchList(`NetCall/${member}`, request, 'list', accepts)

/**
 * Builds the handler for one kind of action. An accepted answer may carry its success text in
 * `errorMsg`. An outcome that is neither accepted nor refused returns false without a toast from
 * here.
 */
const operation =
  (Type: number) =>
  async ({ callID }: NetCallRow, list: ListName) => {
    const { ListType } = lists[list]
    const outcome = await NetCall('NetCallOperation', { CallIDs: [callID], ListType, Type })
    if (outcome.is === 'accepted') toast(outcome.answer.errorMsg || '操作成功')
    if (outcome.is === 'refused') toast(messageOf(outcome.answer))
    return outcome.is === 'accepted'
  }

/** The legacy message service. */
export const legacyMailbox: Mailbox<NetCallRow> = {
  title: '消息',
  composer: 'select/sendmessage',
  callback: 'mSendMsgCallBack',
  // The page size is up to the service, so any non-empty page may be followed by more.
  size: 1,
  sentLinks: ['转发', '删除'],
  // The page index is ignored, because the service continues after a given message. The unread
  // list starts with GetWDTopList and goes on with GetWDLastList, which gets the id and time of
  // the last row.
  async read(list, _, last) {
    const { code } = lists[list]
    const outcome = await (last
      ? NetCall(`Get${code}LastList`, { callID: last.callID, sendTime: last.sendTime })
      : NetCall(`Get${code}TopList`))
    // An empty array is a valid page without messages; undefined is kept for failures.
    return outcome.is === 'accepted' ? rowsOf<NetCallRow>(outcome.answer) : undefined
  },
  toMessage: (row) => ({
    sender: row.senderName,
    receivers: rowsOf<Recipient>(row.recipientList)
      .map(({ recipientName }) => recipientName)
      .join(','),
    content: row.sendContent,
    time: row.sendTime,
    files: rowsOf<NetCallFile>(row.fileList).map(({ fileID, fileName }) => ({ id: fileID, name: fileName })),
  }),
  forward: ({ sendContent, fileList }) => ({ content: sendContent, filelist: fileList }),
  // The composer adapter's replyRecipients reads `jieshourenid`, so the key must stay the same.
  reply: ({ senderName, sender }) => ({ jieshouren: senderName, jieshourenid: sender }),
  actions: { 已阅: operation(0), 收藏: operation(1), 删除: operation(2) },
  // Messages with and without attachments go to different members. Only `recipientList` is renamed
  // for the request.
  save(message) {
    const { recipientList: RecipientList, SendContent, Attachs } = JSON.parse(message) as NetCallMessage
    return Attachs.length
      ? NetCall('saveattachxunhu', { RecipientList, SendContent, Attachs }, isSent)
      : NetCall('savexunhu', { RecipientList, SendContent }, isSent)
  },
  // Text and both counts must agree: a payload for one recipient does not match a row with two,
  // even if the text is equal.
  isSame(row, message) {
    const { recipientList, SendContent, Attachs } = JSON.parse(message) as NetCallMessage
    // The payload has only recipient ids and a row only names, so compare their counts.
    return (
      row.sendContent === SendContent &&
      rowsOf(row.recipientList).length === recipientList.length &&
      rowsOf(row.fileList).length === Attachs.length
    )
  },
  download: ({ id, name }) => downloadOfLegacy(`NetCall/DownloadAtth?fileid=${id}`, name),
}
