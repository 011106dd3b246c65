import { firstFiling, firstForm } from '../engine'
import { demands } from './parts/checks'
import { partyC, unitC } from './parts/fields'
import { firstContract, firstPartyB, firstTerms } from './parts/first'
import { firstRows } from './parts/firstrows'
import { discounts, stock, stocking } from './parts/rows'

const ofPartyB = demands('client_address', 'client_fr', 'client_qy_man')
const ofPartyC = demands('client_address1', 'client_fr1', 'client_qy_man1')
const terms = demands('start_date', 'end_date', 'qy_rq', 'client_jy_area')

/** 浙江分销商合作协议书 of the first generation: the contract with a distributor and his sub-distributor in Zhejiang. */
export default firstForm({
  ...firstContract('浙江分销商合作协议书', '6', {
    ...firstPartyB,
    ...partyC,
    ...unitC({ first: true }),
    ...firstTerms,
  }),
  flow: 'QEL_TESBO_XS_ZJFXQY',
  log: 'bdlx_xs_qy_zjfxs_logBuztype',
  lists: {
    kclist: firstRows(stock, 'kc', ['update', 'remove']),
    xszklist: firstRows(discounts, 'xszk', []),
    phlist: firstRows(stocking, 'ph', []),
  },
  pages: {
    Apply: {
      checks: [
        ...firstFiling,
        ...demands('client_name'),
        ...ofPartyB,
        ...demands('client_name1'),
        ...ofPartyC,
        ...terms,
      ],
    },
    Examine: {
      approves: true,
      buttons: ['next'],
      checks: [
        ...firstFiling,
        ['client_name', '请填写经销商乙方单位名称!'],
        ...ofPartyB,
        ...terms,
        ['client_name1', '请填写分销商丙方单位名称!'],
        ...ofPartyC,
      ],
    },
  },
})
