import { legacyForm, takeUsersPosts } from '../engine'
import { legacyChain, legacyChainChecks, legacyContract } from './parts/legacy'
import { chainRows } from './parts/legacyRows'

/** 区县大客户合作协议书 (legacy): the contract with a key account of a county. */
export default legacyForm({
  ...legacyContract('区县大客户合作协议书', '4', legacyChain),
  flow: 'QEL_TESBO_XS_QXDKHQY',
  log: 'bdlx_xs_qy_qxdkh_logBuztype',
  // The only contract that doesn't request the department's flag.
  onLoad: takeUsersPosts,
  checks: legacyChainChecks('start_date', 'qy_rq', 'end_date'),
  lists: { ...chainRows, jglist: { ...chainRows.jglist, actions: [] } },
  pages: { Apply: {}, Examine: { approves: true } },
})
