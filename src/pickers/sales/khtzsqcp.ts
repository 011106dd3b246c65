import { pickerPage } from '../engine/definition'
import { fromFunction } from '../engine/sources'
import { product } from '../parts/products'

/** Products for the expansion of customers (客户拓展). */
export default pickerPage({
  ...product,
  rows: { qelselect: fromFunction('funclistquery_url2', 'getcpinfo1') },
  callback: 'mCtr002CallBack',
})
