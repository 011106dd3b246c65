import { rowsFrom } from '../../core/queries'
import { kept, listForm, recordRows } from '../engine'
import { paymentAccounts } from './parts/accounts'

const accounts = recordRows({ parent: 'user_id', author: { NotSaveUserInfo: true } })

export default listForm({
  key: 'employeeNO',
  ...paymentAccounts((owner, list) => {
    // Only a new account carries the deletion mark.
    const { add } = accounts(owner, { ...list, fields: { ...list.fields, del_flag: kept(0) } })
    return {
      ...accounts(owner, list),
      list: () =>
        rowsFrom(owner.office, 'funclistquery_url2', 'getmypayinfo', [
          ['in_user_no', 'varchar', owner.key()],
        ]),
      add: (row) => add({ ...row, del_flag: 0 }),
    }
  }),
})
