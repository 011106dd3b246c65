import { kept, text } from '../../fields'
import { period, salesCriteria } from '../parts/salescriteria'

const hint = '不填则查询全部'

/** How terminals keep their agreements. */
export default salesCriteria({
  ...period,
  dep_id: kept(''),
  dep_name: kept(''),
  unit_name: text('终端名称', { hint }),
  cp_name: text('产品名称', { hint }),
})
