import { ref, shallowRef } from 'vue'
import type { Row } from '../../core/api/answers'
import { isEmpty, isSameValue, textOf } from '../../core/utils/values'
import { recalculate } from '../../fields/computed'
import type { ValidationError } from '../../fields/checks'
import { isLoaded, valuesOf, type Fields } from '../../fields/field'
import type { Period } from '../../fields/formState'

/** The fields that another editor has changed. A save would overwrite the `conflicts`. */
export interface ConcurrentEdits {
  row: Row
  merged: string[]
  conflicts: string[]
}

/** Tracks the last known server copy of a record, to detect the user's changes and concurrent edits. */
export function useStored(
  record: Row,
  ownFields: Fields,
  periods: readonly Period[],
  derive: (name: string) => unknown,
) {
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

  /** Applies loaded values. A null becomes an empty string for the controls. */
  function assign(row: Row, names: readonly string[] = loadedNames) {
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

  /** Fields that only make sense together: the two ends of a period, a result and its operands, a choice. */
  const groups = () => [
    ...periods,
    ...Object.entries(ownFields).flatMap(([name, { computed }]) =>
      computed ? [[name, ...computed.from]] : [],
    ),
    ...choices.values(),
  ]

  /** Puts fields, and those that belong to them, back to their stored values. Returns the values that they had. */
  function revert(names: readonly string[]): Row {
    const reverted = new Set(names)
    // The set grows while it is walked, since a field can belong to several groups.
    for (const name of reverted)
      for (const group of groups()) if (group.includes(name)) for (const other of group) reverted.add(other)
    const entered = valuesOf(record, [...reverted])
    for (const name of reverted) record[name] = stored.value[name] ?? ''
    return entered
  }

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
    recalculate: (changed: readonly string[], isNew: boolean) =>
      recalculate(ownFields, record, isNew ? undefined : stored.value, changed),
    isDirty: (names: readonly string[]) => isTouched.value && names.some(isChanged),

    /**
     * Runs `save` without those of the named changes that cause new errors, so that nothing stored gets worse. The
     * user's input stays on the page.
     */
    async withoutErrors(
      names: readonly string[],
      errorsIn: () => ValidationError[],
      save: () => Promise<boolean>,
    ) {
      if (!isTouched.value) return save()
      const errors = () => errorsIn().map(({ field, message }) => ({ field, text: `${field}: ${message}` }))
      const entered = revert(names)
      const known = new Set(errors().map(({ text }) => text))
      Object.assign(record, entered)
      const newErrors = () => errors().filter(({ text }) => !known.has(text))
      // A date before the start of its period was emptied when it was chosen.
      const refused = periods.flat().filter((name) => isEmpty(record[name]) && isChanged(name))
      const wrong = revert([...refused, ...newErrors().flatMap(({ field }) => field ?? [])])
      // What remains concerns the whole record, or a field that another one has made necessary.
      const others = newErrors().length ? revert(names) : {}
      const isSaved = await save()
      Object.assign(record, others, wrong)
      isTouched.value ||= Object.keys({ ...others, ...wrong }).some(isChanged)
      return isSaved
    },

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
      const [conflicts, merged] = [theirs.filter(isEdited), theirs.filter((name) => !isEdited(name))]
      assign(row, merged)
      // What follows from their changes alone they have calculated themselves.
      recalculate(ownFields, record, stored.value, Object.keys(ownFields).filter(isChanged))
      for (const name of theirs) if (fields[name]?.is !== 'display') derive(name)
      return { row, merged, conflicts }
    },
  }
}
