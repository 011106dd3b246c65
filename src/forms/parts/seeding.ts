import { reactive } from 'vue'
import { deferErrors } from '../../core/api/networkErrors'
import { accepted } from '../../core/api/apiClient'
import { during } from '../../platform/dialogs'
import type { FollowUp, Form } from '../engine'

/** The new records whose rows are still to be made: not yet asked for, or asked for without an answer. */
const pending = reactive(new WeakMap<object, 'due' | 'unanswered'>())

/**
 * The hooks of a form whose server fills a list after the first save. It would add the rows again if it were
 * asked twice, so after a lost answer the list is read first. After a refusal rows can be added by hand.
 */
export function seeding(list: string, callOf: (form: Form) => object, { showsRefusal = true } = {}) {
  /** Nothing when the server doesn't tell. */
  const isSeeded = async ({ lists }: Form) => (await lists[list]?.load())?.some(Boolean)

  /** Tells whether the rows are known to be made. */
  async function seed(form: Form) {
    const { api, record } = form
    const wasSeeded = pending.get(record) === 'unanswered' && (await isSeeded(form))
    if (wasSeeded === undefined) return false
    const outcome = wasSeeded ? undefined : await api.newauth('funcnonequery_url', callOf(form))
    if (outcome?.is !== 'lost' || (await isSeeded(form))) pending.delete(record)
    else pending.set(record, 'unanswered')
    if (outcome?.is === 'refused' && showsRefusal) await accepted(outcome, { prefer: 'errorMsgTxt' })
    return outcome?.is !== 'refused' && !pending.has(record)
  }

  const afterSave: FollowUp = {
    isMissing: ({ record }) => pending.has(record),
    send: (form) => during('保存中...', () => deferErrors(() => seed(form))),
  }
  return {
    onSaved({ record, showList }: Pick<Form, 'record' | 'showList'>, wasNew: boolean) {
      if (!wasNew) return
      pending.set(record, 'due')
      showList(list)
    },
    afterSave,
  }
}
