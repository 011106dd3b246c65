import { rowsOf, type Row } from '../../../core/api/answers'
import { subtract } from '../../../core/utils/money'
import { ignoreLost } from '../../../core/api/networkErrors'
import { answerOrAlert } from '../../../core/api/apiClient'
import { functionCall, rawType } from '../../../core/api/procedures'
import { isUnconfirmed } from '../../../core/api/transport'
import { isEmpty, textOf } from '../../../core/utils/values'
import { alert, during } from '../../../platform/dialogs'
import type { KeyedList } from '../../../rows/rowList'
import { recordRows, valuesOf, type RowOwner } from '../../engine'

/** The market expansion quota of the applicant's post in the chosen period. */

type Request = Pick<RowOwner, 'page' | 'api' | 'record'>

interface Query {
  /** The last known figures of each period, which must never be shown or saved under another. */
  figures: Map<string, Row>
  isLost: Promise<boolean>
}

/** The latest query of each record; responses to older ones are dropped. */
const queries = new WeakMap<Row, Query>()

function figuresOf({ fee_je = '', apply_jee = '', sp_je = '' }: Row) {
  const rest_fee = isEmpty(fee_je) ? '' : subtract(fee_je, apply_jee)
  // The request stores two of them under other names.
  return { fee_je, apply_jee, sp_je, rest_fee, sum_applied_fee: apply_jee, sum_approve_fee: sp_je }
}

export function loadQuota({ page, api, record }: Request) {
  const int = rawType(page.set === 'views_wf2' ? 'int ' : 'integer ')
  const call = functionCall('getcwfeemarketingbymanid', [
    ['in_dep_station_id', rawType('interger'), record.employeeStationID],
    ['in_cw_period_id', int, record.period_id],
    ['in_oa_fee_marketing_id', int, 0],
  ])
  const period = textOf(record.period_id)
  const unknown = figuresOf({})
  // The page opens with the figures of the stored request.
  const figures = queries.get(record)?.figures ?? new Map([[period, valuesOf(record, Object.keys(unknown))]])
  async function fetchQuota() {
    const outcome = await api.newauth('funclistquery_url', call)
    const answer = queries.get(record) === query && (await answerOrAlert(outcome))
    if (!answer) return isUnconfirmed(outcome)
    const [quota] = rowsOf(answer)
    if (quota) {
      figures.set(period, figuresOf(quota))
      Object.assign(record, figures.get(period))
    } else void alert(`${record.period_name}无可用费用`)
    return false
  }
  const query: Query = { figures, isLost: fetchQuota() }
  queries.set(record, query)
  Object.assign(record, figures.get(period) ?? unknown)
}

/** A save stores the figures, so it waits for a pending query and retries a lost one once. */
export async function awaitQuota(request: Request) {
  const { record } = request
  await during('保存中...', async () => {
    if (await queries.get(record)?.isLost) ignoreLost(() => loadQuota(request))
    await queries.get(record)?.isLost
  })
}

/** Lines that count against the quota, which is reloaded after each change. */
export function quotaRows(owner: RowOwner, list: KeyedList) {
  const store = recordRows({ parent: 'oa_fee_marketing_id' })(owner, list)
  const thenReload =
    <Result>(write: (row: Row) => Promise<Result>) =>
    async (row: Row) => {
      const result = await write(row)
      // A write that seems to have failed may have arrived, and has shown its error already.
      if (result) loadQuota(owner)
      else ignoreLost(() => loadQuota(owner))
      return result
    }
  return {
    ...store,
    add: thenReload(store.add),
    update: thenReload(store.update),
    remove: thenReload(store.remove),
  }
}
