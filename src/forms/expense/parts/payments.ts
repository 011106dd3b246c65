import { textarea, date, number, text } from '../../engine'

/** A claim belongs to a department or to a person. */
export const owners = ['部门', '个人']

/** How and to whom the money of a claim is paid. */
export const payment = {
  pay_flag: text('支付方式'),
  bank_name: text('开户银行'),
  bank_kh_no: text('开户银行帐号', { keyboard: 'tel' }),
  bank_kh_name: text('开户名'),
  pay_je: number('报销数量(元)'),
  pay_rq: date('支付日期'),
  pay_memo: textarea('备注'),
}
