import { watch } from 'vue'
import { toast } from '../../platform/dialogs'
import type { Form } from '../engine'

/** An `opened` hook: the hint of a new request is also given on turning to the first list while its rows are closed. */
export function hintAtClosedRows(form: Pick<Form, 'tab' | 'isNew' | 'closed' | 'words'> & { lists: object }) {
  const [first] = Object.keys(form.lists)
  watch(form.tab, (name) => {
    if (name === first && !form.isNew.value && form.closed.value.rows) toast(form.words.notYet)
  })
}
