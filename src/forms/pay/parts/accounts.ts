import type { RowList } from '../../../rows/rowlist'
import { choice, rowList, text } from '../../engine'

/** The page of the bank accounts to which the firm pays the user. */
export const paymentAccounts = (store: RowList['store']) => ({
  title: '常用支付方式',
  onePage: true,
  fields: {},
  lists: {
    paylist: rowList({
      title: '收款帐号',
      table: 'pub_employee_pay',
      key: 'pub_pay_id',
      fields: {
        bank_name: text('开户银行'),
        pay_flag: choice('帐号类型', { rows: ['个人帐号', '对公帐号'], control: 'flagpicker' }),
        bank_kh_name: text('户名'),
        bank_kh_no: text('银行帐号', { keys: 'numeric' }),
      },
      store,
    }),
  },
  pages: { Apply: {} },
})
