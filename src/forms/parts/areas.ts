import type { Row } from '../../core/answers'
import { rowsFrom, rowsWhere } from '../../core/queries'
import { choice, keptKey, type Field, type Filling } from '../engine'

/** One level of an address: its label, the field with the area's name, and the saved field with its id, if there is one. */
type Level<Name, Id> = readonly [label: string, name: Name, id?: Id]

function areasIn({ office }: Filling, level: number, parent: unknown) {
  if (level === 1) return rowsWhere(office, 'pub_area_admin', [['area_admin_level', '=', '1', 'integer']])
  return rowsFrom(office, 'funclistquery_url', 'getareaadmininfobyid', [
    ['in_level', 'integer', level],
    // The server's name for it ends with a blank.
    ['in_id ', 'integer', parent],
  ])
}

/**
 * Administrative areas from the province down. Each choice empties those below it.
 * A record doesn't keep the ids of the upper levels, so a stored address is changed from its province on.
 */
export function areaCascade<Name extends string, Id extends string>(
  levels: readonly Level<Name, Id>[],
  { noKey = '', closed }: { noKey?: string | number; closed?(record: Row): boolean } = {},
) {
  const ids = levels.map(([, name, id]) => id ?? `${name}_id`)
  const fields = levels.flatMap(([label, name, savedId], at) => {
    const [id = '', parent] = [ids[at], ids[at - 1]]
    const parentIn = (record: Row) => (parent ? record[parent] : true)
    const emptied = [
      ...levels.slice(at + 1).map(([, below]) => [below, '']),
      ...ids.slice(at + 1).map((below) => [below, noKey]),
    ]
    const area = choice(label, {
      rows: async (filling) =>
        ((await areasIn(filling, at + 1, parentIn(filling.record))) ?? []).map((row) => ({
          text: String(row.area_admin_name),
          value: row.area_admin_id as number,
        })),
      by: ({ record }) => parentIn(record),
      closed: (record) => !parentIn(record) || !!closed?.(record),
      keepsText: true,
      sets: ({ value }) => ({ [id]: value, ...Object.fromEntries(emptied) }),
    })
    return [
      [name, area],
      [id, keptKey(noKey, { saved: !!savedId })],
    ]
  })
  return Object.fromEntries(fields) as Record<NoInfer<Name | Id>, Field<string | number, never>>
}
