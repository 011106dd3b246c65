import { firstForm } from '../engine'
import { firstChain, firstChainChecks, firstContract } from './parts/first'
import { chainRows, summedPlan } from './parts/firstrows'

/** 商供连锁合作协议书 of the first generation: the contract with a chain that a distributor supplies. */
export default firstForm({
  ...firstContract('商供连锁合作协议书', '2', firstChain),
  flow: 'QEL_TESBO_XS_SGLSQY',
  log: 'bdlx_xs_qy_sgls_logBuztype',
  checks: firstChainChecks('start_date', 'end_date'),
  lists: { ...chainRows, jhlist: summedPlan },
  pages: { Apply: {}, Examine: { approves: true } },
})
