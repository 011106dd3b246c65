/*
 * Reuses the criteria and rows of `khbf`, but takes only the columns from `visits` and sets its
 * own photos.
 */
import { report } from '../engine'
import { openkhbfSearch } from '../parts/searches'
import { ownVisits, visits } from '../parts/visits'

export default report({
  title: '我的协访记录',
  criteria: openkhbfSearch,
  rows: { qelreport: ownVisits },
  columns: visits.columns,
  photos: { key: 'oa_client_visit_assist_id', formTypes: ['客户协访'] },
})
