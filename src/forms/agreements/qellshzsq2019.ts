import { hasRows, requestForm } from '../engine'
import { chainChecks, isComplete } from './parts/checks'
import { chain } from './parts/fields'
import { proposal } from './parts/record'
import { plan, planAmounts, prices, recommendations, rewards } from './parts/rows'

/** 连锁合作申请: proposes to work with a chain, as it was done in 2019. */
export default requestForm({
  ...proposal('连锁合作申请', chain),
  checks: chainChecks,
  lists: {
    jhelist: planAmounts,
    jhlist: plan({ unit: '盒' }),
    tjlist: recommendations,
    jglist: rewards,
    gjlist: prices,
  },
  before: { next: [hasRows('jhelist', '请填写进货额约定'), isComplete] },
  pages: { Apply: {}, Examine: { lock: { rows: 'submitted' } } },
})
