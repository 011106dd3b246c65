import type { Attachment, FileStore } from '../../../attachments/attachments'
import { firstFiles, serviceFiles } from '../../../attachments/stores'
import { rowOf } from '../../../core/answers'
import { pictureOf } from '../../../core/downloads'
import { firstPictureOf } from '../../../core/firstfiles'
import { callController } from '../../../core/firstserver'
import type { Office } from '../../../core/office'

/** Where one generation keeps an employee's own attachments. */
export interface FileServer {
  files(office: Office, owner: () => string | number, kind: string): FileStore
  /** The newest photo of a group. The first generation has a `member` of its controller that names it. */
  picture(office: Office, photos: readonly Attachment[], member: string): Promise<string | undefined>
}

export const fileService: FileServer = {
  files: (office, owner, form_type) =>
    serviceFiles(office, () => ({ form_id: owner(), form_type, save_type: 1 })),
  async picture(office, photos) {
    const newest = photos.at(-1)
    return newest && pictureOf(office, newest.id)
  },
}

export const firstFileServer: FileServer = {
  files: (_, owner, kind) =>
    firstFiles(owner, kind, { removesFiles: 'Common/DelFile', removesAll: true, gallery: true }),
  async picture(_office, _photos, member) {
    const outcome = await callController('myarch', member, {})
    const id = outcome.is === 'accepted' && Number(rowOf(outcome.answer)?.file_id)
    return id ? firstPictureOf(id) : undefined
  },
}
