import type { Ref } from 'vue'
import { rowsOf, type Row } from '../../core/api/answers'
import { formatDate } from '../../core/utils/dates'
import { createDownload } from '../../core/files/downloads'
import { downloadLegacyFile } from '../../core/legacy/files'
import { useResource, type Resource } from '../../core/async/resource'
import type { ApiClient } from '../../core/api/apiClient'
import { rawType } from '../../core/api/procedures'
import { tableQuery } from '../../core/api/queries'
import { textOf } from '../../core/utils/values'
import type { Photo } from '../../ui/pictures'
import type { PhotoOptions } from './definition'

/** The photos of a report's rows. There are no thumbnails, so a photo is fetched only when tapped. */
export interface Album {
  of(row: Row): readonly Photo[]
  download(photo: Photo): unknown
  /** Present if the photos are listed by a separate request. */
  listing?: Pick<Resource<Row>, 'load' | 'state'>
}

/** The photos of all rows are listed with one query. */
export function serviceAlbum(
  api: ApiClient,
  { key, formTypes }: PhotoOptions,
  rows: Readonly<Ref<readonly Row[]>>,
): Album {
  const listing = useResource(async () => {
    const keys = rows.value.map((row) => textOf(row[key])).filter(Boolean)
    if (!keys.length) return []
    const outcome = await api.newauth(
      'listquery_url',
      tableQuery('file_info', [
        ['form_id', 'in', keys.join(','), 'int'],
        ['form_type', formTypes.length > 1 ? 'in' : '=', formTypes.join(','), rawType('text')],
      ]),
    )
    return outcome.is === 'accepted' ? rowsOf(outcome.answer) : undefined
  })
  return {
    of: (row) =>
      listing.items.value
        .filter(({ form_id }) => textOf(form_id) === textOf(row[key]))
        .map(({ file_id, file_realname }) => ({ id: textOf(file_id), name: textOf(file_realname) })),
    download: ({ id, name }) => createDownload(api, { file_id: id, file_realname: name }),
    listing,
  }
}

/** Legacy rows carry the ids of their photos, which have no names. */
export const legacyAlbum = ({ legacyName }: PhotoOptions): Album => ({
  of: ({ file_ids }) =>
    textOf(file_ids)
      .split(',')
      .filter(Boolean)
      .map((id) => ({ id, name: `${legacyName}照片` })),
  download: ({ id }) =>
    downloadLegacyFile({
      file_ID: id,
      file_Realname: `${legacyName}${formatDate(new Date(), 'yyyyMMddhhmmss')}.jpg`,
    }),
})
