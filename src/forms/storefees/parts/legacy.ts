import {
  textarea,
  controllerRows,
  legacyHeaderChecksInNewWords,
  rowList,
  takeUsersPosts,
  type Fields,
} from '../../engine'
import { bankAccount, bankRequired, shop, shopRequired } from './fields'
import { productLines, sales } from './lines'

/** The legacy cash-outs share the terminal fee table, but each has its own controller. */

const [key, lineKey] = ['oa_xs_zdfee_id', 'oa_xs_zdfee_dtl_id']

export const payee = { ...shop(true), ...bankAccount() }

export const payeeChecks = [...legacyHeaderChecksInNewWords, shopRequired, ...bankRequired] as const

export const cashOut = (controller: string) => ({
  controller,
  members: { load: 'getdetail', add: 'SaveMainInfo', update: 'UpdateMainInfo' },
  key,
  removesFiles: 'Common/DelFile' as const,
  onLoad: takeUsersPosts,
  unsavedMessage: '请保存基本信息！',
})

/** The sales of each product, with the `fees` that they earn. */
export function feeLines(controller: string, fees: Fields) {
  const fields = { ...sales, ...fees, mx_memo: textarea('备注') }
  return rowList({
    ...productLines,
    table: 'oa_xs_zdfee_dtl',
    fields,
    store: controllerRows(controller, {
      parent: key,
      embedded: 'falist',
      add: ['addfaInfo'],
      update: ['updatefaInfo', [lineKey, key, ...Object.keys(fields)]],
      remove: ['delfaInfo', [lineKey]],
    }),
  })
}
