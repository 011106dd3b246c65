import { requestForm } from '../engine'
import { chainChecksOf, isComplete } from './parts/checks'
import { chain } from './parts/fields'
import { proposal } from './parts/record'
import { pricedPlan, recommendations, rewards } from './parts/rows'

/** 连锁合作申请: proposes to work with a chain; since 2020 its plan has prices. */
export default requestForm({
  ...proposal('连锁合作申请', chain),
  checks: chainChecksOf('start_date', 'end_date'),
  lists: { jhlist: pricedPlan, tjlist: recommendations, jglist: rewards },
  before: { next: isComplete },
  sets: ['views'],
  pages: { Apply: {}, Examine: {} },
})
