import { requestForm } from '../engine'
import { distributorChecks, requireComplete } from './parts/checks'
import { distributor } from './parts/fields'
import { contract } from './parts/record'
import { discounts, stock } from './parts/rows'

/** 浙江经销商合作协议书: the contract with a distributor in Zhejiang, whose discounts the firm sets. */
export default requestForm({
  ...contract('浙江经销商合作协议书', distributor),
  checks: distributorChecks,
  periods: [],
  lists: { kclist: stock, xszklist: { ...discounts, actions: ['update', 'remove'] } },
  before: { next: requireComplete },
  pages: { Apply: {}, Examine: { lock: ['ended', 'cameBack'] } },
})
