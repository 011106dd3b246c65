import { requestForm } from '../engine'
import { unsignedChecks } from './parts/checks'
import { distributor } from './parts/fields'
import { proposal } from './parts/record'
import { stock, stockAmounts } from './parts/rows'

/** 浙江经销商合作申请: proposes to work with a distributor in Zhejiang. */
export default requestForm({
  ...proposal('浙江经销商合作申请', distributor),
  checks: unsignedChecks,
  lists: { kclist: stock, kcjelist: stockAmounts() },
  pages: { Apply: {}, Examine: {} },
})
