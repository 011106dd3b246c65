import { requestForm } from '../engine'
import { chainProposal } from './parts/record'
import { plan, rewards } from './parts/rows'

/** 经销商战略合作申请: proposes a distributor as a strategic partner. */
export default requestForm({
  ...chainProposal('经销商战略合作申请'),
  lists: { jhlist: plan({ unit: '万盒', needsProduct: false }), jglist: rewards },
})
