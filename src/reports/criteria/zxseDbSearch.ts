import { groupCriteria } from '../parts/salesCriteria'

/** A representative's progress with a product group. */
export default groupCriteria(['in_dep_id', 'in_station_id'])
