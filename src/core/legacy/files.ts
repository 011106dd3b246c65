import { base64 } from '../../platform/files'
import { timeoutSignal } from '../../platform/network'
import { listOf } from '../api/answers'
import { auth, legacyAuthorization, getMyInfo, getServerUrl } from './server'
import { download, downloadLimit } from '../files/downloads'
import { send } from '../api/transport'

/** An attachment on the legacy server. */
export interface LegacyFile {
  file_ID: string | number
  file_Realname: string
  /** 2 for a file that was uploaded from a phone. */
  file_ClientType: string | number
}

/** Fetches the attachments of one record; undefined on failure. */
export async function GetFileInfoList(owner: unknown, kind: string): Promise<LegacyFile[] | undefined> {
  const outcome = await auth('Common/GetFileInfoList', { Form_ID: owner, Form_Type: kind })
  return outcome.is === 'accepted' ? listOf<LegacyFile>(outcome.answer) : undefined
}

/** An uploaded photo that is not yet attached to a record. */
export interface StoredPhoto {
  filename: string
  realfileName: string
  /** The path on the server; returned by the upload for shipping requests. */
  filePath?: string
}

/** Uploads a photo; undefined on failure. */
export async function uploadLegacyFile(
  photo: File,
  path = 'Common/UploadFile',
): Promise<StoredPhoto | undefined> {
  const authorization = await legacyAuthorization()
  if (!authorization) return
  const form = new FormData()
  form.append('client', 'kuv')
  form.append('uid', String((await getMyInfo())?.userID ?? ''))
  form.append('uploadkey', photo, photo.name)
  const sent = await send(
    { url: `${getServerUrl()}/WebAPI/api/${path}`, body: form, authorization },
    (answer) => 'filename' in answer,
  )
  if (sent.is === 'accepted') return sent.answer as StoredPhoto
}

const urlOf = (path: string) => `${getServerUrl()}/webapi/api/${path}`
const pathOf = (id: LegacyFile['file_ID']) => `Common/MDownload?fileid=${id}`

/** Fetches a stored photo as a data URL; undefined on failure. */
export async function legacyPictureOf(id: LegacyFile['file_ID']): Promise<string | undefined> {
  const Authorization = await legacyAuthorization()
  if (!Authorization) return
  try {
    const response = await fetch(urlOf(pathOf(id)), {
      headers: { Authorization },
      signal: timeoutSignal(downloadLimit),
    })
    if (response.ok) return `data:image/jpeg;base64,${await base64(await response.blob())}`
  } catch {
    return
  }
}

/** Downloads a file from the legacy server and opens it. */
export async function downloadOfLegacy(path: string, name: string) {
  const Authorization = await legacyAuthorization()
  if (Authorization) await download(urlOf(path), name, { Authorization })
}

export const downloadLegacyFile = ({ file_ID, file_Realname }: Omit<LegacyFile, 'file_ClientType'>) =>
  downloadOfLegacy(pathOf(file_ID), file_Realname)
