import { accepted } from '../../../core/office'
import { alert } from '../../../platform/dialogs'
import type { Section } from '../../engine/definition'
import { area, number, savedValues } from '../../engine/fields'

/** What is withheld from a claim, with a note. */
export function deduction(TableName: string, control: string, note: string, keyName = 'BuzPKID'): Section {
  const fields = { deduct_je: number('扣款(元)'), use_memo: area(note) }
  return {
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
  }
}
