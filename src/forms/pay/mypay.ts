/*
 * Lists the current user's own payment accounts, with `paymentAccounts` supplying the page and
 * controller calls storing its rows. The user's id is the key of the record.
 */
import { getMyInfo } from '../../core/legacy/server'
import { controllerRows, hiddenKey, listForm } from '../engine'
import { paymentAccounts } from './parts/accounts'

const columns = ['pub_pay_id', 'user_id', 'pay_flag', 'bank_name', 'bank_kh_name', 'bank_kh_no']

export default listForm({
  key: 'userID',
  async loadInitial() {
    // Without user info the falsy result is passed on, so no record is made up.
    const user = await getMyInfo()
    return user && { userID: user.userID }
  },
  ...paymentAccounts(
    controllerRows('mypay', {
      parent: 'user_id',
      list: ['GetMyPayInfo', () => ({})],
      add: ['addSubInfo', (row) => ({ ...row, userID: row.user_id })],
      update: ['updateSubInfo', columns],
      remove: ['delSubInfo', ['pub_pay_id']],
    }),
  ),
  fields: { userID: hiddenKey() },
})
