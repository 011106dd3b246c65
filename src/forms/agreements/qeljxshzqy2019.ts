import { requestForm } from '../engine'
import { unsignedChecks } from './parts/checks'
import { distributor } from './parts/fields'
import { proposal } from './parts/record'
import { stock, stockAmounts, stocking } from './parts/rows'

/** 经销商合作申请: proposes to work with a distributor. */
export default requestForm({
  ...proposal('经销商合作申请', distributor),
  checks: unsignedChecks,
  lists: { kclist: stock, phlist: stocking, kcjelist: stockAmounts() },
  pages: { Apply: {}, Examine: {} },
})
