/*
 * Two adapters give the punch page one interface to two servers, for the day's status, the punches
 * and their photos. Both keep what was added on this page in the shared punch object: its record
 * key says where photos go, and its sent list goes out with the next punch. The service stores a
 * photo directly on the record, while the legacy controller takes an upload first and a separate
 * call to attach it. In both, a photo therefore needs a punch with a record key before it.
 */
import { attachmentOf, legacyPhotos, serviceFiles, filingErrorOf } from '../../../attachments/stores'
import { rowsOf, type Row } from '../../../core/api/answers'
import { callController } from '../../../core/legacy/server'
import { formatDate } from '../../../core/utils/dates'
import { getFileList, NewGetFileInfoList, type FileInfo } from '../../../core/files/downloads'
import { downloadLegacyFile } from '../../../core/legacy/files'
import type { ApiClient } from '../../../core/api/apiClient'
import { acceptedRow } from '../../../core/api/transport'
import type { Punch, PunchServer } from './punches'

/** The attendance service: photos are attachments of the punch record. */
export const attendanceService = (api: ApiClient): PunchServer => ({
  noAddress: '空',
  succeedsWithoutKey: false,
  photoWindowMs: 600_000,
  today: () => api.newauth('get_todaycheckedstatus_url', {}),
  punch: (request) => api.newauth('add_hroAworkinout_url', request),
  photosIn: (status, names) => rowsOf<FileInfo>(status[names.photos]).map(attachmentOf),
  files(punch) {
    const { names } = punch
    // A function, since the key is empty until a punch is made and can change later. Without a key
    // there is no owner to upload to.
    const owner = () =>
      punch.mainID ? { form_id: punch.mainID, form_type: names.kind, save_type: 1 } : undefined
    const { photos, download } = serviceFiles(api, owner, {
      gallery: false,
      stamp: () => punch.position.in_gps_addr,
    })
    // Decides which record is listed: the one that photos were sent to from this page, or else the
    // one in today's status.
    let hasAdded = false
    return {
      async list() {
        const record = hasAdded ? punch.mainID : punch.today[names.photos] && punch.today[names.mainID]
        if (!record) return []
        const files = await (hasAdded ? NewGetFileInfoList : getFileList)(api, record, names.kind)
        // The next punch must send the complete file records, so they are kept as the server lists
        // them. A list that failed to load leaves the earlier ones in place and returns undefined,
        // not an empty list.
        if (files && hasAdded) punch.sent = files
        return files?.map(attachmentOf)
      },
      photos: photos && {
        ...photos,
        send(photo) {
          // Set before the upload, because a photo whose response is lost may be stored all the
          // same, and the list must then look at this record.
          hasAdded = true
          return photos.send(photo)
        },
      },
      download,
    }
  },
})

const call = (member: string, data: unknown) => callController('ydkq', member, data)
const today = () => call('GetTodayCheckedStatus', {})

const photosIn = (status: Row, names: Punch['names']) =>
  rowsOf<{ fileName: string; fileID: number }>(status[names.photos]).map(({ fileName, fileID }) => ({
    id: fileID,
    name: fileName,
    isOwn: false,
  }))

/** Returns whether today's record has this photo; undefined if the status could not be loaded. */
async function isAttached(filename: string, { names }: Punch) {
  const outcome = await today()
  const status = acceptedRow(outcome)
  return status && photosIn(status, names).some(({ name }) => name === filename)
}

/** The legacy controller: photos are uploaded first and then attached by file name. */
export const punchController = (): PunchServer => ({
  noAddress: '',
  succeedsWithoutKey: true,
  // Today's status has no record key to attach photos to.
  photoWindowMs: 0,
  today,
  punch: (request) => call('AddhrOAWorkInout', request),
  photosIn,
  files: (punch) => ({
    async list() {
      const earlier = photosIn(punch.today, punch.names)
      // A photo that the status already lists keeps its file id and isn't shown twice. With a.jpg
      // in the status and a.jpg and b.jpg sent, b.jpg alone is added, with id 0.
      const added = punch.sent.map(String).filter((name) => !earlier.some((photo) => photo.name === name))
      return [...earlier, ...added.map((name) => ({ id: 0, name, isOwn: false }))]
    },
    photos: legacyPhotos(async ({ filename }, wasTried) => {
      // A repeated attempt first looks whether the lost one arrived. If that can't be found out,
      // it fails without attaching, as a second call could store the photo twice.
      const alreadyAttached = wasTried && (await isAttached(filename, punch))
      if (alreadyAttached === undefined) return '上传失败'
      const { names, mainID: MainID, position } = punch
      const request = { [names.newPhoto]: filename, MainID, in_gps_addr: position.in_gps_addr }
      const error = alreadyAttached ? undefined : filingErrorOf(await call('SaveCheckImgs', request))
      // A photo found already attached is recorded here too, so the next punch sends its name.
      if (!error) punch.sent = [...punch.sent, filename]
      return error
    }),
    download: ({ id }) =>
      downloadLegacyFile({
        file_ID: id,
        file_Realname: `考勤${formatDate(new Date(), 'yyyyMMddhhmmss')}.jpg`,
      }),
  }),
})
