/*
 * Lists, uploads, removes and downloads a sheet's attachments. All but downloading first wait for
 * the owner, which may itself take a request. Uploads and removals go through one helper whose
 * result is undefined on success, so callers must not take an empty message for success.
 */
import type { FileStore } from '../../attachments/attachments'
import { errorOf, attachmentOf } from '../../attachments/stores'
import type { Row } from '../../core/api/answers'
import { downloadfile, type FileInfo } from '../../core/files/downloads'
import { ignoreLost } from '../../core/api/networkErrors'
import { dataTablePost, readGrid } from '../../core/sheets/gridAccess'
import { getSettings } from '../../core/settings'
import { pickFiles } from '../../platform/files'
import { YYYYMMDDHHMMSS } from './dates'

type Owner = { form_id: string | number; form_type: string }

const newestFirst = { columns: ['file_realname', 'createtime'], orderBy: 'createtime', descending: true }

/** The attachments of a sheet, which are files of any type. Nothing is sent before their owner is known. */
export function sheetFiles(owner: () => Promise<Owner | undefined>): FileStore {
  /** Returns an error message (possibly empty), or undefined on success. */
  async function change(request: Row, file?: File) {
    const target = await owner()
    // Without an owner nothing is sent, and the empty message marks a failure that has no text of
    // its own.
    if (!target) return ''
    const file_clienttype = getSettings().jqviews.sc_lx
    const body = {
      ...request,
      buzjson: JSON.stringify(request),
      ...target,
      file_clienttype,
      thumbnail: false,
    }
    return errorOf(await ignoreLost(() => dataTablePost('datatable_upload_url', body, file)))
  }

  return {
    async list() {
      const target = await owner()
      // An unknown owner gives undefined rather than an empty list, so it can be told from a sheet
      // without files.
      const rows = target && (await readGrid('datatable_upload_getfilelist_url', newestFirst, target))
      return rows?.map((row) =>
        Object.assign(attachmentOf(row as unknown as FileInfo), { note: YYYYMMDDHHMMSS(row.createtime) }),
      )
    },
    photos: {
      what: '文件',
      choose: () => pickFiles({ multiple: true }),
      async send(file) {
        const error = await change({ action: 'upload', uploadField: 'filedata' }, file)
        // Only the empty message is replaced; undefined must pass through, as it means the upload
        // worked.
        return error === '' ? '上传失败，请稍后重试' : error
      },
    },
    remove(...files) {
      // Keyed by file id: files 7 and 9 give an object with the keys 7 and 9, sent in a single
      // request.
      const rows = files.map(({ id, name }) => [id, { file_id: id, file_realname: name }])
      return change({ action: 'remove', data: Object.fromEntries(rows) })
    },
    removesSeveral: true,
    reloadAfterChange: true,
    download: ({ id, name }) => downloadfile({ file_id: id, file_realname: name }),
  }
}
