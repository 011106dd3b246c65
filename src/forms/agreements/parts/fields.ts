import { textarea, date, group, hidden, hiddenKey, number, display, terminal, text } from '../../engine'

/** The fields of the agreement forms. Party A is the firm. */

const payment = '乙方以电汇或银行汇票等方式支付货款'

/** Every column of an agreement, so that a form sends back unchanged what it doesn't show. */
export const hiddenFields = (kind: string) => ({
  qy_class: hidden(kind),
  client_id: hiddenKey(0),
  client_name: hiddenKey(),
  client_address: hidden(''),
  client_fr: hidden(''),
  client_qy_man: hidden(''),
  client_jy_area: hidden(''),
  client_id1: hiddenKey(0),
  client_name1: hiddenKey(),
  client_address1: hidden(''),
  client_fr1: hidden(''),
  client_qy_man1: hidden(''),
  start_date: hidden(''),
  end_date: hidden(''),
  qy_rq: hidden(''),
  xs_zkl: hiddenKey(0),
  xs_zkl1: hiddenKey(0),
  pay_rq: hidden(''),
  pay_rq_id: hiddenKey(0),
  pay_fs: hiddenKey(payment),
  other_memo: hidden(''),
  bank_name: hidden(''),
  bank_no: hidden(''),
  tax_no: hidden(''),
  zx_xh: hiddenKey(0),
})

type TerminalOptions = Parameters<typeof terminal>[2]

export const unitB = (options?: TerminalOptions) =>
  terminal(
    '乙方单位名称',
    { client_name: 'unit_name', client_id: 'unit_id' },
    { control: 'zdmc', noKey: 0, group: '乙方', ...options },
  )

export const partyB = group('乙方', {
  ...unitB(),
  client_address: textarea('乙方住所地'),
  client_fr: text('乙方法人'),
  client_qy_man: text('乙方授权代表'),
})

export const unitC = (options?: TerminalOptions) =>
  terminal(
    '丙方单位名称',
    { client_name1: 'unit_name', client_id1: 'unit_id' },
    { opener: 'openmCtr018', control: 'zdmc1', noKey: 0, group: '丙方', ...options },
  )

export const partyC = group('丙方', {
  ...unitC(),
  client_address1: textarea('丙方住所地'),
  client_fr1: text('丙方法人'),
  client_qy_man1: text('丙方授权代表'),
})

export const term = group('协议周期', {
  start_date: date('开始日期', { control: 'startdatepicker' }),
  end_date: date('结束日期', { control: 'enddatepicker' }),
})

export const signedTerm = group('协议周期', { ...term, qy_rq: date('签约日期', { control: 'qydatepicker' }) })

const invoicing = group('乙方开票资料', {
  tax_no: text('税号'),
  bank_name: text('开户银行'),
  bank_no: text('帐号', { keyboard: 'numeric' }),
})

const clauses = group('约定', {
  client_jy_area: textarea('经销区域'),
  pay_rq: text('付款日期'),
  pay_fs: display('付款方式', { initial: payment }),
  other_memo: textarea('其它约定'),
})

/** The terms agreed with a distributor. */
export const tradeTerms = { ...signedTerm, ...clauses, ...invoicing }

export const distributor = { ...partyB, ...tradeTerms }
export const subDistributor = { ...partyB, ...partyC, ...tradeTerms }

/** For agreements whose way of payment can be negotiated. */
export const negotiatedPayment = { pay_fs: textarea('付款方式', { initial: payment, group: '约定' }) }

const rate = (label: string) => number(label, { initial: 0, integer: true })

const chainParty = { ...partyB, client_qy_man: text('乙方代表人', { group: '乙方' }) }
const chainTerms = {
  ...group('约定', { xs_zkl1: rate('年销售折扣率'), xs_zkl: rate('销售折扣率') }),
  ...clauses,
  ...negotiatedPayment,
  ...invoicing,
}

/** The fields for a chain, a store or a key account: as proposed, and with the signing date. */
export const chain = { ...chainParty, ...term, ...chainTerms }
export const signedChain = { ...chainParty, ...signedTerm, ...chainTerms }
