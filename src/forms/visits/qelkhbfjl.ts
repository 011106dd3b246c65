import { requestForm } from '../engine'
import { findings, meeting, visit } from './parts/visit'
import { contributions, displays, newProducts, stock } from './parts/visitRows'

/** 客户拜访: a representative records a visit at the terminal, and ends it without an approver. */
export default requestForm({
  ...visit(),
  fields: { ...meeting, ...findings },
  lists: { jxclist: stock, chanplist: contributions, gglist: displays, xcplist: newProducts() },
})
