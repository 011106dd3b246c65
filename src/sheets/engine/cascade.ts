/*
 * Builds drop-downs in which each choice narrows the ones below. One request covers the dictionary
 * kinds of all levels, and each level filters the shared rows by the one or two choices above it.
 * A new choice also fills in the level below, from rows that have already been fetched.
 */
import type { Row } from '../../core/api/answers'
import { xPost } from '../../core/sheets/access'
import { acceptedRows } from '../../core/api/transport'
import { isSameValue, isEmpty } from '../../core/utils/values'
import type { Field } from '../../fields'
import type { Page } from '../../pages/pages'
import { alert } from '../../platform/dialogs'
import { companionOf } from './binding'
import { select } from './select'
import { dictionaryEntries, perPage, withAll } from './sources'

async function getdatabydics(class_kinds: readonly string[]): Promise<Row[]> {
  const outcome = await xPost('bb_getdic_querybyparm_url', { class_kinds })
  if (outcome.is === 'refused') await alert('获取字典数据失败')
  return acceptedRows(outcome)
}

/** Cascading drop-downs: each offers the dictionary entries that match the choices above it. */
export function qel_dicselect_on_select<Name extends string>(
  levels: Record<Name, readonly [label: string, kind: string]>,
  nameAsValue = false,
) {
  const names = Object.keys(levels) as Name[]
  const kinds = names.map((name) => levels[name][1])
  // extraValues is synchronous and can't await fetch, so the finished rows are kept here as well.
  // Weak keys let a discarded page be freed.
  const fetched = new WeakMap<Page, Row[]>()
  const fetch = perPage(() => getdatabydics(kinds))

  function entries(level: number, record: Row, rows: Row[] = []) {
    // At level 2, above is the choice at level 1 and further the one at level 0. At level 1
    // further is undefined and is not compared.
    const [above, further] = [1, 2].map((up) => record[names[level - up] ?? ''])
    const belongs = ({ attch_vle1, attch_vle2 }: Row) =>
      !level ||
      (!isEmpty(above) &&
        isSameValue(attch_vle1, above) &&
        (isEmpty(further) || isSameValue(attch_vle2, further)))
    return dictionaryEntries(
      rows.filter((row) => row.class_kind === kinds[level] && belongs(row)),
      nameAsValue,
    )
  }

  const selects = names.map((name, level) =>
    select(
      name,
      levels[name][0],
      async (formState) => {
        const rows = await fetch(formState)
        fetched.set(formState.page, rows)
        const found = entries(level, formState.record, rows)
        // Only the top level gets the extra entry for all, and only if it has entries.
        return level || !found.length ? found : withAll(found)
      },
      {
        dependsOn({ record }) {
          // The key holds all choices above, so a change at any of them alters it. The top level
          // has none and keeps the constant "[]".
          const above = names.slice(0, level).map((name) => record[name])
          return !above.some(isEmpty) && JSON.stringify(above)
        },
        // Preselects the next level's first entry and clears the deeper levels.
        extraValues({ value }, { record, page }) {
          // The record still holds the old choice, so the new value is laid over it. With three
          // levels, a change at the first sets the second to its first match and empties the
          // third; at the last level nothing is returned.
          const [first] = entries(level + 1, { ...record, [name]: value }, fetched.get(page))
          return Object.fromEntries(
            names.slice(level + 1).flatMap((below, at) => [
              [below, at ? '' : (first?.value ?? '')],
              [companionOf(below), at ? '' : (first?.text ?? '')],
            ]),
          )
        },
      },
    ),
  )
  return Object.assign({}, ...selects) as Record<Name | `${Name}_mc`, Field<string>>
}
