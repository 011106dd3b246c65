import { lineAndLevel, period, salesCriteria } from '../parts/salesCriteria'

/** A sales ranking. */
export default salesCriteria({ ...lineAndLevel(['otc分销', 'KA', '处方药']), ...period })
