import { groupCriteria } from '../parts/salesCriteria'

/** A department's progress with a product group. */
export default groupCriteria(['in_dep_id'])
