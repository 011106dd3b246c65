import { legacyForm } from '../engine'
import { legacyChain, legacyChainChecks, legacyContract } from './parts/legacy'
import { chainRows, summedPlan } from './parts/legacyRows'

/** 商供连锁合作协议书 (legacy): the contract with a chain that a distributor supplies. */
export default legacyForm({
  ...legacyContract('商供连锁合作协议书', '2', legacyChain),
  flow: 'QEL_TESBO_XS_SGLSQY',
  log: 'bdlx_xs_qy_sgls_logBuztype',
  checks: legacyChainChecks('start_date', 'end_date'),
  lists: { ...chainRows, jhlist: summedPlan },
  pages: { Apply: {}, Examine: { approves: true } },
})
