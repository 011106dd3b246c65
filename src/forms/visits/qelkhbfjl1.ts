import { requestForm } from '../engine'
import { findings, meeting, visit, way } from './parts/visit'
import { persons } from './parts/visitRows'

/** 客户拜访 with the way of the visit and the persons who were met. */
export default requestForm({
  ...visit(['visit_way']),
  fields: { ...meeting, ...way, ...findings },
  lists: { khlist: persons },
})
