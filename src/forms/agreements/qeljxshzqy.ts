import { requestForm } from '../engine'
import { distributorChecks, requireComplete } from './parts/checks'
import { distributor } from './parts/fields'
import { contract } from './parts/record'
import { discounts, stock, stocking } from './parts/rows'

/** 经销商合作协议书: the contract with a distributor. */
export default requestForm({
  ...contract('经销商合作协议书', distributor),
  checks: distributorChecks,
  lists: { kclist: stock, xszklist: discounts, phlist: stocking },
  before: { next: requireComplete },
  pages: { Apply: {}, Examine: { lock: ['finished', 'cameBack'] } },
})
