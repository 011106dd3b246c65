import { rowOf, type Row } from '../../../core/api/answers'
import { answerOrAlert } from '../../../core/api/apiClient'
import { workPeriod } from '../../../fields/shared'
import { during } from '../../../platform/dialogs'
import type { FollowUp, Form, RowOwner } from '../../engine'
import { noDuplicate } from '../../parts/duplicates'
import { proposeTitle } from '../../parts/title'

/** The work period of a sheet; choosing it also sets the plan type (plan_lx). */
export const periodFields = (options: Parameters<typeof workPeriod>[2]) =>
  workPeriod(
    '周期',
    { period_name: 'period_name', plan_period_id: 'period_id', plan_lx: 'period_lx' },
    { noKey: 0, ...options },
  )

/** An `onChange` hook: choosing the period sets the request's title. */
export function titleByPeriod({ record }: Pick<Form, 'record'>, field: string) {
  if (field === 'period_name')
    proposeTitle(record, `${record.employeeName}${record.plan_lx}(${record.period_name})`)
}

/** Allows one sheet per post and period. */
export const onePerPeriod = (name: string, keyParameter: string, type: 'int' | 'integer') =>
  noDuplicate('funclistquery_url2', name, (record) => [
    [keyParameter, type, record.buzPKID],
    ['in_dep_station_id', type, record.employeeStationID],
    ['in_period_id', type, record.plan_period_id],
  ])

/** The parent key for rows of the previous sheet, read from `column`. A post's first sheet has none. */
export const previousKey =
  (column: string) =>
  ({ record }: RowOwner) =>
    record[column] || ''

/**
 * The server sets the previous sheet's key when it starts the flow. The save counts as incomplete until
 * that key has loaded, so that a bad network never makes the review look empty.
 */
export function readsPreviousKey(column: string) {
  const followUp: FollowUp<Pick<Form, 'record' | 'store'>> = {
    isMissing: ({ record }) => record[column] === undefined,
    async send({ record, store }) {
      const outcome = await during('保存中...', async () => store.fetchRecord?.())
      const answer = outcome && (await answerOrAlert(outcome, { prefer: 'errorMsgTxt' }))
      const row = answer && rowOf(answer)
      if (row) record[column] = row[column] ?? 0
    },
  }
  function onSaved({ record }: { record: Row }, wasNew: boolean) {
    if (wasNew) record[column] = undefined
  }
  return { followUp, onSaved }
}
