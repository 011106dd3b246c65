import { requestForm } from '../engine'
import { chainChecks, requireComplete, rateChecks } from './parts/checks'
import { signedChain } from './parts/fields'
import { contract } from './parts/record'
import { plan, prices, recommendations } from './parts/rows'

/** 商供连锁合作协议书: the contract with a chain that a distributor supplies. */
export default requestForm({
  ...contract('商供连锁合作协议书', signedChain),
  checks: [...chainChecks, ...rateChecks],
  lists: { jhlist: plan(), tjlist: recommendations, jglist: { ...prices, actions: ['update'] } },
  before: { next: requireComplete },
  buttons: ['next', 'over', 'back', 'Dis', 'term'],
  pages: { Apply: {}, Examine: { lock: ['ended', 'cameBack'] } },
})
