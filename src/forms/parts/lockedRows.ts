import { watch } from 'vue'
import { toast } from '../../platform/dialogs'
import type { Form } from '../engine'

/** An `opened` hook: the hint of a new request is also given on turning to the first list while its rows are closed. */
export function hintAtLockedRows(
  form: Pick<Form, 'tab' | 'isNew' | 'locked' | 'labels'> & { lists: object },
) {
  const [first] = Object.keys(form.lists)
  watch(form.tab, (name) => {
    if (name === first && !form.isNew.value && form.locked.value.rows) toast(form.labels.notYet)
  })
}
