import { alert } from '../platform/dialogs'
import { plainName } from '../platform/files'
import { listOf } from './answers'
import { auth, firstAuthorization, getMyInfo, getServerUrl } from './firstserver'
import { download } from './downloads'
import { accepted } from './office'
import { send } from './transport'
import { sendPhoto } from './uploads'

/** An attachment on the first generation's server. */
export interface FirstFile {
  file_ID: string | number
  file_Realname: string
  /** 2 for a file that was uploaded from a phone. */
  file_ClientType: string | number
}

/** The attachments of one owner; nothing when they could not be read. */
export async function GetFileInfoList(owner: unknown, kind: string): Promise<FirstFile[] | undefined> {
  const outcome = await auth('Common/GetFileInfoList', { Form_ID: owner, Form_Type: kind })
  return outcome.is === 'accepted' ? listOf<FirstFile>(outcome.answer) : undefined
}

/** A photo that was uploaded and has no owner yet. */
interface StoredPhoto {
  filename: string
  realfileName: string
}

/** Takes a photo and uploads it; nothing when none was stored. */
export async function sendFirstPhoto({ gallery = false } = {}): Promise<StoredPhoto | undefined> {
  const sent = await sendPhoto({ gallery }, async (photo) => {
    const authorization = await firstAuthorization()
    if (!authorization) return
    const form = new FormData()
    form.append('client', 'kuv')
    form.append('uid', String((await getMyInfo())?.userID ?? ''))
    form.append('uploadkey', photo, plainName(photo.name))
    return send(
      { url: `${getServerUrl()}/WebAPI/api/Common/UploadFile`, body: form, authorization },
      (answer) => 'filename' in answer,
    )
  })
  if (sent?.is === 'accepted') return sent.answer as StoredPhoto
  if (sent) await alert('上传失败')
}

/** Takes a photo, uploads it and files it under its owner; tells whether it is there. */
export async function uploadFirstPhoto(owner: string | number, kind: string): Promise<boolean> {
  const photo = await sendFirstPhoto()
  if (!photo) return false
  const filed = await auth('Common/AddFile', {
    Form_ID: owner,
    File_Name: photo.filename,
    Form_Type: kind,
    File_Realname: photo.realfileName,
    File_ClientType: 2,
  })
  if (!(await accepted(filed, { first: 'errorMsgTxt' }))) return false
  await alert('上传成功')
  return true
}

/** Downloads a file from a path of this server and opens it. */
export async function downloadOfFirst(path: string, name: string) {
  const Authorization = await firstAuthorization()
  if (Authorization) await download(`${getServerUrl()}/webapi/api/${path}`, name, { Authorization })
}

export const downloadFirstFile = ({ file_ID, file_Realname }: Omit<FirstFile, 'file_ClientType'>) =>
  downloadOfFirst(`Common/MDownload?fileid=${file_ID}`, file_Realname)
