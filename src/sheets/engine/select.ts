import type { PickerItem } from '../../core/api/lookups'
import { textOf } from '../../core/utils/values'
import { choice, hidden, type Control, type Field, type FormState } from '../../fields'
import type { ChoiceOptions } from '../../fields/choice'
import { companionOf, type GridField } from './binding'
import { placeholder, type Source } from './sources'

export interface SelectOptions extends Omit<
  ChoiceOptions,
  'items' | 'toValues' | 'resets' | 'storesText' | 'clearable' | 'initial'
> {
  /** The entry preselected in a new record. */
  initial?: PickerItem
  /** Multi-select: each choice toggles an entry. Values and texts are stored comma-separated. */
  multiple?: boolean
  /** With `multiple`: whether a saved sheet offers only the entries that it was saved with. */
  load_data_byctrid?: boolean
  /** What a grid sends while nothing is chosen. */
  emptyValue?: string
  /** Other fields that a choice sets. */
  extraValues?(chosen: PickerItem, formState: FormState): Record<string, unknown>
}

/** A multi-select without a choice may be stored as this word. */
const none = '无'

/** Several values are stored joined by commas, or as a JSON list. */
export const listIn = (stored: unknown): string[] =>
  textOf(stored)
    .replace(/^\[(.*)]$/s, (_, inner: string) => inner.replace(/["\s]/g, ''))
    .split(',')
    .filter((value) => value && value !== none)

/** A drop-down: the value of the chosen entry, and its text in the companion field. */
export function select<Name extends string>(
  name: Name,
  label: string,
  rows: Source | readonly PickerItem[],
  { initial, multiple, load_data_byctrid, emptyValue = '', extraValues, ...options }: SelectOptions = {},
) {
  const companion = companionOf(name)

  async function storedEntries(formState: FormState) {
    const { page, record } = formState
    if (!page.extras.ins) return typeof rows === 'function' ? rows(formState) : rows
    const texts = textOf(record[companion]).split(',')
    return listIn(record[name]).map((value, at) => ({ value, text: texts[at] ?? '' }))
  }

  const single = choice(label, {
    ...options,
    items: load_data_byctrid ? storedEntries : rows,
    clearable: true,
    initial: textOf(initial?.value),
    toValues: ({ text }) => ({ text }),
  })

  function toggled({ text, value }: PickerItem, { record }: FormState): PickerItem {
    if (text === placeholder.text) return { text: '', value: '' }
    const [values, texts] = [listIn(record[name]), textOf(record[companion]).replace(/,$/, '')]
    const others = values.filter((other) => other !== String(value))
    // A text may hold commas itself, so the joined texts can't be split.
    return others.length < values.length
      ? { value: others.join(','), text: `,${texts},`.replace(`,${text},`, ',').slice(1, -1) }
      : { value: [...values, value].join(','), text: [texts, text].filter(Boolean).join(',') }
  }

  function render(control: Control) {
    const { formState } = control
    const setValue: FormState['setValue'] = (_, value, others) => {
      const entry = { value: textOf(value), text: textOf(others?.text) }
      const chosen = multiple ? toggled(entry, formState) : entry
      const { record } = formState
      // The same choice again must not reset what depends on it.
      const isSame = chosen.value === textOf(record[name]) && chosen.text === record[companion]
      formState.setValue(name, chosen.value, {
        [companion]: chosen.text,
        ...(!isSame && extraValues?.(chosen, formState)),
      })
    }
    return single.render?.({ ...control, formState: { ...formState, setValue } })
  }

  // The stored text needs no list, and stays when its entry is no longer offered.
  const format: Field['format'] = (value, formState) => {
    const text = textOf(formState.record[companion]) || (single.format?.(value, formState) ?? '')
    return text === placeholder.text ? '' : text
  }

  const serialize = (value: unknown) => {
    if (!multiple) return textOf(value) || emptyValue
    return value === none ? value : listIn(value)
  }
  const field: GridField<string> = { ...single, render, format, serialize }
  return { [name]: field, [companion]: hidden(initial?.text ?? '') } as Record<
    Name | `${Name}_mc`,
    Field<string>
  >
}
