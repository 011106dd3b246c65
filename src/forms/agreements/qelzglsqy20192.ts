import { requestForm } from '../engine'
import { chainProposal } from './parts/record'
import { plan, recommendations, rewards } from './parts/rows'

/** 区县连锁合作申请: proposes to work with a chain of a county. */
export default requestForm({
  ...chainProposal('区县连锁合作申请'),
  lists: { jhlist: plan({ unit: '盒' }), tjlist: recommendations, jglist: rewards },
})
