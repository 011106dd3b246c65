import type { FileStore } from '../../../attachments/attachments'
import { errorOf, attachmentOf, legacyPhotos, filingErrorOf } from '../../../attachments/stores'
import { listOf } from '../../../core/api/answers'
import { download, type FileInfo } from '../../../core/files/downloads'
import { auth, legacyAuthorization, getServerUrl } from '../../../core/legacy/server'
import { has, isNoRefusal } from './ccd'

interface ShippingFile extends FileInfo {
  /** The folder's URL and the file's name in it. */
  file_url: string
  file_name: string
}

/** A missing list or result may come as `null`. */
const lenient = { accepts: isNoRefusal, allowsBlank: true }

const isOwnServer = (url: string) =>
  new URL(url, location.href).origin === new URL(getServerUrl(), location.href).origin

async function open({ file_url, file_name, file_realname }: ShippingFile) {
  const url = `${file_url}/${file_name}`
  // Any client may have stored this URL, so send the user's token only to the firm's server.
  if (!isOwnServer(url)) return download(url, file_realname)
  const Authorization = await legacyAuthorization()
  if (Authorization) await download(url, file_realname, { Authorization })
}

/**
 * The attachments of a shipping request, which have services of their own. With `keepsOthers`, only those that were added
 * on this page can be removed.
 */
export function shippingFiles(key: () => string | number, { keepsOthers = false } = {}): FileStore {
  let loaded: ShippingFile[] = []
  const added = new Set<string>()

  async function read() {
    const outcome = await auth('SendGoods/GetFileInfoById', { oa_fhd_id: key() }, lenient)
    const files = outcome.is === 'accepted' ? listOf<ShippingFile>(outcome.answer ?? []) : undefined
    loaded = files ?? loaded
    return files
  }

  return {
    list: async () =>
      (await read())?.map((file) => ({
        ...attachmentOf(file),
        isOwn: !keepsOthers || added.has(file.file_name),
      })),
    photos: legacyPhotos(
      async ({ filename, filePath = '' }) => {
        const cut = filePath.lastIndexOf('/')
        const file_name = filePath.slice(cut + 1)
        added.add(file_name)
        // The list is reloaded after each failed attempt, so a retry doesn't add the file twice.
        if (loaded.some((file) => file.file_name === file_name)) return
        const file = {
          oa_fhd_id: key(),
          file_name,
          file_ClientType: 1,
          file_realname: filename,
          file_url: `${getServerUrl()}/webapi${filePath.slice(0, cut)}`,
        }
        return filingErrorOf(await auth('SendGoods/savefileInfo', file, { accepts: has('result') }))
      },
      { gallery: true, path: 'SendGoods/uploadfile' },
    ),
    remove: async ({ id }) => errorOf(await auth('SendGoods/DelFileInfo', { file_id: id }, lenient)),
    download({ id }) {
      const file = loaded.find(({ file_id }) => file_id === id)
      return file && open(file)
    },
  }
}
