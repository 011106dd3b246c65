/*
 * Combines a period with two name filters that may stay blank and two department fields that
 * aren't displayed.
 */
import { hidden, text } from '../../fields'
import { period, salesCriteria } from '../parts/salesCriteria'

const hint = '不填则查询全部'

/** Terminals' fulfilment of their agreements (终端履约). */
export default salesCriteria({
  ...period,
  dep_id: hidden(''),
  dep_name: hidden(''),
  unit_name: text('终端名称', { placeholder: hint }),
  cp_name: text('产品名称', { placeholder: hint }),
})
