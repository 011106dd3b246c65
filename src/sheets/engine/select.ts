import type { PickerItem } from '../../core/lookups'
import { textOf } from '../../core/values'
import { choice, kept, type Control, type Field, type Filling } from '../../fields'
import type { ChoiceOptions } from '../../fields/choice'
import { companionOf, type GridField } from './binding'
import { placeholder, type Source } from './sources'

export interface SelectOptions extends Omit<
  ChoiceOptions,
  'rows' | 'sets' | 'keepsText' | 'clearable' | 'initial'
> {
  /** The entry that a new record begins with. */
  initial?: PickerItem
  /** Whether each choice adds an entry or takes it away again. Values and texts are kept joined by commas. */
  several?: boolean
  /** For several choices: whether a stored sheet offers just the entries that it was saved with. */
  load_data_byctrid?: boolean
  /** What a grid sends while nothing is chosen. */
  emptyValue?: string
  /** What else a choice sets. */
  besides?(chosen: PickerItem, filling: Filling): Record<string, unknown>
}

/** Several values are stored joined by commas, or as a JSON list. */
export const listIn = (stored: unknown): string[] =>
  textOf(stored)
    .replace(/^\[(.*)]$/s, (_, inner: string) => inner.replace(/["\s]/g, ''))
    .split(',')
    .filter(Boolean)

/** A drop-down: the value of the chosen entry, and its text in the companion field. */
export function select<Name extends string>(
  name: Name,
  label: string,
  rows: Source | readonly PickerItem[],
  { initial, several, load_data_byctrid, emptyValue = '', besides, ...options }: SelectOptions = {},
) {
  const companion = companionOf(name)

  async function storedEntries(filling: Filling) {
    const { page, record } = filling
    if (!page.extras.ins) return typeof rows === 'function' ? rows(filling) : rows
    const texts = textOf(record[companion]).split(',')
    return listIn(record[name]).map((value, at) => ({ value, text: texts[at] ?? '' }))
  }

  const single = choice(label, {
    ...options,
    rows: load_data_byctrid ? storedEntries : rows,
    clearable: true,
    initial: textOf(initial?.value),
    sets: ({ text }) => ({ text }),
  })

  function toggled({ text, value }: PickerItem, { record }: Filling): PickerItem {
    if (text === placeholder.text) return { text: '', value: '' }
    const [values, texts] = [listIn(record[name]), listIn(record[companion])]
    const at = values.indexOf(String(value))
    const changed = (list: string[], entry: unknown) =>
      (at < 0 ? [...list, entry] : list.filter((_, index) => index !== at)).join(',')
    return { value: changed(values, value), text: changed(texts, text) }
  }

  function draw(control: Control) {
    const { filling } = control
    const change: Filling['change'] = (_, value, others) => {
      const entry = { value: textOf(value), text: textOf(others?.text) }
      const chosen = several ? toggled(entry, filling) : entry
      filling.change(name, chosen.value, { [companion]: chosen.text, ...besides?.(chosen, filling) })
    }
    return single.draw?.({ ...control, filling: { ...filling, change } })
  }

  // The stored text needs no list, and stays when its entry is no longer offered.
  const reads: Field['reads'] = (value, filling) => {
    const text = textOf(filling.record[companion]) || (single.reads?.(value, filling) ?? '')
    return text === placeholder.text ? '' : text
  }

  const sends = several ? listIn : (value: unknown) => textOf(value) || emptyValue
  const field: GridField<string> = { ...single, draw, reads, sends }
  return { [name]: field, [companion]: kept(initial?.text ?? '') } as Record<
    Name | `${Name}_mc`,
    Field<string>
  >
}
