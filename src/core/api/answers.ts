/** The response envelope that all of the firm's services use. */
export interface Answer {
  isSucceed?: unknown
  IsSucceed?: unknown
  issucceed?: unknown
  success?: unknown
  errorMsg?: string
  errorMsgTxt?: string
  errorCode?: number
  executedModel?: unknown
  executedAddion?: unknown
}

export type Row = Record<string, unknown>

export const isTrue = (flag: unknown) => flag === true || flag === 1

/** Whether a record, function, workflow or file-list request was accepted; services spell the flag differently. */
export const isAccepted = (answer: Answer) =>
  isTrue(answer.isSucceed) || isTrue(answer.IsSucceed) || isTrue(answer.issucceed)

/** The server's error message for a refusal. */
export function messageOf(answer: Answer, prefer: 'errorMsg' | 'errorMsgTxt' = 'errorMsg'): string {
  return String(answer[prefer] || answer.errorMsg || answer.errorMsgTxt || '服务器拒绝了此操作')
}

export const isRow = (value: unknown): value is Row =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** The single row of a response; undefined if there is none. */
export function rowOf(answer: Answer): Row | undefined {
  return isRow(answer.executedModel) ? answer.executedModel : undefined
}

/** The rows of a response, with or without the envelope. */
export function rowsOf<T = Row>(answer: unknown): T[] {
  const list = isRow(answer) ? answer.executedModel : answer
  return (Array.isArray(list) ? list.filter(isRow) : []) as T[]
}

/** Like `rowsOf`, but undefined if the response holds no list, so that it isn't mistaken for an empty one. */
export function listOf<T = Row>(answer: unknown): T[] | undefined {
  const list = isRow(answer) ? (answer.executedModel ?? []) : answer
  return Array.isArray(list) ? rowsOf<T>(list) : undefined
}

/** Server functions serialize NULL as `{ UnityType: 2 }`. */
export const withNulls = (row: Row): Row =>
  Object.fromEntries(
    Object.entries(row).map(([name, value]) => [name, isRow(value) && value.UnityType === 2 ? null : value]),
  )

/** The out parameters of a server procedure, which arrive as JSON text, as a row or as the first of some rows. */
export function outParameters(answer: Answer): Row {
  let found = answer.executedModel
  if (typeof found === 'string') {
    try {
      found = JSON.parse(found)
    } catch {
      return {}
    }
  }
  if (Array.isArray(found)) found = found[0]
  return isRow(found) ? found : {}
}

/** The key of an inserted row: the bare value, a field of the response, or a field of its first inserted row. */
export function newKeyOf(answer: Answer, key: string): string | number | undefined {
  const model = answer.executedModel
  const inserted = isRow(model) && Array.isArray(model.BuzData) ? (model.BuzData[0] as unknown) : model
  const found = isRow(inserted) ? inserted[key] : inserted
  return (typeof found === 'number' || typeof found === 'string') && found ? found : undefined
}
