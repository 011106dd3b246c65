import { firstFiling, firstForm } from '../engine'
import { distributorDemands } from './parts/checks'
import { firstContract, firstPartyB, firstTerms } from './parts/first'
import { firstRows } from './parts/firstrows'
import { discounts, stock, stocking } from './parts/rows'

/** 浙江经销商合作协议书 of the first generation: the contract with a distributor in Zhejiang. */
export default firstForm({
  ...firstContract('浙江经销商合作协议书', '', { ...firstPartyB, ...firstTerms }),
  flow: 'QEL_TESBO_XS_ZJJXSQY',
  log: 'bdlx_xs_qy_zjjxs_logBuztype',
  checks: [...firstFiling, ...distributorDemands],
  lists: {
    xszklist: firstRows(discounts, 'xszk', ['add', 'update']),
    kclist: firstRows(stock, 'kc', ['update', 'remove']),
    phlist: firstRows(stocking, 'ph', []),
  },
  pages: { Apply: {}, Examine: { approves: true, buttons: ['next'] } },
})
