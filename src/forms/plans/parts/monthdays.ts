import { reactive } from 'vue'
import type { Row } from '../../../core/answers'
import { formatDate } from '../../../core/dates'
import { functionCall } from '../../../core/procedures'
import { during } from '../../../platform/dialogs'
import type { FollowUp, Form } from '../../engine'

/** A month is kept as its first day. */
export const firstDay = ({ jh_date }: Row) => formatDate(String(jh_date), 'yyyy-MM-01')

/** The new plans whose day rows are still to be made: not yet asked for, or asked for without an answer. */
const awaited = reactive(new WeakMap<object, 'due' | 'doubted'>())

export const awaitDays = (plan: object) => awaited.set(plan, 'due')

/** Nothing when the server doesn't tell. */
const areMade = async ({ chanplist }: Form['lists']) => (await chanplist?.load())?.some(Boolean)

/** The server makes a row for each day of the month, and would make them again if it were asked twice. */
export const makeDays: FollowUp = {
  isMissing: ({ record }) => awaited.has(record),
  send: ({ office, key, record, lists }) =>
    during('保存中...', async () => {
      const wereMade = awaited.get(record) === 'doubted' && (await areMade(lists))
      if (wereMade === undefined) return
      const call = functionCall('pro_oa_sczbfjh', [
        ['in_id', 'integer', key()],
        ['period text', 'text', firstDay(record)],
      ])
      // After a refusal the plan goes on without them: its days can be added by hand.
      const isAnswered = wereMade || (await office.newauth('funcnonequery_url', call)).is !== 'lost'
      if (isAnswered || (await areMade(lists))) awaited.delete(record)
      else awaited.set(record, 'doubted')
    }),
}
