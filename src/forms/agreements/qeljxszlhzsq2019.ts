import { requestForm } from '../engine'
import { chainChecks, requireComplete } from './parts/checks'
import { chainProposal } from './parts/record'
import { plan, rewards } from './parts/rows'

/** 经销商战略合作申请: proposes a distributor as a strategic partner. */
export default requestForm({
  ...chainProposal('经销商战略合作申请'),
  checks: chainChecks,
  lists: { jhlist: plan({ unit: '万盒', needsProduct: false }), jglist: rewards },
  before: { next: requireComplete },
  pages: { Apply: {}, Examine: { lock: { rows: 'submitted' } } },
})
