import { rowsOf, type Row } from '../../../core/answers'
import { sumOf } from '../../../core/money'
import { silently } from '../../../core/networkErrors'
import { answerOf } from '../../../core/office'
import { functionCall, spelt } from '../../../core/procedures'
import { isEmpty } from '../../../core/values'
import { alert, during } from '../../../platform/dialogs'
import type { KeyedList } from '../../../rows/rowlist'
import { recordRows, type RowOwner } from '../../engine'

/** What the applicant's post may spend on expanding its market in the chosen period. */

type Request = Pick<RowOwner, 'page' | 'office' | 'record'>

/** The newest query of each record; the answers to older ones are dropped. */
const queries = new WeakMap<Row, Promise<unknown>>()

function figuresOf({ fee_je = '', apply_jee = '', sp_je = '' }: Row) {
  const rest_fee = isEmpty(fee_je) ? '' : sumOf(fee_je, -Number(apply_jee))
  return { fee_je, apply_jee, sp_je, rest_fee }
}

export function loadQuota({ page, office, record }: Request) {
  const int = spelt(page.set === 'views_wf2' ? 'int ' : 'integer ')
  const call = functionCall('getcwfeemarketingbymanid', [
    ['in_dep_station_id', spelt('interger'), record.employeeStationID],
    ['in_cw_period_id', int, record.period_id],
    ['in_oa_fee_marketing_id', int, 0],
  ])
  const query: Promise<unknown> = office.newauth('funclistquery_url', call).then(async (outcome) => {
    const answer = queries.get(record) === query && (await answerOf(outcome))
    if (!answer) return
    const [quota] = rowsOf(answer)
    if (quota) Object.assign(record, figuresOf(quota))
    else void alert(`${record.period_name}无可用费用`)
  })
  queries.set(record, query)
}

/** The figures of one period must never be shown or saved under another. */
export function changeQuota(request: Request) {
  Object.assign(request.record, figuresOf({}))
  loadQuota(request)
}

/** A save stores the figures, so it waits for those that are on their way. */
export async function awaitQuota({ record }: Request) {
  await during('保存中...', async () => queries.get(record))
  return false
}

/** Lines that count against the quota, which is read again after each change. */
export function quotaRows(owner: RowOwner, list: KeyedList) {
  const store = recordRows({ parent: 'oa_fee_marketing_id' })(owner, list)
  const thenReload =
    <Result>(write: (row: Row) => Promise<Result>) =>
    async (row: Row) => {
      const result = await write(row)
      // A write that seems to have failed may have arrived, and has shown its error already.
      if (result) loadQuota(owner)
      else silently(() => loadQuota(owner))
      return result
    }
  return {
    ...store,
    add: thenReload(store.add),
    update: thenReload(store.update),
    remove: thenReload(store.remove),
  }
}
