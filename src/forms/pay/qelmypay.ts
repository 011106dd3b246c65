/*
 * Shows the user's payment accounts, reading them through a server function and writing them
 * through the generic row store.
 */
import { rowsFrom } from '../../core/api/queries'
import { hidden, listForm, recordRows } from '../engine'
import { paymentAccounts } from './parts/accounts'

const accounts = recordRows({ parent: 'user_id', author: { NotSaveUserInfo: true } })

export default listForm({
  key: 'employeeNO',
  ...paymentAccounts((owner, list) => {
    // `del_flag` is only sent with a new account.
    const { add } = accounts(owner, { ...list, fields: { ...list.fields, del_flag: hidden(0) } })
    // `list` and `add` must follow the spread, or the store's own versions would replace them.
    return {
      ...accounts(owner, list),
      list: () =>
        rowsFrom(owner.api, 'funclistquery_url2', 'getmypayinfo', [['in_user_no', 'varchar', owner.key()]]),
      add: (row) => add({ ...row, del_flag: 0 }),
    }
  }),
})
