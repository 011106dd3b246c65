/*
 * Defines a three-party agreement form whose two pages require the same fields in a different
 * order. Apply goes through Party B, Party C and then the terms, while Examine asks for the terms
 * before Party C. Of the three lists only the stock rows can be changed, by update and remove; the
 * other two get no actions.
 */
import { legacyHeaderChecksInNewWords, legacyForm } from '../engine'
import { requiredChecks } from './parts/checks'
import { partyC, unitC } from './parts/fields'
import { legacyContract, legacyPartyB, legacyTerms } from './parts/legacy'
import { legacyRows } from './parts/legacyRows'
import { discounts, stock, stocking } from './parts/rows'

/**
 * The names of both parties are missing from these groups because Examine words their messages
 * differently from Apply.
 */
const ofPartyB = requiredChecks('client_address', 'client_fr', 'client_qy_man')
const ofPartyC = requiredChecks('client_address1', 'client_fr1', 'client_qy_man1')
const terms = requiredChecks('start_date', 'end_date', 'qy_rq', 'client_jy_area')

/** 浙江分销商合作协议书 (legacy): the contract with a distributor and its sub-distributor in Zhejiang. */
export default legacyForm({
  ...legacyContract('浙江分销商合作协议书', '6', {
    ...legacyPartyB,
    ...partyC,
    ...unitC({ legacy: true }),
    ...legacyTerms,
  }),
  flow: 'QEL_TESBO_XS_ZJFXQY',
  log: 'bdlx_xs_qy_zjfxs_logBuztype',
  lists: {
    kclist: legacyRows(stock, 'kc', ['update', 'remove']),
    xszklist: legacyRows(discounts, 'xszk', []),
    phlist: legacyRows(stocking, 'ph', []),
  },
  pages: {
    Apply: {
      checks: [
        ...legacyHeaderChecksInNewWords,
        ...requiredChecks('client_name'),
        ...ofPartyB,
        ...requiredChecks('client_name1'),
        ...ofPartyC,
        ...terms,
      ],
    },
    Examine: {
      approves: true,
      buttons: ['next'],
      checks: [
        ...legacyHeaderChecksInNewWords,
        ['client_name', '请填写经销商乙方单位名称!'],
        ...ofPartyB,
        ...terms,
        ['client_name1', '请填写分销商丙方单位名称!'],
        ...ofPartyC,
      ],
    },
  },
})
