import { legacyForm } from '../engine'
import { legacyChain, legacyChainChecks, legacyContract } from './parts/legacy'
import { chainRows } from './parts/legacyRows'

/** 直供连锁合作协议书 (legacy): the contract with a chain that the firm supplies itself. */
export default legacyForm({
  ...legacyContract('直供连锁合作协议书', '3', legacyChain),
  flow: 'QEL_TESBO_XS_ZGLSQY',
  log: 'bdlx_xs_qy_zgls_logBuztype',
  lists: chainRows,
  pages: {
    Apply: { checks: legacyChainChecks('qy_rq', 'start_date', 'end_date') },
    Examine: { approves: true, checks: legacyChainChecks('start_date', 'end_date', 'qy_rq') },
  },
})
