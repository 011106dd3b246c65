import { requestForm } from '../engine'
import { chainProposal } from './parts/record'
import { discountStandards, plan, prices } from './parts/rows'

/** 黄金单品合作申请: proposes that a chain pushes single products. */
export default requestForm({
  ...chainProposal('黄金单品合作申请'),
  lists: { jhlist: plan({ unit: '盒' }), tjlist: discountStandards, jglist: { ...prices, actions: [] } },
})
