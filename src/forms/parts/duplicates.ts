import { outParameters, type Row } from '../../core/api/answers'
import { answerOrAlert } from '../../core/api/apiClient'
import { functionCall, type Parameter } from '../../core/api/procedures'
import { during } from '../../platform/dialogs'
import { blocked, type Form } from '../engine'

/** The last query that passed, per record. */
const passed = new WeakMap<Row, string>()

/** A save guard that checks for a duplicate record with a server function. A failed check also blocks the save. */
export const noDuplicate =
  (
    url: 'funclistquery_url2' | 'funcnonequery_url',
    name: string,
    parameters: (record: Row) => readonly Parameter[],
    message = '此数据已存在,请到我发起的界面查询',
  ) =>
  async ({ api, record, isNew }: Pick<Form, 'api' | 'record' | 'isNew'>) => {
    const call = functionCall(name, parameters(record))
    const outcome = await during('保存中...', () => api.newauth(url, call))
    const answer = await answerOrAlert(outcome, { prefer: 'errorMsgTxt' })
    if (!answer) return blocked
    const query = JSON.stringify(call)
    // A match that appears after an unconfirmed first save is this very record, which the save will find.
    const isOwn = isNew.value && passed.get(record) === query
    if (Number(outParameters(answer).out_is) === 1 && !isOwn) return message
    passed.set(record, query)
  }
