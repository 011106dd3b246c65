import type { Row } from '../../core/api/answers'
import { joinTexts, type PickerContext } from '../engine/definition'

/** How the firm's products read. */
export const product = {
  title: '选择产品',
  text: ({ cp_jc }: Row) => joinTexts(cp_jc),
  note: ({ cp_gg }: Row) => joinTexts(cp_gg),
  required: '请选择产品！',
}

export const allProducts = ({ api }: PickerContext) =>
  api.newauth('funclistquery_xspg_url', { FuncName: 'GetCPinfo' })

/** Products of which a form keeps the short names. */
export const byShortName = {
  ...product,
  filters: 'cp_jc',
  together: 'cp_jc',
  refused: '获取产品列表失败！',
  callback: 'tgcpxzCallBack',
}
