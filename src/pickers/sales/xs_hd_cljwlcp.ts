import { pickerPage } from '../engine/definition'
import { allProducts, byShortName } from '../parts/products'

/** Products that a store displays together with their advertising material (陈列及物料产品). */
export default pickerPage({ ...byShortName, rows: { qelselect: allProducts } }, ['views'])
