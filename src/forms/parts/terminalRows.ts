import { textarea, choice, hiddenKey, product, recordRows, rowList, text, type Fields } from '../engine'

/** The fields that describe a terminal, whether its name is typed or picked. */
export const described = {
  terminal_address: text('终端地址'),
  trade_name: text('进货商业'),
  trade_id: hiddenKey(0),
  ...product('合作产品', { cp_mc: 'cp_jc', cp_id: 'cp_id' }, { control: 'cppicker' }),
}

/** The row of a terminal that is typed, not picked. */
export const typedTerminal = (types: readonly string[] = ['连锁药店', '隐型连锁', '单店', '医疗机构']) => ({
  terminal_name: text('终端名称'),
  terminal_id: hiddenKey(0),
  terminal_lx: choice('终端类型', { items: types, control: 'lxpicker' }),
  ...described,
  change_memo: textarea('备注'),
})

/** Terminals under a request. One table holds them for several kinds of request, each with a `parent` column of its own. */
export const terminalRows = (parent: string, fields: Fields = typedTerminal()) =>
  rowList({ title: '终端明细', table: 'oa_hxzd_dtl', fields, store: recordRows({ parent }) })
