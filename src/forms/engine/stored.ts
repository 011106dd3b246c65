import { ref, shallowRef } from 'vue'
import type { Row } from '../../core/api/answers'
import { isSameValue, textOf } from '../../core/utils/values'
import { recalculate } from '../../fields/computed'
import { isLoaded, valuesOf, type Fields } from '../../fields/field'

/** The fields that another editor has changed. A save would overwrite the `conflicts`. */
export interface ConcurrentEdits {
  row: Row
  merged: string[]
  conflicts: string[]
}

/** Tracks the last known server copy of a record, to detect the user's changes and concurrent edits. */
export function useStored(record: Row, ownFields: Fields, derive: (name: string) => unknown) {
  const stored = shallowRef<Row>({ ...record })
  /** Values from failed saves, which the server may have stored anyway. */
  const unconfirmed = shallowRef<Row[]>([])
  const possibleValues = (name: string) =>
    [stored.value, ...unconfirmed.value.filter((sent) => name in sent)].map((known) => known[name])
  /** Whether the user has edited anything. Values that the page fills in don't make the form dirty. */
  const isTouched = ref(false)
  /** Whether a field differs from its stored value. */
  const isChanged = (name: string) =>
    possibleValues(name).some((value) => textOf(value) !== textOf(record[name]))
  /** The fields that each of the user's choices has set, such as an employee with their department. */
  const choices = new Map<string, string[]>()
  /** A choice is merged as a whole: one editor's employee must not get the department of another's. */
  const isEdited = (name: string) =>
    isChanged(name) || [...choices.values()].some((names) => names.includes(name) && names.some(isChanged))
  /** The fields that were loaded since the last save began. */
  const readBack = new Set<string>()

  const parsed = (row: Row): Row =>
    Object.fromEntries(
      Object.entries(row).map(([name, value]) => [name, ownFields[name]?.parse?.(value) ?? value]),
    )

  const loadedNames = Object.keys(ownFields).filter((name) => isLoaded(ownFields[name]!))

  const nulls = Object.fromEntries(loadedNames.map((name) => [name, null]))

  /**
   * Applies loaded values. A null becomes an empty string for the controls. Without `names`, this is the whole record: a
   * column that the server leaves out is null, and must not keep the preset of a new record.
   */
  function assign(row: Row, names?: readonly string[]) {
    const values = parsed(names ? row : { ...nulls, ...row })
    const read = valuesOf(
      values,
      (names ?? loadedNames).filter((name) => name in values),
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
    isChanged,
    touch(name: string, others: readonly string[]) {
      isTouched.value = true
      choices.set(
        name,
        [name, ...others].filter((one) => ownFields[one]?.saved),
      )
    },
    assign,
    values,
    recalculate: (isNew: boolean, changed: readonly string[] = []) =>
      recalculate(ownFields, record, isNew ? undefined : stored.value, changed),
    isDirty: (names: readonly string[]) =>
      isTouched.value && names.some((name) => !ownFields[name]?.computed && isChanged(name)),

    /** Runs `save` and marks the named values as stored. Edits made in the meantime stay dirty. */
    async saving(names: readonly string[], save: () => Promise<boolean>) {
      const sent = valuesOf(values(), names)
      readBack.clear()
      const isSaved = await save()
      // Values loaded during the save are newer than those that were sent.
      const kept = names.filter((name) => !readBack.has(name))
      if (isSaved) stored.value = { ...stored.value, ...valuesOf(sent, kept) }
      const others = unconfirmed.value.filter((earlier) => !names.some((name) => name in earlier))
      unconfirmed.value = isSaved ? others : [...unconfirmed.value, sent]
      return isSaved
    },

    /** Takes over the concurrent edits in the server's current copy, except to fields that the user has edited. */
    merge(current: Row, fields: Fields): ConcurrentEdits {
      const row = parsed(current)
      const theirs = Object.keys(fields).filter(
        (name) =>
          fields[name] &&
          isLoaded(fields[name]) &&
          name in row &&
          ![...possibleValues(name), record[name]].some((value) =>
            (fields[name]?.equals ?? isSameValue)(row[name], value),
          ),
      )
      const isOwn = (name: string) => isEdited(name) && !ownFields[name]?.computed
      const [conflicts, merged] = [theirs.filter(isOwn), theirs.filter((name) => !isOwn(name))]
      assign(row, merged)
      // The other editor's results fit their operands. Only those that also depend on the user's changes are calculated.
      recalculate(ownFields, record, { ...stored.value, ...row }, theirs)
      for (const name of theirs) if (fields[name]?.is !== 'display') derive(name)
      return { row, merged, conflicts }
    },
  }
}
