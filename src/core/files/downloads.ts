import { during, toast, waiting } from '../../platform/dialogs'
import { saveAndOpen } from '../../platform/files'
import { timeoutSignal } from '../../platform/network'
import { listOf } from '../api/answers'
import { leadToLogin } from '../auth/entrance'
import { listAnswer } from '../legacy/server'
import { getToken, typedLogin, xCheckToken } from '../auth/logins'
import type { ApiClient, ApiUrl } from '../api/apiClient'
import { loadSettings } from '../settings'
import { downloadToken } from '../auth/tokenService'

/** An attachment on the file service. */
export interface FileInfo {
  file_id: string | number
  file_realname: string
}

const fileListAt = (url: ApiUrl) => async (api: ApiClient, owner: unknown, kind: string) => {
  const outcome = await api.newauth(url, api.filesOf(owner, kind))
  return outcome.is !== 'lost' && listAnswer(outcome.answer) ? listOf<FileInfo>(outcome.answer) : undefined
}

/** Fetches the attachments of one record; undefined on failure. */
export const getFileList = fileListAt('get_filelist_url')

/** As `getFileList`, for the list that follows an upload, whose address is a setting of its own. */
export const NewGetFileInfoList = fileListAt('newdgetfileserverurl')

/** Fetches a stored photo as a data URL; undefined on failure. */
export async function pictureOf(api: ApiClient, id: FileInfo['file_id'], query?: Record<string, string>) {
  const outcome = await api.newauthget('download_filelist_url', { file_id: String(id), ...query })
  const content = outcome.is === 'accepted' && (outcome.answer as { base64String?: string }).base64String
  return content ? `data:image/png;base64,${content}` : undefined
}

export const downloadLimit = 60_000

/** Downloads an attachment under its display name and opens it. */
export async function createDownload(api: ApiClient, { file_id, file_realname }: FileInfo) {
  const DownloadToken = await during('开始下载...', () => downloadToken(api))
  // After a restart the app no longer has the password that the report server needs.
  if (!DownloadToken && !typedLogin()) return leadToLogin()
  const query = new URLSearchParams({ DownloadToken, file_id: String(file_id) })
  return download(`${api.settings.xunhudownloadurl}?${query}`, file_realname)
}

/** As `createDownload`, for the grid-sheet pages. */
export async function downloadfile({ file_id, file_realname }: FileInfo) {
  if (!xCheckToken()) return
  const { jqviews } = await loadSettings()
  const DownloadToken = getToken()?.refresh_token ?? ''
  const query = new URLSearchParams({ DownloadToken, file_id: String(file_id) })
  return download(`${jqviews.download_mobile_url}?${query}`, file_realname, {}, '下载失败:')
}

/** As `createDownload`, by a form with the login's own token. No page uses it at present. */
export function NewDownLoadFile(
  { settings }: ApiClient,
  { file_id, file_realname }: FileInfo,
  save_type: string,
) {
  const query = new URLSearchParams({ token: getToken()?.token ?? '' })
  const body = new URLSearchParams({ file_id: String(file_id), save_type })
  const request = new Request(`${settings.download_filelist_url}?${query}`, { method: 'POST', body })
  void download(request, file_realname, request.headers)
  return true
}

/** Downloads a file and opens it. */
export async function download(
  url: string | Request,
  realName: string,
  headers: HeadersInit = {},
  failure = 'Download failed: ',
) {
  const done = waiting('开始下载...')
  try {
    const response = await fetch(url, { headers, signal: timeoutSignal(downloadLimit) })
    if (response.status !== 200) return toast(failure + response.status)
    const data = await readBody(response, (percent) => done(`已下载${percent}%`))
    toast('下载成功')
    await saveAndOpen(realName, data)
  } catch {
    toast('下载失败,请在良好的网络环境中使用！')
  } finally {
    done()
  }
}

async function readBody(response: Response, onProgress: (percent: number) => void): Promise<Blob> {
  const total = Number(response.headers.get('Content-Length'))
  const chunks: BlobPart[] = []
  let size = 0
  const reader = response.body?.getReader()
  for (let part = await reader?.read(); part?.value; part = await reader?.read()) {
    chunks.push(part.value)
    size += part.value.length
    if (total) onProgress(Math.floor((size / total) * 100))
  }
  return new Blob(chunks, { type: response.headers.get('Content-Type') ?? '' })
}
