/*
 * Shows product group progress for a post, taken from in_station_id.
 */
import { groupProgress } from '../parts/groupProgress'

export default groupProgress('销售进度（岗位）', 'zxseDbSearch', {
  in_dep_station_id: ['int', 'in_station_id'],
})
