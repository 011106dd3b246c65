import { messageOf } from '../core/api/answers'
import { createDownload, getFileList, NewGetFileInfoList, type FileInfo } from '../core/files/downloads'
import { downloadLegacyFile, GetFileInfoList, uploadLegacyFile, type StoredPhoto } from '../core/legacy/files'
import { auth } from '../core/legacy/server'
import { ignoreLost } from '../core/api/networkErrors'
import type { ApiClient } from '../core/api/apiClient'
import type { Outcome } from '../core/api/transport'
import { choosePhoto, galleryWidthOf, uploadErrorOf, upload, type UploadParams } from '../core/files/uploads'
import type { FileStore } from './attachments'

export function errorOf(outcome: Outcome, prefer?: 'errorMsgTxt') {
  if (outcome.is !== 'accepted') return outcome.is === 'lost' ? '' : messageOf(outcome.answer, prefer)
}

export const attachmentOf = ({ file_id, file_realname }: FileInfo) => ({
  id: file_id,
  name: file_realname,
  isOwn: true,
})

export interface PhotoOptions {
  /** Whether a photo may come from the gallery. */
  gallery?: boolean | (() => boolean)
  /** The address that the server draws into a photo, beside the time. */
  stamp?(): unknown
}

/** Attachments on the file service. `owner` may have to fetch the record first; nothing is sent without it. */
export function serviceFiles(
  api: ApiClient,
  owner: () => UploadParams | undefined | Promise<UploadParams | undefined>,
  { gallery = true, stamp }: PhotoOptions = {},
): FileStore {
  const variant = stamp ? 'uploadImageWithWaterMark' : 'uploadImage'
  let hasJustUploaded = false
  return {
    async list() {
      const fetchList = hasJustUploaded ? NewGetFileInfoList : getFileList
      hasJustUploaded = false
      const params = await owner()
      return params && (await fetchList(api, params.form_id, params.form_type))?.map(attachmentOf)
    },
    photos: {
      choose: () =>
        choosePhoto({
          gallery: typeof gallery === 'function' ? gallery() : gallery,
          galleryWidth: galleryWidthOf(variant),
        }),
      async send(photo) {
        const params = await owner()
        if (!params) return '上传失败，请稍后重试'
        const stamped = stamp && { is_watermark: true, watermark_address: String(stamp() ?? '') }
        const error = uploadErrorOf(await upload(api, variant, { ...params, ...stamped }, photo))
        hasJustUploaded = !error
        return error
      },
    },
    remove: async ({ id }) => errorOf(await api.newauth('del_filelist_url', { fileId: id })),
    download: ({ id, name }) => createDownload(api, { file_id: id, file_realname: name }),
  }
}

export interface LegacyFileOptions {
  /** The path that removes a file. */
  removesFiles?: 'SendGoods/DelFileInfo' | 'Common/DelFile'
  /** Whether files that were not uploaded from a phone may be removed too. */
  removesAll?: boolean
  /** Whether a photo may come from the gallery. */
  gallery?: boolean
}

/**
 * The legacy server needs two requests: a photo is uploaded once, and only attaching it to its record is
 * retried.
 */
export function legacyPhotos(
  file: (stored: StoredPhoto, wasTried: boolean) => Promise<string | undefined>,
  { gallery = false, path }: { gallery?: boolean; path?: string } = {},
): FileStore['photos'] {
  const uploaded = new WeakMap<File, StoredPhoto>()
  return {
    choose: () => choosePhoto({ gallery }),
    async send(photo) {
      const earlier = uploaded.get(photo)
      const stored = earlier ?? (await uploadLegacyFile(photo, path))
      if (!stored) return '上传失败'
      uploaded.set(photo, stored)
      return ignoreLost(() => file(stored, earlier !== undefined))
    },
  }
}

export const filingErrorOf = (outcome: Outcome) =>
  outcome.is === 'lost' ? '上传失败' : errorOf(outcome, 'errorMsgTxt')

/** Attachments on the legacy server. */
export function legacyFiles(
  key: () => string | number,
  kind: string,
  { removesFiles = 'SendGoods/DelFileInfo', removesAll = false, gallery }: LegacyFileOptions = {},
): FileStore {
  return {
    list: async () =>
      (await GetFileInfoList(key(), kind))?.map(({ file_ID, file_Realname, file_ClientType }) => ({
        id: file_ID,
        name: file_Realname,
        isOwn: removesAll || Number(file_ClientType) === 2,
      })),
    photos: legacyPhotos(
      async ({ filename, realfileName }) =>
        filingErrorOf(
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
    remove: async ({ id }) => errorOf(await auth(removesFiles, { file_id: id }), 'errorMsgTxt'),
    download: ({ id, name }) => downloadLegacyFile({ file_ID: id, file_Realname: name }),
  }
}
