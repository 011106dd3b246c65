import { h } from 'vue'
import type { Row } from '../../core/api/answers'
import { OpenPage } from '../../core/sheets/sheetApi'
import { assertComplete } from '../../fields/assertions'
import Box from '../../fields/Box.vue'
import { field, type Control, type FieldOptions } from '../../fields/field'

interface Search {
  /** The page of a grid picker. */
  picker: string
  title: string
  /** Maps the chosen row to field values. */
  toValues(row: Row, record: Row): Row
}

/** A text field whose value is chosen on a grid picker. */
export function searchField(
  label: string,
  { picker, title, toValues }: Search,
  options?: FieldOptions<string>,
) {
  function search({ name, formState }: Control) {
    const { page, record } = formState
    page.answers.initSearchFuncCallback = (text) => {
      const values = toValues(JSON.parse(text), record)
      assertComplete(record, Object.keys(values))
      if (import.meta.env.DEV && Object.values(values).includes(undefined))
        throw new Error(`The chosen row lacks a column: ${text}`)
      formState.setValue(name, record[name], values)
    }
    const extras = { title, initSearchFunc: 'initSearchFuncCallback', muliCheck: false }
    OpenPage(page, `../jqselector/${picker}`, page.path.split('/').at(-1), extras)
  }

  function render(control: Control) {
    if (control.readonly) return h(Box, { control, mode: 'read' })
    const onClick = () => search(control)
    return [
      h(Box, { control, mode: 'tapped', onClick }),
      h('button', { class: 'beside', id: `${control.field.control}_search`, onClick }, '选择'),
    ]
  }
  return field(label, '', { render }, options)
}
