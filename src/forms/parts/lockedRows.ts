import { watch } from 'vue'
import { toast } from '../../platform/dialogs'
import type { Form } from '../engine'

/** An `onLoad` hook: shows the "save first" hint when the user switches to the first list while it is locked. */
export function hintAtLockedRows(
  form: Pick<Form, 'tab' | 'isNew' | 'locked' | 'labels'> & { lists: object },
) {
  const [first] = Object.keys(form.lists)
  watch(form.tab, (name) => {
    if (name === first && !form.isNew.value && form.locked.value.rows) toast(form.labels.notYet)
  })
}
