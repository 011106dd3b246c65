import { lineAndLevel, period, salesCriteria } from '../parts/salescriteria'

/** A sales ranking. */
export default salesCriteria({ ...lineAndLevel(['otc分销', 'KA', '处方药']), ...period })
