/*
 * Supplies the composer with what is specific to one message service: how rows become recipients,
 * how photos are uploaded, and how the payload is built. Picked employees and the receivers of an
 * answered message have different columns, but both pass through one field table, so toPayload can
 * take the recipient list as it is. Photos are attached as pairs of fileName and mediaID, the two
 * values that toPayload reads from each entry of the file list.
 */
import { rowsOf, type Row } from '../../core/api/answers'
import { signedInUser } from '../../core/api/baseInfo'
import type { ApiClient } from '../../core/api/apiClient'
import { newcommonOpeners } from '../../core/navigation/pickerOpeners'
import { choosePhoto, galleryWidthOf, uploadErrorOf, upload } from '../../core/files/uploads'
import type { ComposerAdapter } from './composer'

/** Each recipient field, with its column in a picked employee and in a receiver of the message replied to. */
const fields = [
  ['RecUserEmployeeID', 'employee_id', 'touseremployeeid'],
  ['RecUserEmployeeNO', 'employee_no', 'touseremployeeno'],
  ['RecUserEmployeeName', 'employee_name', 'touseremployeename'],
  ['RecEmployeeStationID', 'station_id', 'touserstationid'],
  ['RecEmployeeStationName', 'station_name', 'touserstationname'],
  ['RecEmployeeDeptID', 'dep_id', 'touserdeptid'],
  ['RecEmployeeDeptName', 'dep_name', 'touserdeptname'],
] as const

/**
 * A picked row with employee_id 7 and a receiver row with touseremployeeid 7 both give
 * RecUserEmployeeID 7.
 */
const recipient = (row: Row, isReceiver = false) => ({
  ...Object.fromEntries(
    fields.map(([field, chosen, received]) => [field, row[isReceiver ? received : chosen]]),
  ),
  IsRead: false,
  IsCollecting: false,
})

/** Composes second-generation messages, which carry the sender's full details. */
export const newComposerAdapter = (api: ApiClient): ComposerAdapter => ({
  title: '新寻呼',
  picker: newcommonOpeners.openNewEemployeeSel,
  // The wrapper passes on the row alone. Used directly as a callback of map, recipient would take
  // the index for isReceiver.
  recipient: (row) => recipient(row),
  nameOf: ({ employee_name }) => employee_name,
  replyRecipients: ({ touser }) => rowsOf(touser).map((row) => recipient(row, true)),
  photos: (attach) => ({
    choose: () => choosePhoto({ gallery: true, galleryWidth: galleryWidthOf('uploadZuzarImage') }),
    async send(photo) {
      const outcome = await upload(api, 'uploadZuzarImage', {}, photo)
      if (outcome.is !== 'accepted') return uploadErrorOf(outcome)
      // A message refers to a photo by its id, so an upload without one has failed.
      const { fileId } = outcome.answer as { fileId?: string }
      // Returning a text here skips attach, so the message gets no entry for this photo. A
      // successful send returns nothing.
      if (!fileId) return '上传失败，请稍后重试'
      attach({ fileName: photo.name, mediaID: fileId })
    },
  }),
  // Without a signed-in user the result is falsy instead of a payload.
  async toPayload({ content, recipientList, filelist, msgid }) {
    const user = await signedInUser(api)
    return (
      user && {
        CreatorUserEmployeeID: user.employeeID,
        CreatorUserEmployeeNO: user.employeeNO,
        CreatorUserEmployeeName: user.employeeName,
        CreatorEmployeeStationID: user.employeeStationID,
        CreatorEmployeeStationName: user.employeeStationName,
        CreatorEmployeeDeptID: user.employeeDeptID,
        CreatorEmployeeDeptName: user.employeeDeptName,
        Content: content,
        IsCancel: false,
        Recivers: recipientList,
        MediaIs: filelist.map(({ fileName, mediaID }) => ({ FileName: fileName, MediaID: mediaID })),
        PrevMsgID: msgid ?? '',
      }
    )
  },
  callback: 'mNewSendMsgCallBack',
})
