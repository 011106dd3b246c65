import type { Attachment, FileStore } from '../../../attachments/attachments'
import { legacyFiles, serviceFiles } from '../../../attachments/stores'
import { pictureOf } from '../../../core/files/downloads'
import { legacyPictureOf } from '../../../core/legacy/files'
import { callController } from '../../../core/legacy/server'
import type { ApiClient } from '../../../core/api/apiClient'
import { acceptedRow } from '../../../core/api/transport'

/** Access to an employee's attachments, with one implementation per server generation. */
export interface FileServer {
  files(api: ApiClient, owner: () => string | number, kind: string): FileStore
  /** The newest photo of a group. The legacy server returns its id from the controller method `member`. */
  picture(api: ApiClient, photos: readonly Attachment[], member: string): Promise<string | undefined>
}

export const fileService: FileServer = {
  files: (api, owner, form_type) => serviceFiles(api, () => ({ form_id: owner(), form_type, save_type: 1 })),
  async picture(api, photos) {
    const newest = photos.at(-1)
    return newest && pictureOf(api, newest.id)
  },
}

export const legacyFileServer: FileServer = {
  files: (_, owner, kind) =>
    legacyFiles(owner, kind, { removesFiles: 'Common/DelFile', removesAll: true, gallery: true }),
  async picture(_api, _photos, member) {
    const outcome = await callController('myarch', member, {})
    const id = Number(acceptedRow(outcome)?.file_id)
    return id ? legacyPictureOf(id) : undefined
  },
}
