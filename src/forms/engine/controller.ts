import { rowOf, rowsOf, type Row } from '../../core/api/answers'
import { answerOrAlert } from '../../core/api/apiClient'
import type { Outcome } from '../../core/api/transport'
import type { FormContext } from './adapter'

/** Loads a record whose response may embed its row lists, as those of legacy controllers do. */
export function useController(
  { record, assign }: Pick<FormContext, 'record' | 'assign'>,
  key: string,
  request: () => Promise<Outcome>,
) {
  /** The loaded record, minus the lists that `embedded` has already returned. */
  let loaded: Row = {}

  async function fetch(response = request()) {
    const answer = await answerOrAlert(await response, { prefer: 'errorMsgTxt' })
    return answer && rowOf(answer)
  }

  return {
    fetchRecord: request,
    async readRecord(response?: Promise<Outcome>) {
      const row = await fetch(response)
      loaded = { ...row }
      assign(
        loaded,
        Object.keys(record).filter((name) => name !== key),
      )
      return row !== undefined
    },
    async embedded(list: string, refetch: boolean) {
      const row = list in loaded ? loaded : refetch ? await fetch() : undefined
      const rows = row && rowsOf(row[list])
      delete loaded[list]
      return rows
    },
  }
}
