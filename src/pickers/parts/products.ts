import type { Row } from '../../core/answers'
import { words, type Asked } from '../engine/definition'

/** How the firm's products read. */
export const product = {
  title: '选择产品',
  text: ({ cp_jc }: Row) => words(cp_jc),
  note: ({ cp_gg }: Row) => words(cp_gg),
  missing: '请选择产品！',
}

export const allProducts = ({ office }: Asked) =>
  office.newauth('funclistquery_xspg_url', { FuncName: 'GetCPinfo' })

/** Products of which a form keeps the short names. */
export const byShortName = {
  ...product,
  filters: 'cp_jc',
  together: 'cp_jc',
  refused: '获取产品列表失败！',
  callback: 'tgcpxzCallBack',
}
