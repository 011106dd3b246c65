/*
 * Supplies the composer with the parts specific to the legacy service: picked rows become user
 * ids, uploaded photos become attachments, and a draft becomes a payload.
 */
import { legacyPhotos } from '../../attachments/stores'
import { commonOpeners } from '../../core/navigation/pickerOpeners'
import type { ComposerAdapter } from './composer'

/** Composes messages for the legacy service. */
export const legacyComposerAdapter: ComposerAdapter = {
  title: '发消息',
  picker: commonOpeners.openc6Employee,
  recipient: ({ userID }) => userID,
  nameOf: ({ userName }) => userName,
  replyRecipients: ({ jieshourenid }) => (jieshourenid ? [jieshourenid] : []),
  photos: (attach) =>
    legacyPhotos(async ({ filename, realfileName }) => void attach({ fileName: filename, realfileName }), {
      gallery: true,
    }),
  // legacyMailbox parses these field names again in save and isSame, so they must change together.
  toPayload: async ({ content, recipientList, filelist }) => ({
    recipientList,
    SendContent: content,
    Attachs: filelist.map(({ fileName }) => ({ UploadedFileName: fileName })),
  }),
  callback: 'mSendMsgCallBack',
}
