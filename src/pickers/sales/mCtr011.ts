import { pickerPage } from '../engine/definition'
import { fromLegacyServer } from '../engine/sources'
import { product } from '../parts/products'

/** Products of a core terminal. */
export default pickerPage({
  ...product,
  rows: { select: fromLegacyServer('Common/GetZDCPList') },
  loadErrorMessage: '获取产品列表失败！',
  callback: 'mCtr011CallBack',
})
