import { getCurrentScope, h } from 'vue'
import { useAttachments, type Attachments } from '../../../attachments/attachments'
import { attachmentOf, serviceFiles } from '../../../attachments/stores'
import { listOf, type Row } from '../../../core/api/answers'
import { ignoreLost } from '../../../core/api/networkErrors'
import { pictureOf, type FileInfo } from '../../../core/files/downloads'
import type { KeyedList, RowOwner, Rows, RowStore } from '../../../rows/rowList'
import { usePictures } from '../../../ui/pictures'
import RowPhotos from './RowPhotos.vue'

interface PhotoOptions {
  /** A row's photos are stored under its visit, with the row's key plus this suffix as their type. */
  suffix: string
  gallery?: boolean
  query?: Record<string, string>
}

type PhotoGroup = ReturnType<typeof usePhotoGroup>

/** The photos of all rows of one list. They outlive a row's card, which is unmounted while the row is edited. */
function usePhotoGroup(owner: RowOwner, { key }: KeyedList, { suffix, gallery, query }: PhotoOptions) {
  const { page, api, record } = owner
  const scope = getCurrentScope()
  const byKind = new Map<string, Attachments>()
  const kindOf = (row: Row) => `${row[key]}${suffix}`

  let listing: Promise<(FileInfo & { form_type: string })[] | undefined> | undefined

  /** Rows that load in the same tick share one request. */
  const listAll = () =>
    (listing ??= Promise.resolve().then(async () => {
      listing = undefined
      const outcome = await api.newauth('getfilelistmuti', {
        form_id: owner.key(),
        form_types: [...byKind.keys()],
      })
      // Accept a list even if the response is flagged as a refusal.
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

  /** Drops a deleted row's unsent photos, which would otherwise block ending the visit. */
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
      const files = photos.state.value === 'idle' ? [] : await photos.ensureLoaded()
      for (const { id } of files ?? []) void ignoreLost(() => api.newauth('del_filelist_url', { fileId: id }))
      forget(kindOf(row))
      reload()
    },
  }
}

/** Extra list options that give each row its own photos. */
export function withPhotos(rowsOf: KeyedList['store'], options: PhotoOptions) {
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
      const group = usePhotoGroup(owner, list, options)
      groups.set(owner, group)
      return {
        ...rows,
        async list() {
          const found = await rows.list()
          if (found) group.follow(found)
          return found
        },
        async remove(row) {
          const isRemoved = !!(await rows.remove?.(row))
          if (isRemoved) void group.discard(row)
          return isRemoved
        },
      }
    },
  }
}
