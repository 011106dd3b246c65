import { listOf, rowOf, type Answer } from '../../core/api/answers'
import { formatDate } from '../../core/utils/dates'
import { createDownload, downloadfile, getFileList, type FileInfo } from '../../core/files/downloads'
import { downloadLegacyFile, GetFileInfoList } from '../../core/legacy/files'
import type { ApiClient } from '../../core/api/apiClient'
import { ignoreLost } from '../../core/api/networkErrors'
import { answerTo } from '../../core/sheets/access'
import { noticeAnswer } from './legacyNotices'

/** A notice as its page shows it. */
export interface Notice {
  heading: string
  title?: string
  /** The author's HTML. */
  content: unknown
  /** Who published it and when, as far as that is known. */
  meta: string[]
}

export interface NoticeFile {
  name: string
  download(): unknown
}

/** Loads a notice and its files. On failure both show the error and return undefined. */
export interface NoticeSource {
  read?(): Promise<Notice | undefined>
  files(): Promise<NoticeFile[] | undefined>
}

const published = (date: unknown) => (date ? [`发布时间：${formatDate(String(date), 'yyyy-MM-dd')}`] : [])

function portalNotice(answer: Answer): Notice {
  const { msg_title, msg_content, make_date } = rowOf(answer) ?? {}
  return { heading: String(msg_title ?? ''), content: msg_content, meta: published(make_date) }
}

const downloadable = (files: FileInfo[] | undefined, download: (file: FileInfo) => unknown) =>
  files?.map((file) => ({ name: file.file_realname, download: () => download(file) }))

const attachmentType = '信息发布'

/** A portal notice for the second-generation pages. It is marked as read once it has loaded. */
export const pageSetNotice = (api: ApiClient, msgid: unknown): NoticeSource => ({
  async read() {
    const answer = await (api.name === 'views'
      ? api.answerTo('portal_msg_getinfo', { msgid })
      : api.answerTo('singlequery_url', {
          TableName: 'oa_portal_msg',
          PKFieldName: 'msgid',
          BuzPKID: msgid,
        }))
    if (!answer) return undefined
    void ignoreLost(() => api.newauth('portal_msg_toread', { msgid }))
    return portalNotice(answer)
  },
  files: async () =>
    downloadable(await getFileList(api, msgid, attachmentType), (file) => createDownload(api, file)),
})

/** The same notice for the grid-sheet pages. */
export const sheetNotice = (msgid: unknown): NoticeSource => ({
  async read() {
    const answer = await answerTo('portal_getinfo_url', { msgid })
    return answer && portalNotice(answer)
  },
  async files() {
    const answer = await answerTo('get_filelist_url', { formId: msgid, formType: attachmentType })
    return downloadable(listOf<FileInfo>(answer), downloadfile)
  },
})

/** A notice of the legacy server. */
export const legacyNotice = (msgID: unknown): NoticeSource => ({
  async read() {
    const answer = await noticeAnswer('GetMsgDetail', { msgID })
    if (!answer) return undefined
    const { messageTitle, msgTitle, msgContent, creatorUserRealName, createTime } = rowOf(answer) ?? {}
    return {
      heading: String(messageTitle ?? ''),
      title: `标题：${String(msgTitle ?? '')}`,
      content: msgContent,
      meta: [`发布人：${String(creatorUserRealName ?? '')}`, ...published(createTime)],
    }
  },
  async files() {
    const files = await GetFileInfoList(msgID, '信息发布申请')
    return files?.map((file) => ({ name: file.file_Realname, download: () => downloadLegacyFile(file) }))
  },
})

/** The URLs of the page images that the report server has rendered for a document. */
export const picturesOf = (
  { executedModel }: Answer,
  address: string,
  credentials: Record<string, string> = {},
) =>
  (Array.isArray(executedModel) ? executedModel : []).map(
    (id) => `${address}?${new URLSearchParams({ jpgid: String(id), ...credentials })}`,
  )
