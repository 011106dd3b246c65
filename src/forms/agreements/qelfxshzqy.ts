import { applicantButtons, requestForm } from '../engine'
import { subDistributorChecks } from './parts/checks'
import { subDistributor } from './parts/fields'
import { openedBySave, proposal } from './parts/record'
import { stock, stockAmounts } from './parts/rows'

/** 分销商合作申请: proposes to work with a distributor and its sub-distributor. */
export default requestForm({
  ...proposal('分销商合作申请', subDistributor),
  checks: subDistributorChecks,
  lists: { kclist: stock, kcjelist: stockAmounts('库存约定金额不能为空，请选择!') },
  lock: openedBySave,
  buttons: applicantButtons,
  pages: { Apply: {}, Examine: { buttons: ['next', 'over', 'Dis', 'term', 'Del'] } },
})
