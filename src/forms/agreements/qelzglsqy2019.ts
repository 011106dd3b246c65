import { requestForm } from '../engine'
import { chainChecks, requireComplete } from './parts/checks'
import { chainProposal } from './parts/record'
import { discountStandards, plan, prices } from './parts/rows'

/** 黄金单品合作申请: proposes that a chain pushes single products. */
export default requestForm({
  ...chainProposal('黄金单品合作申请'),
  checks: chainChecks,
  lists: { jhlist: plan({ unit: '盒' }), tjlist: discountStandards, jglist: { ...prices, actions: [] } },
  before: { next: requireComplete },
  pages: { Apply: {}, Examine: { lock: { rows: 'submitted' } } },
})
