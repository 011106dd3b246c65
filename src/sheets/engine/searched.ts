import { h } from 'vue'
import type { Row } from '../../core/answers'
import { OpenPage } from '../../core/sheetoffice'
import Box from '../../fields/Box.vue'
import { field, type Control, type FieldOptions } from '../../fields/field'

interface Search {
  /** The page of a grid picker. */
  picker: string
  title: string
  /** The fields that the chosen row sets. */
  takes(row: Row): Row
}

/** A text that is chosen on a grid picker. */
export function searched(label: string, { picker, title, takes }: Search, options?: FieldOptions<string>) {
  function search({ name, filling }: Control) {
    const { page, record } = filling
    page.answers.initSearchFuncCallback = (text) =>
      filling.change(name, record[name], takes(JSON.parse(text)))
    const extras = { title, initSearchFunc: 'initSearchFuncCallback', muliCheck: false }
    OpenPage(page, `../jqselector/${picker}`, page.path.split('/').at(-1), extras)
  }

  function draw(control: Control) {
    if (control.closed) return h(Box, { control, mode: 'read' })
    const onClick = () => search(control)
    return [
      h(Box, { control, mode: 'tapped', onClick }),
      h('button', { class: 'beside', id: `${control.field.control}_search`, onClick }, '选择'),
    ]
  }
  return field(label, '', { draw }, options)
}
