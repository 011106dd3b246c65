import type { RowList } from '../../../rows/rowList'
import { choice, rowList, text, type Control } from '../../engine'

const accountKind = choice('帐号类型', {
  items: ['个人帐号', '对公帐号'],
  preselected: (row) => row.pub_pay_id && '个人帐号',
})

/** The control's id differs between a new row and a saved one. */
function renderAccountKind(control: Control) {
  const id = control.formState.record.pub_pay_id ? 'cellflagpicker' : 'flagpicker'
  return accountKind.render?.({ ...control, field: { ...control.field, control: id } })
}

/** The page that lists the bank accounts the user is paid into. */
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
        pay_flag: { ...accountKind, render: renderAccountKind },
        bank_kh_name: text('户名'),
        bank_kh_no: text('银行帐号', { keyboard: 'numeric' }),
      },
      store,
    }),
  },
  pages: { Apply: {} },
})
