import { requestForm } from '../engine'
import PlanTotals from './parts/PlanTotals.vue'
import { chainProposal } from './parts/record'
import { discountStandards, plan, planAmounts } from './parts/rows'

/** 销售合作: proposes what a terminal is to buy, and at which discounts. */
export default requestForm({
  ...chainProposal('销售合作申请'),
  title: '销售合作',
  lists: {
    jhlist: { ...plan({ unit: '盒' }), above: PlanTotals },
    tjlist: discountStandards,
    jhelist: planAmounts,
  },
})
