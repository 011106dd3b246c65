/*
 * Supplies the composer with the parts specific to this message service. Picked rows become plain
 * user ids, a photo is uploaded before it is attached, and the payload refers to files by the name
 * the server returned.
 */
import { sendFirstPhoto } from '../../core/firstfiles'
import { commonOpeners } from '../../core/pickeropeners'
import { alert } from '../../platform/dialogs'
import type { Writing } from './letter'

/** A message of the first generation. */
export const firstWriting: Writing = {
  title: '发消息',
  picker: commonOpeners.openc6Employee,
  recipient: ({ userID }) => userID,
  nameOf: ({ userName }) => userName,
  answered: ({ jieshourenid }) => (jieshourenid ? [jieshourenid] : []),
  async attach() {
    const photo = await sendFirstPhoto({ gallery: true })
    if (photo) await alert('上传成功')
    // Without a photo the falsy result is passed on, and no success is reported.
    return photo && { fileName: photo.filename, realfileName: photo.realfileName }
  },
  record: async ({ content, recipientList, filelist }) => ({
    recipientList,
    SendContent: content,
    Attachs: filelist.map(({ fileName }) => ({ UploadedFileName: fileName })),
  }),
  callback: 'mSendMsgCallBack',
}
