/*
 * Searches accounts by holder and number, with both search fields used as `Contains` conditions of
 * one table query.
 */
import { pickerPage, joinTexts } from '../engine/definition'
import { fromTable } from '../engine/sources'

/** Payees' bank accounts (开户银行). */
export default pickerPage({
  title: '选择收款账户',
  rows: {
    qelselect: fromTable('pub_employee_pay', ({ bank_kh_name, bank_kh_no }) => [
      ['bank_kh_name', 'Contains', bank_kh_name, 'varchar'],
      ['bank_kh_no', 'Contains', bank_kh_no, 'varchar'],
    ]),
  },
  search: { bank_kh_name: '开户名', bank_kh_no: '账号' },
  lazy: true,
  text: ({ bank_kh_name }) => joinTexts(bank_kh_name),
  // Bank and number tell several accounts of one holder apart.
  note: ({ bank_name, bank_kh_no }) => joinTexts(bank_name, bank_kh_no),
  required: '请选择人员！',
  callback: 'khyhCallBack',
})
