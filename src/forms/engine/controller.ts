import { rowOf, rowsOf, type Row } from '../../core/answers'
import { answerOf } from '../../core/office'
import type { Outcome } from '../../core/transport'
import type { Basis } from './keeping'

/** The reading of a record that may come with its lists, as a first-generation controller sends it. */
export function useController(
  { record, take }: Pick<Basis, 'record' | 'take'>,
  key: string,
  ask: () => Promise<Outcome>,
) {
  /** The record as it was read, less the lists that have been handed out. */
  let loaded: Row = {}

  async function fetch(asked = ask()) {
    const answer = await answerOf(await asked, { first: 'errorMsgTxt' })
    return answer && rowOf(answer)
  }

  return {
    ask,
    async readRecord(asked?: Promise<Outcome>) {
      const row = await fetch(asked)
      loaded = { ...row }
      take(
        loaded,
        Object.keys(record).filter((name) => name !== key),
      )
      return row !== undefined
    },
    async brought(list: string, anew: boolean) {
      const row = list in loaded ? loaded : anew ? await fetch() : undefined
      const rows = row && rowsOf(row[list])
      delete loaded[list]
      return rows
    },
  }
}
