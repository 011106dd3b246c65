import { pickerPage } from '../engine/definition'
import { fromLegacyServer } from '../engine/sources'
import { allProducts, byShortName } from '../parts/products'

/** Products that an activity or an agreement promotes (推广产品). */
export default pickerPage({
  ...byShortName,
  rows: { qelselect: allProducts, select: fromLegacyServer('Common/HDChanpList') },
})
