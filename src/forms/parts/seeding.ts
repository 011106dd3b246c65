import { reactive } from 'vue'
import { deferErrors } from '../../core/api/networkErrors'
import { acceptedOrAlert } from '../../core/api/apiClient'
import { during } from '../../platform/dialogs'
import type { FollowUp, Form } from '../engine'

/** New records whose rows have yet to be generated: not requested yet, or requested without a response. */
const pending = reactive(new WeakMap<object, 'due' | 'unanswered'>())

/**
 * Hooks for a form whose server generates a list's rows after the first save. The call is not idempotent, so
 * after a lost response the list is checked before retrying. After a refusal, rows can be added by hand.
 */
export function seeding(list: string, callOf: (form: Form) => object, { showsRefusal = true } = {}) {
  /** Undefined if the list could not be loaded. */
  const isSeeded = async ({ lists }: Form) => (await lists[list]?.load())?.some(Boolean)

  /** Returns whether the rows are known to exist. */
  async function seed(form: Form) {
    const { api, record } = form
    const wasSeeded = pending.get(record) === 'unanswered' && (await isSeeded(form))
    if (wasSeeded === undefined) return false
    const outcome = wasSeeded ? undefined : await api.newauth('funcnonequery_url', callOf(form))
    if (outcome?.is !== 'lost' || (await isSeeded(form))) pending.delete(record)
    else pending.set(record, 'unanswered')
    if (outcome?.is === 'refused' && showsRefusal) await acceptedOrAlert(outcome, { prefer: 'errorMsgTxt' })
    return outcome?.is !== 'refused' && !pending.has(record)
  }

  const followUp: FollowUp = {
    isMissing: ({ record }) => pending.has(record),
    send: (form) => during('保存中...', () => deferErrors(() => seed(form))),
  }
  return {
    onSaved({ record, showList }: Pick<Form, 'record' | 'showList'>, wasNew: boolean) {
      if (!wasNew) return
      pending.set(record, 'due')
      showList(list)
    },
    followUp,
  }
}
