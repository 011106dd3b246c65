import { requestForm, text } from '../engine'
import { noDuplicate } from '../parts/duplicates'
import { goalRows } from './parts/goalRows'
import { defaultToOwnPost, goalHeader, goalPeriod, isStored, showStoredPost, titledAs } from './parts/sheet'

/** Goal setting: the sheet of a post's goals for a period. */
export default requestForm({
  title: '目标制定',
  table: 'oa_hr_mbzl_2022',
  key: 'oa_hr_mbzl_id',
  sets: ['views'],
  fields: {
    ...goalPeriod('openmbjhPeriodInfo', {
      period_name: 'period_name',
      plan_period_id: 'period_id',
      plan_lx: 'period_lx',
    }),
    ...goalHeader,
    // The server stores its own name for the post.
    dep_station_name: { ...goalHeader.dep_station_name, saved: false, loaded: true },
    mb_class: text('目标类别'),
  },
  procedure: {
    name: 'pro_oa_hr_mbzl_update',
    columns: {
      oa_hr_mbzl_id: 'int',
      plan_period_id: 'int',
      period_name: 'varchar',
      plan_lx: 'varchar',
      dep_id: 'int',
      kh_man: 'varchar',
      dep_station_id: 'int',
      mb_class: 'text',
    },
  },
  lists: { bqjxmbList: goalRows },
  onLoad: defaultToOwnPost,
  onChange: titledAs('目标制定评估'),
  onSaved: showStoredPost,
  before: {
    save: noDuplicate('funcnonequery_url', 'getishavehrmbzl_2022', (record) => [
      ['in_hr_mbzl_id', 'int', record.buzPKID],
      ['in_dep_station_id', 'int', record.dep_station_id],
      ['in_period_id', 'int', record.plan_period_id],
    ]),
  },
  lock: { record: isStored, rows: 'submitted' },
  pages: { Apply: {}, Examine: {} },
})
