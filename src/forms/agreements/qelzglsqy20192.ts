import { requestForm } from '../engine'
import { chainChecks, requireComplete } from './parts/checks'
import { chainProposal } from './parts/record'
import { plan, recommendations, rewards } from './parts/rows'

/** 区县连锁合作申请: proposes to work with a chain of a county. */
export default requestForm({
  ...chainProposal('区县连锁合作申请'),
  checks: chainChecks,
  lists: { jhlist: plan({ unit: '盒' }), tjlist: recommendations, jglist: rewards },
  before: { next: requireComplete },
  pages: { Apply: {}, Examine: { lock: { rows: 'submitted' } } },
})
