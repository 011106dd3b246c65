import { watch } from 'vue'
import { toast } from '../../platform/dialogs'
import { hasEnded } from '../../workflow/model'
import type { Form } from '../engine'

/** An `onLoad` hook: shows the "save first" hint when the user switches to the first list while a save would open it. */
export function hintAtLockedRows(
  form: Pick<Form, 'tab' | 'isNew' | 'locked' | 'labels' | 'flow'> & { lists: object },
) {
  const [first] = Object.keys(form.lists)
  watch(form.tab, (name) => {
    const opensOnSave = form.locked.value.rows && !hasEnded(form.flow?.status() ?? '')
    if (name === first && !form.isNew.value && opensOnSave) toast(form.labels.notYet)
  })
}
