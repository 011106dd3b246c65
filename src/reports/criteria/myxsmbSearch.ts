import { department } from '../../fields/shared'
import { lineAndLevel, period, salesCriteria } from '../parts/salesCriteria'

/** The assessment of a department's targets, by default for the whole firm. */
export default salesCriteria({
  ...lineAndLevel(['otc分销', '处方药']),
  ...period,
  ...department(
    '部门',
    { dep_name: 'dep_name', dep_id: 'dep_id' },
    { initial: '浙江栎岑渡医药有限公司', noKey: '1', emptyValues: { dep_id: '' }, clearControl: 'clear' },
  ),
})
