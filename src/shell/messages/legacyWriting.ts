/*
 * Describes the legacy message service to the composer: who can be picked, whom an answer goes to,
 * how photos are uploaded and what the finished payload looks like.
 */
import { legacyPhotos } from '../../attachments/stores'
import { commonOpeners } from '../../core/navigation/pickerOpeners'
import type { Writing } from './letter'

/** A message of the first generation. */
export const legacyWriting: Writing = {
  title: '发消息',
  picker: commonOpeners.openc6Employee,
  recipient: ({ userID }) => userID,
  nameOf: ({ userName }) => userName,
  // An opener without a sender id starts with no recipients.
  answered: ({ jieshourenid }) => (jieshourenid ? [jieshourenid] : []),
  photos: (attach) =>
    legacyPhotos(async ({ filename, realfileName }) => void attach({ fileName: filename, realfileName }), {
      gallery: true,
    }),
  // Only the server's file name is sent; `realfileName` stays behind.
  record: async ({ content, recipientList, filelist }) => ({
    recipientList,
    SendContent: content,
    Attachs: filelist.map(({ fileName }) => ({ UploadedFileName: fileName })),
  }),
  callback: 'mSendMsgCallBack',
}
