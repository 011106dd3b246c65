import { picker } from './engine/definition'
import { fromFirstServer } from './engine/sources'
import { product } from './parts/products'

/** Products that an activity or an agreement promotes (推广产品); forms keep their short names. */
export default picker({
  ...product,
  rows: {
    qelselect: ({ office }) => office.newauth('funclistquery_xspg_url', { FuncName: 'GetCPinfo' }),
    select: fromFirstServer('Common/HDChanpList'),
  },
  filters: 'cp_jc',
  together: 'cp_jc',
  refused: '获取产品列表失败！',
  callback: 'tgcpxzCallBack',
})
