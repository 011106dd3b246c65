import { rowOf, type Row } from '../../../core/api/answers'
import { answerOf } from '../../../core/api/apiClient'
import { workPeriod } from '../../../fields/shared'
import { during } from '../../../platform/dialogs'
import type { FollowUp, Form, RowOwner } from '../../engine'
import { noDuplicate } from '../../parts/duplicates'

/** The work period of a sheet, with the type of plan (plan_lx) that is written for it. */
export const periodFields = (options: Parameters<typeof workPeriod>[2]) =>
  workPeriod(
    '周期',
    { period_name: 'period_name', plan_period_id: 'period_id', plan_lx: 'period_lx' },
    { noKey: 0, ...options },
  )

/** A `changed` hook: choosing the period names the request. */
export function titleByPeriod({ record }: Pick<Form, 'record'>, field: string) {
  if (field === 'period_name')
    record.flow_title = `${record.employeeName}${record.plan_lx}(${record.period_name})`
}

/** A post has one sheet for a period. */
export const onePerPeriod = (name: string, keyParameter: string, type: 'int' | 'integer') =>
  noDuplicate('funclistquery_url2', name, (record) => [
    [keyParameter, type, record.buzPKID],
    ['in_dep_station_id', type, record.employeeStationID],
    ['in_period_id', type, record.plan_period_id],
  ])

/** For rows that hang on the previous sheet, whose key stands in `column`. The first sheet of a post has none. */
export const previousKey =
  (column: string) =>
  ({ record }: RowOwner) =>
    record[column] || ''

/**
 * The server names the previous sheet when it starts the flow. Until that key has been read the save is
 * unfinished, so that a bad network never makes the review look empty.
 */
export function readsPreviousKey(column: string) {
  const afterSave: FollowUp<Pick<Form, 'record' | 'store'>> = {
    isMissing: ({ record }) => record[column] === undefined,
    async send({ record, store }) {
      const outcome = await during('保存中...', async () => store.ask?.())
      const answer = outcome && (await answerOf(outcome, { prefer: 'errorMsgTxt' }))
      const row = answer && rowOf(answer)
      if (row) record[column] = row[column] ?? 0
    },
  }
  function onSaved({ record }: { record: Row }, wasNew: boolean) {
    if (wasNew) record[column] = undefined
  }
  return { afterSave, onSaved }
}
