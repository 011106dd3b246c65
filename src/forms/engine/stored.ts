import { ref, shallowRef } from 'vue'
import type { Row } from '../../core/api/answers'
import { isSameValue, textOf } from '../../core/utils/values'
import { valuesOf, labelOf, type Fields } from '../../fields/field'
import { confirm } from '../../platform/dialogs'

/** What the server holds of a record, as far as the page knows; and so what the user has changed. */
export function useStored(record: Row, ownFields: Fields, derive: (name: string) => unknown) {
  const stored = shallowRef<Row>({ ...record })
  /** What was sent without success, which the server may hold all the same. */
  const tried = shallowRef<Row[]>([])
  const mayHold = (name: string) =>
    [stored.value, ...tried.value.filter((sent) => name in sent)].map((known) => known[name])
  /** What the page fills in by itself is no work of the user's. */
  const isTouched = ref(false)
  const isChanged = (name: string) => mayHold(name).some((value) => textOf(value) !== textOf(record[name]))
  /** The names that were read since the last save began. */
  const readBack = new Set<string>()

  const parsed = (row: Row): Row =>
    Object.fromEntries(
      Object.entries(row).map(([name, value]) => [name, ownFields[name]?.parse?.(value) ?? value]),
    )

  /** Takes some values that were read. A control shows an empty text for a null. */
  function assign(row: Row, names: readonly string[]) {
    const read = valuesOf(
      parsed(row),
      names.filter((name) => name in row),
    )
    stored.value = { ...stored.value, ...read }
    for (const [name, value] of Object.entries(read)) {
      record[name] = value ?? ''
      readBack.add(name)
    }
  }

  const values = (): Row =>
    Object.fromEntries(
      Object.entries(record).map(([name, value]) => [
        name,
        value === '' && stored.value[name] === null ? null : value,
      ]),
    )

  return {
    isTouched,
    assign,
    values,
    isDirty: (names: readonly string[]) => isTouched.value && names.some(isChanged),

    /** Saves some values; what is typed meanwhile stays unsaved. */
    async saving(names: readonly string[], save: () => Promise<boolean>) {
      const sent = valuesOf(values(), names)
      readBack.clear()
      const isSaved = await save()
      // What was read back meanwhile is newer than what was sent.
      const kept = names.filter((name) => !readBack.has(name))
      if (isSaved) stored.value = { ...stored.value, ...valuesOf(sent, kept) }
      const others = tried.value.filter((earlier) => !names.some((name) => name in earlier))
      tried.value = isSaved ? others : [...tried.value, sent]
      return isSaved
    },

    /**
     * Takes over what others have changed since, and tells whether the user still wants to save what is `sent`
     * and, if anything was merged, whether the result `isValid`.
     */
    async reconcile(current: Row, fields: Fields, sent: readonly string[], isValid?: () => Promise<boolean>) {
      const row = parsed(current)
      const theirs = Object.keys(fields).filter(
        (name) =>
          fields[name]?.saved &&
          name in row &&
          ![...mayHold(name), record[name]].some((value) =>
            (fields[name]?.equals ?? isSameValue)(row[name], value),
          ),
      )
      const [both, taken] = [theirs.filter(isChanged), theirs.filter((name) => !isChanged(name))]
      assign(row, taken)
      for (const name of theirs) if (fields[name]?.is !== 'shown') derive(name)
      const said = (names: string[], words: (name: string) => string) =>
        names.flatMap((name) => {
          const field = fields[name]
          return sent.includes(name) && field?.label && field.is !== 'shown'
            ? `${labelOf(field)}：${words(name)}`
            : []
        })
      const lines = [
        ...said(taken, () => '已换成对方的内容'),
        ...said(both, (name) => `对方改为“${textOf(row[name])}”，保存将覆盖`),
      ]
      if (lines.length && !(await confirm(['单据已被他人修改', ...lines].join('\n'), '继续保存', '先看看')))
        return false
      return !theirs.length || (isValid?.() ?? true)
    },
  }
}
