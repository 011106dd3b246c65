import type { Firm } from '../server/service'
import type { Subject } from '../server/subject'
import type { Row } from '../server/tables'

/** The rows of the legacy reports carry the ids of their photos. */
export const withPhotos =
  (key: string, ...kinds: string[]) =>
  <Asked>(rowsOf: (asked: Asked, firm: Firm) => Row[]) =>
  (asked: Asked, firm: Firm) =>
    rowsOf(asked, firm).map((row) => {
      const photos = kinds.flatMap((kind) => firm.files.of(String(row[key]), kind))
      return Object.assign(row, { file_ids: photos.map(({ file_id }) => file_id).join(',') })
    })

/** The uploads as a table, in which reports look for the photos of all their rows at once. */
export default {
  views: { file_info: ({ files }) => files.list() },
  fieldTypes: { file_info: ['text'] },
} satisfies Subject
