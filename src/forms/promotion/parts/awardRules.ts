import { formatDate } from '../../../core/utils/dates'
import { multiply, sumOf } from '../../../core/utils/money'
import { isEmpty } from '../../../core/utils/values'
import { growthOf } from '../../parts/growth'

type Figure = string | number | null

/** Validation rules for store awards. Each returns an error message or false; an empty figure counts as 0. */

/** Growth from zero always passes. No rate is stored for it, so an empty rate is recalculated. */
export function growsTooLittle(rate: Figure, last: Figure, now: Figure, department: string) {
  const growth = isEmpty(rate) ? growthOf(last, now) : rate
  if (growth === null) return false
  return department.includes('浙江二')
    ? Number(growth) <= 30 && '环比增长率必须大于30%'
    : Number(growth) <= 50 && '环比增长率必须大于50%'
}

/** A list of several product ids never matches. */
const isOneOf = (products: readonly number[], cp_id: Figure) => products.includes(Number(cp_id))

const caps = [
  { products: [330], yuanEach: 2 },
  { products: [201, 379, 321, 11, 13, 371, 372], yuanEach: 3 },
]

export function exceedsCap({ cp_id, mb_dxl, mddxj }: Record<'cp_id' | 'mb_dxl' | 'mddxj', Figure>) {
  const capped = caps.find(({ products }) => isOneOf(products, cp_id))
  if (!capped) return false
  const cap = multiply(mb_dxl, capped.yuanEach)
  return Number(mddxj) > cap && `门店动销奖费用不能大于${cap}`
}

/** The stores that the chain runs itself (直营), and the franchised ones (加盟). */
type Stores = Record<'zy_md' | 'jm_md', Figure>

export const mostlyFranchised = ({ zy_md, jm_md }: Stores) =>
  Number(jm_md) > Number(zy_md) && '加盟门店数不能大于总门店数的一半!'

/** How many benchmark stores a small chain may have when it applies for an award. */
export const benchmarksFor = (cp_id: Figure) => (isOneOf([10385, 10396, 10401], cp_id) ? 3 : 2)

/** A chain of 50 stores may have twice as many as a small one, and one of over 100 three times. */
export function exceedsBenchmarks(
  { zy_md, jm_md, gzz_md, gxs_md }: Stores & Record<'gzz_md' | 'gxs_md', Figure>,
  ofSmallChain: number,
) {
  const stores = sumOf(zy_md, jm_md)
  const limit = ofSmallChain * (stores < 50 ? 1 : stores <= 100 ? 2 : 3)
  return sumOf(gzz_md, gxs_md) > limit && `标杆门店最多${limit}家(高销售+高增长)`
}

/** A training ends on the 7th of the next month at the latest. */
export const lastTrainingDay = (now = new Date()) =>
  formatDate(new Date(now.getFullYear(), now.getMonth() + 1, 7), 'yyyy-MM-dd')
