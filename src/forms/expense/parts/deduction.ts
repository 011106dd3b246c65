import { accepted } from '../../../core/office'
import { alert } from '../../../platform/dialogs'
import type { Section } from '../../engine/definition'
import { area, number, savedValues } from '../../engine/fields'

const fields = { deduct_je: number('扣款'), use_memo: area('领款说明') }

/** What is withheld from a claim and how its money is received. */
export const deduction = (TableName: string, control: string, keyName = 'BuzPKID'): Section => ({
  title: '其它',
  control,
  fields,
  async save({ office, server, request }) {
    const outcome = await office.newauth('buzupdate_url', {
      TableName,
      PKFieldName: `${TableName}_id`,
      [keyName]: server.key(),
      BuzJSON: JSON.stringify(savedValues(fields, request)),
    })
    if (await accepted(outcome, { first: 'errorMsgTxt' })) await alert('保存成功')
  },
})
