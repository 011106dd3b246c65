import { requireRows, requestForm } from '../engine'
import { requireComplete } from './parts/checks'
import { chainProposal } from './parts/record'
import { plan, planAmounts, prices, recommendations, rewards } from './parts/rows'

/** 连锁合作申请: proposes to work with a chain, as it was done in 2019. */
export default requestForm({
  ...chainProposal('连锁合作申请'),
  lists: {
    jhelist: planAmounts,
    jhlist: plan({ unit: '盒' }),
    tjlist: recommendations,
    jglist: rewards,
    gjlist: prices,
  },
  before: { next: [requireRows('jhelist', '请填写进货额约定'), requireComplete] },
})
