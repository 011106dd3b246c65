import { outParameters, type Row } from '../../core/answers'
import { answerOf } from '../../core/office'
import { functionCall, type Parameter } from '../../core/procedures'
import { during } from '../../platform/dialogs'
import type { Form } from '../engine'

/** A guard of the save: asks a server function whether another record stands for the same. Without its answer nothing is saved. */
export const noDuplicate =
  (
    url: 'funclistquery_url2' | 'funcnonequery_url',
    name: string,
    parameters: (record: Row) => readonly Parameter[],
  ) =>
  async ({ office, record }: Pick<Form, 'office' | 'record'>) => {
    const outcome = await during('保存中...', () =>
      office.newauth(url, functionCall(name, parameters(record))),
    )
    const answer = await answerOf(outcome, { first: 'errorMsgTxt' })
    return !answer || (Number(outParameters(answer).out_is) === 1 && '此数据已存在,请到我发起的界面查询')
  }
