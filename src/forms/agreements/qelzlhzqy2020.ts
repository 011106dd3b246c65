import { requestForm } from '../engine'
import { subDistributorChecks } from './parts/checks'
import { subDistributor } from './parts/fields'
import { proposal } from './parts/record'
import { stock, stockAmounts, stocking } from './parts/rows'

/** 战略合作分销商申请: proposes a sub-distributor as a strategic partner. */
export default requestForm({
  ...proposal('战略合作分销商申请', subDistributor),
  checks: subDistributorChecks,
  lists: { kclist: stock, phlist: stocking, kcjelist: stockAmounts() },
  pages: { Apply: {}, Examine: {} },
})
