import { firstForm, takeUsersPosts } from '../engine'
import { firstChain, firstChainChecks, firstContract } from './parts/first'
import { chainRows } from './parts/firstrows'

/** 区县大客户合作协议书 of the first generation: the contract with a key account of a county. */
export default firstForm({
  ...firstContract('区县大客户合作协议书', '4', firstChain),
  flow: 'QEL_TESBO_XS_QXDKHQY',
  log: 'bdlx_xs_qy_qxdkh_logBuztype',
  // The only contract that doesn't ask for the department's flag.
  opened: takeUsersPosts,
  checks: firstChainChecks('start_date', 'qy_rq', 'end_date'),
  lists: { ...chainRows, jglist: { ...chainRows.jglist, can: [] } },
  pages: { Apply: {}, Examine: { approves: true } },
})
