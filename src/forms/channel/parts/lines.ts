import { h } from 'vue'
import type { Row } from '../../../core/api/answers'
import { newcommonOpeners } from '../../../core/navigation/pickerOpeners'
import type { TypeName } from '../../../core/api/procedures'
import { pickFor, type PickerConfig } from '../../../fields/picker'
import { procedureRows, product, type Control } from '../../engine'

/** Shared by the lines of customer orders and of monthly stock reports. */

/** Lines under a record of `table`, written by its procedures. These return no key, so the list is reloaded. */
export function procedureLines(table: string, columns: Record<string, TypeName>) {
  const keys = { [`${table}_dtl_id`]: 'int', [`${table}_id`]: 'int' } as const
  return procedureRows({
    parent: `${table}_id`,
    save: `pro_${table}_dtl_edit`,
    columns: { ...keys, ...columns },
    remove: [`pro_${table}_dtl_del`, keys],
    generatesKey: true,
    reloadAfterChange: true,
  })
}

/** A product from the list of the applicant's post, with a button beside it that searches all products. */
export function searchableProduct<Stem extends string>(
  label: string,
  stem: Stem,
  { control, searchControl }: { control: string; searchControl: string },
) {
  const [name, id] = [`${stem}_name`, `${stem}_id`] as const
  const columns = { [name]: 'cp_jc', [id]: 'cp_id' } as Record<typeof name | typeof id, 'cp_jc' | 'cp_id'>
  const fields = product(label, columns, { control, noKey: '' })
  const pickerConfig: PickerConfig = {
    opener: newcommonOpeners.openmCtr002,
    args: () => [1, 'cptym', 0],
    toValues: ([{ cp_mc, cp_id }]): Row => ({ [name]: cp_mc, [id]: String(cp_id) }),
  }
  const renderList = fields[name].render
  fields[name].render = (box: Control) => [
    renderList?.(box),
    !box.readonly &&
      h(
        'button',
        { id: searchControl, class: 'beside', onClick: () => pickFor(name, pickerConfig, box.formState, {}) },
        '搜索',
      ),
  ]
  return fields
}
