import { legacyHeaderChecksInNewWords, legacyForm } from '../engine'
import { distributorRequiredChecks } from './parts/checks'
import { legacyContract, legacyPartyB, legacyTerms } from './parts/legacy'
import { legacyRows } from './parts/legacyRows'
import { discounts, stock, stocking } from './parts/rows'

/** 浙江经销商合作协议书 (legacy): the contract with a distributor in Zhejiang. */
export default legacyForm({
  ...legacyContract('浙江经销商合作协议书', '', { ...legacyPartyB, ...legacyTerms }),
  flow: 'QEL_TESBO_XS_ZJJXSQY',
  log: 'bdlx_xs_qy_zjjxs_logBuztype',
  checks: [...legacyHeaderChecksInNewWords, ...distributorRequiredChecks],
  lists: {
    xszklist: legacyRows(discounts, 'xszk', ['add', 'update']),
    kclist: legacyRows(stock, 'kc', ['update', 'remove']),
    phlist: legacyRows(stocking, 'ph', []),
  },
  pages: { Apply: {}, Examine: { approves: true, buttons: ['next'] } },
})
