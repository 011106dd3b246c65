import { h, nextTick } from 'vue'
import type { Row } from '../../core/api/answers'
import { rowsFrom, rowsWhere } from '../../core/api/queries'
import Box from '../../fields/Box.vue'
import { choice, hiddenKey, type Control, type Field, type FormState } from '../engine'

/** One level of an address: its label, the field with the area's name, and the saved field with its id, if there is one. */
type Level<Name, Id> = readonly [label: string, name: Name, id?: Id]

function areasIn({ api }: FormState, level: number, parent: unknown) {
  if (level === 1) return rowsWhere(api, 'pub_area_admin', [['area_admin_level', '=', '1', 'integer']])
  return rowsFrom(api, 'funclistquery_url', 'getareaadmininfobyid', [
    ['in_level', 'integer', level],
    // The server's parameter name really ends with a space.
    ['in_id ', 'integer', parent],
  ])
}

/**
 * Cascading choices of administrative areas, from the province down; each clears those below it. The upper
 * levels' ids are not saved, so changing a stored address starts again at the province.
 */
export function areaCascade<Name extends string, Id extends string>(
  levels: readonly Level<Name, Id>[],
  { noKey = '', readonly }: { noKey?: string | number; readonly?(record: Row): boolean } = {},
) {
  const ids = levels.map(([, name, id]) => id ?? `${name}_id`)

  /** Focuses the first level that has to be chosen before those below it can be. */
  async function focusFirst({ formState: { record, validation } }: Control) {
    validation.focused = ''
    await nextTick()
    validation.focused = levels[ids.findIndex((id) => !record[id])]?.[1] ?? ''
  }

  const fields = levels.flatMap(([label, name, savedId], index) => {
    const [id = '', parent] = [ids[index], ids[index - 1]]
    const parentIn = (record: Row) => (parent ? record[parent] : true)
    const cleared = [
      ...levels.slice(index + 1).map(([, below]) => [below, '']),
      ...ids.slice(index + 1).map((below) => [below, noKey]),
    ]
    const area = choice(label, {
      items: async (formState) =>
        ((await areasIn(formState, index + 1, parentIn(formState.record))) ?? []).map((row) => ({
          text: String(row.area_admin_name),
          value: row.area_admin_id as number,
        })),
      dependsOn: ({ record }) => parentIn(record),
      readonly,
      storesText: true,
      toValues: ({ value }) => ({ [id]: value, ...Object.fromEntries(cleared) }),
    })
    function render(control: Control) {
      if (control.readonly || parentIn(control.formState.record)) return area.render?.(control)
      const leadUp = () => focusFirst(control)
      // Only a check that names this level leads up as well; the Tab key passes.
      const onFocusin = () => control.formState.validation.focused === name && leadUp()
      return h(Box, { control, mode: 'tapped', onClick: leadUp, onFocusin })
    }
    return [
      [name, { ...area, render }],
      [id, hiddenKey(noKey, { saved: !!savedId })],
    ]
  })
  return Object.fromEntries(fields) as Record<NoInfer<Name | Id>, Field<string | number, never>>
}
