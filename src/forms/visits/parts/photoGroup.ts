import { getCurrentScope, h } from 'vue'
import { useAttachments, type Attachments } from '../../../attachments/attachments'
import { attachmentOf, serviceFiles } from '../../../attachments/stores'
import { listOf, type Row } from '../../../core/api/answers'
import { pictureOf, type FileInfo } from '../../../core/files/downloads'
import type { KeyedList, RowOwner, Rows, RowStore } from '../../../rows/rowList'
import { usePictures } from '../../../ui/pictures'
import RowPhotos from './RowPhotos.vue'

interface PhotoOptions {
  /** A row's photos are filed under its visit, as the row's key followed by this. */
  suffix: string
  gallery?: boolean
  query?: Record<string, string>
}

type PhotoGroup = ReturnType<typeof usePhotoGroup>

/** The photos of all rows of one list. They outlive a row's card, which is gone while the row is being changed. */
function usePhotoGroup(owner: RowOwner, { key }: KeyedList, { suffix, gallery, query }: PhotoOptions) {
  const { page, api, record } = owner
  const scope = getCurrentScope()
  const byKind = new Map<string, Attachments>()
  const kindOf = (row: Row) => `${row[key]}${suffix}`

  let listing: Promise<(FileInfo & { form_type: string })[] | undefined> | undefined

  /** The rows that ask at the same moment share one request. */
  const listAll = () =>
    (listing ??= Promise.resolve().then(async () => {
      listing = undefined
      const outcome = await api.newauth('getfilelistmuti', {
        form_id: owner.key(),
        form_types: [...byKind.keys()],
      })
      // A list counts whatever the answer's flag says.
      const hasList = outcome.is === 'refused' && Array.isArray(outcome.answer.executedModel)
      if (outcome.is === 'accepted' || hasList) return listOf(outcome.answer)
    }))

  function photosOf(row: Row): Attachments {
    const kind = kindOf(row)
    const store = {
      ...serviceFiles(api, () => ({ form_id: owner.key(), form_type: kind, save_type: 1 }), {
        gallery,
        stamp: () => record.gps_address,
      }),
      list: async () => (await listAll())?.filter(({ form_type }) => form_type === kind).map(attachmentOf),
    }
    const attach = () => useAttachments(page, store)
    const photos = byKind.get(kind) ?? scope?.run(attach) ?? attach()
    byKind.set(kind, photos)
    return photos
  }

  /** A photo that was not sent goes with its row, or the visit could never be ended. */
  function forget(kind: string) {
    byKind.get(kind)?.unsent.clear()
    byKind.delete(kind)
  }

  const reload = () => byKind.forEach((photos) => void photos.load())

  return {
    photosOf,
    pictures: usePictures((id) => pictureOf(api, id, query)),
    follow(rows: readonly Row[]) {
      const kinds = new Set(rows.map(kindOf))
      for (const kind of byKind.keys()) if (!kinds.has(kind)) forget(kind)
      rows.forEach(photosOf)
      reload()
    },
    async discard(row: Row) {
      const photos = photosOf(row)
      const files = photos.state.value === 'unasked' ? [] : await photos.ensureLoaded()
      for (const { id } of files ?? []) void api.newauth('del_filelist_url', { fileId: id })
      forget(kindOf(row))
      reload()
    },
  }
}

/** What a list of a visit says besides when each of its rows has photos. */
export function withPhotos(rowsOf: KeyedList['store'], rules: PhotoOptions) {
  const groups = new WeakMap<RowOwner, PhotoGroup>()
  function below({ list, row, open }: { list: Rows; row: Row; open: boolean }) {
    const group = groups.get(list.owner)
    return group && h(RowPhotos, { pictures: group.pictures, photos: group.photosOf(row), open })
  }
  return {
    confirmRemove: '确定删除',
    below: Object.assign(below, { props: ['list', 'row', 'open'] }),
    store(owner: RowOwner, list: KeyedList): RowStore {
      const rows = rowsOf(owner, list)
      const group = usePhotoGroup(owner, list, rules)
      groups.set(owner, group)
      return {
        ...rows,
        async list() {
          const found = await rows.list()
          if (found) group.follow(found)
          return found
        },
        async remove(row) {
          const isGone = !!(await rows.remove?.(row))
          if (isGone) void group.discard(row)
          return isGone
        },
      }
    },
  }
}
