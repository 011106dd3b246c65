import { requestForm } from '../engine'
import { findings, meeting, visit, visitType } from './parts/visit'
import { persons } from './parts/visitRows'

/** 客户拜访 with the type of visit and the people met. */
export default requestForm({
  ...visit(['visit_way']),
  fields: { ...meeting, ...visitType, ...findings },
  lists: { khlist: persons },
})
