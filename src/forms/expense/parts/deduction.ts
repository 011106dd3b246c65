/*
 * Builds a form section that saves a deducted amount and its note directly to the table named by
 * the caller.
 */
import { acceptedOrAlert } from '../../../core/api/apiClient'
import { textarea, number, type Section } from '../../engine'

/** The section for an amount deducted from a claim, with a note. */
export function deduction(TableName: string, control: string, note: string, keyName = 'BuzPKID'): Section {
  const fields = { deduct_je: number('扣款(元)'), use_memo: textarea(note) }
  return {
    title: '其它',
    control,
    fields,
    // The key column follows from the table name: oa_fee_wipe is updated by oa_fee_wipe_id.
    // keyName only renames the request property that carries the key's value.
    save: async ({ api, key }, values) =>
      acceptedOrAlert(
        await api.newauth('buzupdate_url', {
          TableName,
          PKFieldName: `${TableName}_id`,
          [keyName]: key(),
          BuzJSON: JSON.stringify({ deduct_je: values.deduct_je, use_memo: values.use_memo }),
        }),
        { prefer: 'errorMsgTxt' },
      ),
  }
}
