import { accepted } from '../../../core/api/apiClient'
import type { Outcome } from '../../../core/api/transport'
import { alert } from '../../../platform/dialogs'
import { textarea, number, type Section } from '../../engine'

export async function isSaved(outcome: Outcome) {
  if (outcome.is === 'accepted') void alert('保存成功')
  return accepted(outcome, { prefer: 'errorMsgTxt' })
}

/** The section for an amount deducted from a claim, with a note. */
export function deduction(TableName: string, control: string, note: string, keyName = 'BuzPKID'): Section {
  const fields = { deduct_je: number('扣款(元)'), use_memo: textarea(note) }
  return {
    title: '其它',
    control,
    fields,
    save: async ({ api, key }, values) =>
      isSaved(
        await api.newauth('buzupdate_url', {
          TableName,
          PKFieldName: `${TableName}_id`,
          [keyName]: key(),
          BuzJSON: JSON.stringify({ deduct_je: values.deduct_je, use_memo: values.use_memo }),
        }),
      ),
  }
}
