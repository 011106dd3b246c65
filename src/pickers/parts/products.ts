import type { Row } from '../../core/api/answers'
import { joinTexts, type PickerContext } from '../engine/definition'

/** Shared options of the product pickers. */
export const product = {
  title: '选择产品',
  text: ({ cp_jc }: Row) => joinTexts(cp_jc),
  note: ({ cp_gg }: Row) => joinTexts(cp_gg),
  required: '请选择产品！',
}

export const allProducts = ({ api }: PickerContext) =>
  api.newauth('funclistquery_xspg_url', { FuncName: 'GetCPinfo' })

/** For forms that store only a product's short name (简称). */
export const byShortName = {
  ...product,
  filterBy: 'cp_jc',
  groupBy: 'cp_jc',
  loadErrorMessage: '获取产品列表失败！',
  callback: 'tgcpxzCallBack',
}
