/*
 * Shows product group progress for a department, sent as in_dep_id.
 */
import { groupProgress } from '../parts/groupProgress'

export default groupProgress('销售进度（部门）', 'zxseZgSearch', { in_dep_id: 'int' })
