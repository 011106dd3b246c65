import { firstForm } from '../engine'
import { firstChain, firstChainChecks, firstContract } from './parts/first'
import { chainRows } from './parts/firstrows'

/** 直供连锁合作协议书 of the first generation: the contract with a chain that the firm supplies itself. */
export default firstForm({
  ...firstContract('直供连锁合作协议书', '3', firstChain),
  flow: 'QEL_TESBO_XS_ZGLSQY',
  log: 'bdlx_xs_qy_zgls_logBuztype',
  lists: chainRows,
  pages: {
    Apply: { checks: firstChainChecks('qy_rq', 'start_date', 'end_date') },
    Examine: { approves: true, checks: firstChainChecks('start_date', 'end_date', 'qy_rq') },
  },
})
