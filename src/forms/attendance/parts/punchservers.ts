/*
 * Two adapters load the day's status, send punches, and list, add and download their photos, for
 * the attendance service and for the first controller. Listing returns photos in one common shape,
 * while adding changes the punch itself: photos is what is shown, sent is what the server's own
 * format needs. Adding relies on the record key and the address that a punch has left in the punch
 * object.
 */
import { rowsOf } from '../../../core/answers'
import { callController } from '../../../core/firstserver'
import { formatDate } from '../../../core/dates'
import { createDownload, NewGetFileInfoList, type FileInfo } from '../../../core/downloads'
import { downloadFirstFile, sendFirstPhoto } from '../../../core/firstfiles'
import { accepted, type Office } from '../../../core/office'
import { uploadPhoto } from '../../../core/uploads'
import { alert } from '../../../platform/dialogs'
import type { Photo, PunchServer } from './punches'

const photoOf = ({ file_id, file_realname }: FileInfo): Photo => ({ id: file_id, name: file_realname })

/** The attendance service: photos are attachments of the punch record. */
export const attendanceService = (office: Office): PunchServer => ({
  noAddress: '空',
  countsUnnamed: false,
  photoTime: 600_000,
  today: () => office.newauth('get_todaycheckedstatus_url', {}),
  punch: (request) => office.newauth('add_hroAworkinout_url', request),
  async photos({ names }, today) {
    const { [names.photos]: given, [names.mainID]: record } = today
    // Without photos or a record key in the status there is nothing to request.
    if (!given || !record) return []
    const outcome = await office.newauth('get_filelist_url', office.filesOf(record, names.kind))
    // If the response is lost, the photos named in the status itself are shown instead.
    return rowsOf<FileInfo>(outcome.is === 'lost' ? given : outcome.answer).map(photoOf)
  },
  async addPhoto(punch) {
    const owner = {
      form_id: punch.mainID,
      form_type: punch.names.kind,
      save_type: 1,
      is_watermark: true,
      is_thumbnail: false,
      watermark_address: punch.position.in_gps_addr,
    }
    // Nothing changes on the punch when the upload yields no result. After one that does, the list
    // is loaded again, since the file records come from there.
    if (!(await uploadPhoto(office, 'uploadImageWithWaterMark', owner, { gallery: false }))) return
    const files = await NewGetFileInfoList(office, owner.form_id, owner.form_type)
    // Both fields are set from one list, so that the photos shown and those sent with the next
    // punch agree.
    if (files) Object.assign(punch, { photos: files.map(photoOf), sent: files })
  },
  download: ({ id, name }) => createDownload(office, { file_id: id, file_realname: name }),
})

const call = (member: string, data: unknown) => callController('ydkq', member, data)

/** The controller of the first generation: photos are uploaded first and then attached by their names. */
export const punchController = (): PunchServer => ({
  noAddress: '',
  countsUnnamed: true,
  // Today's status names no record.
  photoTime: 0,
  today: () => call('GetTodayCheckedStatus', {}),
  punch: (request) => call('AddhrOAWorkInout', request),
  // The status already holds names and ids, so this needs no further request.
  photos: async ({ names }, today) =>
    rowsOf<{ fileName: string; fileID: number }>(today[names.photos]).map(({ fileName, fileID }) => ({
      id: fileID,
      name: fileName,
    })),
  async addPhoto(punch) {
    // A name left from an attempt that could not be attached is used again, without taking or
    // uploading another photo.
    punch.unattached ||= (await sendFirstPhoto())?.filename ?? ''
    const { unattached: name, mainID, names, position } = punch
    if (!name) return
    const outcome = await call('SaveCheckImgs', {
      [names.newPhoto]: name,
      MainID: mainID,
      in_gps_addr: position.in_gps_addr,
    })
    // On failure the name stays in unattached, so the next call resumes at the attaching step.
    if (!(await accepted(outcome, { first: 'errorMsgTxt' }))) return
    // The name is cleared together with adding the photo; if it stayed, the next call would attach
    // the same photo again. The id is 0, as the answer isn't read for one.
    Object.assign(punch, {
      unattached: '',
      photos: [...punch.photos, { id: 0, name }],
      sent: [...punch.sent, name],
    })
    await alert('上传成功')
  },
  download: ({ id }) =>
    downloadFirstFile({
      file_ID: id,
      file_Realname: `考勤${formatDate(new Date(), 'yyyyMMddhhmmss')}.jpg`,
    }),
})
