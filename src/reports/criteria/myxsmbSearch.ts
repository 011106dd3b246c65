import { newcommonOpeners } from '../../core/pickeropeners'
import { keptKey, picked } from '../../fields'
import { lineAndLevel, period, salesCriteria } from '../parts/salescriteria'

/** The assessment of a department's targets, at first those of the whole firm. */
export default salesCriteria({
  ...lineAndLevel(['otc分销', '处方药']),
  ...period,
  dep_id: keptKey('1'),
  dep_name: picked(
    '部门',
    {
      opener: newcommonOpeners.openmDept,
      asks: () => [undefined, undefined, false],
      takes: ([{ dep_id, dep_name }]) => ({ dep_id, dep_name }),
    },
    {
      control: 'seldep',
      initial: '浙江栎岑渡医药有限公司',
      empties: { dep_id: '' },
      emptyControl: 'clear',
    },
  ),
})
