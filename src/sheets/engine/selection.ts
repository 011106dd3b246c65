import { ref, type Ref } from 'vue'
import type { Rows } from '../../rows/rowList'

const selections = new WeakMap<Rows, Ref<string[]>>()

/** The selected rows of a grid. They are held by key, so that the selection survives a reload. */
export function selectionOf(list: Rows) {
  const keys = selections.get(list) ?? ref<string[]>([])
  selections.set(list, keys)
  const rows = () => list.items.value.filter((row) => keys.value.includes(String(row[list.definition.key])))
  return { keys, rows }
}
