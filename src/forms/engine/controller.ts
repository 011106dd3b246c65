import { rowOf, rowsOf, type Row } from '../../core/api/answers'
import { answerOf } from '../../core/api/apiClient'
import type { Outcome } from '../../core/api/transport'
import type { FormContext } from './adapter'

/** The reading of a record that may come with its lists, as a first-generation controller sends it. */
export function useController(
  { record, assign }: Pick<FormContext, 'record' | 'assign'>,
  key: string,
  ask: () => Promise<Outcome>,
) {
  /** The record as it was read, less the lists that have been handed out. */
  let loaded: Row = {}

  async function fetch(asked = ask()) {
    const answer = await answerOf(await asked, { prefer: 'errorMsgTxt' })
    return answer && rowOf(answer)
  }

  return {
    ask,
    async readRecord(asked?: Promise<Outcome>) {
      const row = await fetch(asked)
      loaded = { ...row }
      assign(
        loaded,
        Object.keys(record).filter((name) => name !== key),
      )
      return row !== undefined
    },
    async embedded(list: string, anew: boolean) {
      const row = list in loaded ? loaded : anew ? await fetch() : undefined
      const rows = row && rowsOf(row[list])
      delete loaded[list]
      return rows
    },
  }
}
