import { requestForm } from '../engine'
import { chainChecksOf } from './parts/checks'
import { chainProposal } from './parts/record'
import { pricedPlan, recommendations, rewards } from './parts/rows'

/** 连锁合作申请: proposes to work with a chain; since 2020 its plan has prices. */
export default requestForm({
  ...chainProposal('连锁合作申请'),
  checks: chainChecksOf('start_date', 'end_date'),
  lists: { jhlist: pricedPlan, tjlist: recommendations, jglist: rewards },
  sets: ['views'],
  pages: { Apply: {}, Examine: {} },
})
