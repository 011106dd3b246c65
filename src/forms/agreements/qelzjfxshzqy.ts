import { applicantButtons, requestForm } from '../engine'
import { subDistributorChecks } from './parts/checks'
import { subDistributor } from './parts/fields'
import { openedBySave, proposal } from './parts/record'
import { stockAmounts } from './parts/rows'

/** 浙江分销商合作申请: proposes to work with a distributor and its sub-distributor in Zhejiang. */
export default requestForm({
  ...proposal('浙江分销商合作申请', subDistributor),
  checks: subDistributorChecks,
  lists: { kcjelist: stockAmounts() },
  lock: openedBySave,
  buttons: applicantButtons,
  pages: { Apply: {}, Examine: {} },
  views_wf2: { buttons: ['next', 'over', 'Dis', 'term', 'Del'] },
})
