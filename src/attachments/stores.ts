import { messageOf } from '../core/answers'
import { createDownload, NewGetFileInfoList, type FileInfo } from '../core/downloads'
import { downloadFirstFile, GetFileInfoList, uploadFirstFile, type StoredPhoto } from '../core/firstfiles'
import { auth } from '../core/firstserver'
import type { Office } from '../core/office'
import type { Outcome } from '../core/transport'
import { choosePhoto, galleryWidthOf, troubleOf, upload, type UploadParams } from '../core/uploads'
import type { FileStore } from './attachments'

export function against(outcome: Outcome, first?: 'errorMsgTxt') {
  if (outcome.is !== 'accepted') return outcome.is === 'lost' ? '' : messageOf(outcome.answer, first)
}

export const attachmentOf = ({ file_id, file_realname }: FileInfo) => ({
  id: file_id,
  name: file_realname,
  isOwn: true,
})

export interface PhotoRules {
  /** Whether a photo may come from the gallery. */
  gallery?: boolean | (() => boolean)
  /** The address that the server draws into a photo, beside the time. */
  stamp?(): unknown
}

/** Files on the file service. Their owner may have to be asked for first; nothing is sent without it. */
export function serviceFiles(
  office: Office,
  owner: () => UploadParams | undefined | Promise<UploadParams | undefined>,
  { gallery = true, stamp }: PhotoRules = {},
): FileStore {
  const road = stamp ? 'uploadImageWithWaterMark' : 'uploadImage'
  return {
    async list() {
      const of = await owner()
      return of && (await NewGetFileInfoList(office, of.form_id, of.form_type))?.map(attachmentOf)
    },
    photos: {
      choose: () =>
        choosePhoto({
          gallery: typeof gallery === 'function' ? gallery() : gallery,
          galleryWidth: galleryWidthOf(road),
        }),
      async send(photo) {
        const of = await owner()
        if (!of) return '上传失败，请稍后重试'
        const stamped = stamp && { is_watermark: true, watermark_address: String(stamp() ?? '') }
        return troubleOf(await upload(office, road, { ...of, ...stamped }, photo))
      },
    },
    remove: async ({ id }) => against(await office.newauth('del_filelist_url', { fileId: id })),
    download: ({ id, name }) => createDownload(office, { file_id: id, file_realname: name }),
  }
}

export interface FirstFileRules {
  /** The path that removes a file. */
  removesFiles?: 'SendGoods/DelFileInfo' | 'Common/DelFile'
  /** Whether also files that came from another client than a phone may be removed. */
  removesAll?: boolean
  /** Whether a photo may come from the gallery. */
  gallery?: boolean
}

/** On the first generation's server a photo is uploaded once, and then filed under its owner until that has worked. */
export function firstPhotos(
  file: (stored: StoredPhoto, wasTried: boolean) => Promise<string | undefined>,
  { gallery = false, path }: { gallery?: boolean; path?: string } = {},
): FileStore['photos'] {
  const uploaded = new WeakMap<File, StoredPhoto>()
  return {
    choose: () => choosePhoto({ gallery }),
    async send(photo) {
      const earlier = uploaded.get(photo)
      const stored = earlier ?? (await uploadFirstFile(photo, path))
      if (!stored) return '上传失败'
      uploaded.set(photo, stored)
      return file(stored, earlier !== undefined)
    },
  }
}

export const troubleOfFiling = (outcome: Outcome) =>
  outcome.is === 'lost' ? '上传失败' : against(outcome, 'errorMsgTxt')

/** Files on the first generation's server. */
export function firstFiles(
  key: () => string | number,
  kind: string,
  { removesFiles = 'SendGoods/DelFileInfo', removesAll = false, gallery }: FirstFileRules = {},
): FileStore {
  return {
    list: async () =>
      (await GetFileInfoList(key(), kind))?.map(({ file_ID, file_Realname, file_ClientType }) => ({
        id: file_ID,
        name: file_Realname,
        isOwn: removesAll || Number(file_ClientType) === 2,
      })),
    photos: firstPhotos(
      async ({ filename, realfileName }) =>
        troubleOfFiling(
          await auth('Common/AddFile', {
            Form_ID: key(),
            File_Name: filename,
            Form_Type: kind,
            File_Realname: realfileName,
            File_ClientType: 2,
          }),
        ),
      { gallery },
    ),
    remove: async ({ id }) => against(await auth(removesFiles, { file_id: id }), 'errorMsgTxt'),
    download: ({ id, name }) => downloadFirstFile({ file_ID: id, file_Realname: name }),
  }
}
