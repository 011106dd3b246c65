/*
 * Lists and edits the bank accounts of the requesting employee, all in one table. The function and
 * the legacy page read through the same filter on the employee number. Changing or deleting a row
 * starts with ownRow, which refuses rows of other employees.
 */
import { serverFunction, type Functions } from '../../server/functions/function'
import { modelService, type LegacyCall, type LegacyService } from '../../server/legacy/call'
import { refuse } from '../../server/responses'
import { id, object, text } from '../../server/schema'
import { service } from '../../server/service'
import { select, type Row } from '../../server/tables'
import { ownRow } from './owned'

const [table, key] = ['pub_employee_pay', 'pub_pay_id']

/**
 * An account is tied to the employee number, not to the numeric id, and a row with del_flag set is
 * left out.
 */
const accountsOf = ({ tables, user }: LegacyCall) =>
  tables.rows(table).filter(({ user_id, del_flag }) => user_id === user.employee_no && !del_flag)

export const accountFunctions: Functions = {
  getmypayinfo: serverFunction({ in_user_no: 'varchar' }, ({ in_user_no }, call) =>
    in_user_no === call.user.employee_no ? accountsOf(call) : refuse('只能查询本人的帐号'),
  ),
}

const account = {
  pub_pay_id: id,
  user_id: text,
  pay_flag: text,
  bank_name: text,
  bank_kh_name: text,
  bank_kh_no: text,
}

/**
 * Keeps four columns only, so a key or user_id in the request cannot replace that of the stored
 * row.
 */
const detailsOf = (sent: Row) => select([sent], 'pay_flag bank_name bank_kh_name bank_kh_no')[0]

/** An account belongs to whoever sends it, whatever the page says. */
export const accountServices: Record<string, LegacyService> = {
  'mypay/GetMyPayInfo': service(object({}), (_, call: LegacyCall) => accountsOf(call)),
  'mypay/addSubInfo': modelService(object({ ...account, userID: text }), (values, { tables, user }) => ({
    [key]: tables.insert(table, key, { ...detailsOf(values), user_id: user.employee_no, del_flag: 0 })[key],
  })),
  'mypay/updateSubInfo': modelService(object(account), (values, call) => {
    Object.assign(ownRow(call, table, key, values.pub_pay_id), detailsOf(values))
  }),
  'mypay/delSubInfo': modelService(object({ pub_pay_id: id }), ({ pub_pay_id }, call) => {
    // Called for its refusal alone, so it has to come before the removal.
    ownRow(call, table, key, pub_pay_id)
    call.tables.remove(table, key, pub_pay_id)
  }),
}
