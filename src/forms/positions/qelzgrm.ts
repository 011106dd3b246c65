/*
 * Defines the supervisor appointment, where the post can be chosen directly or through the
 * employee who holds it. Both pickers write the same post and department fields, while `holder`
 * itself is not saved.
 */
import { textarea, group, person, requestForm, text } from '../engine'
import { newPost, newPostChecks } from './parts/post'

/** Another way to choose the post and its department: by the employee who holds it. */
const { holder } = person(
  '按人员选岗位',
  {
    holder: 'employee_name',
    station_name: 'dep_station_name',
    station_id: 'dep_station_id',
    trans_dep_id: 'dep_id',
    trans_dep_name: 'dep_name',
  },
  { control: 'ryxm1', saved: false },
)

/** 主管任命: somebody is appointed supervisor. */
export default requestForm({
  title: '主管任命',
  table: 'oa_hr_transsuper',
  sets: ['views'],
  fields: {
    ...newPost,
    holder,
    assign_time: text('任命时间'),
    assign_reason: textarea('任命原因'),
    ...group('其他信息', {
      origin_employee_name: text('原任人员'),
      dep_name: text('部门名称'),
      dep_id: text('部门编号', { keyboard: 'numeric' }),
      trans_station_name: text('调任岗位'),
      trans_station_id: text('调任岗位编号', { keyboard: 'numeric' }),
    }),
  },
  columns: [
    'station_name',
    'station_id',
    'dep_id',
    'dep_name',
    'origin_employee_name',
    'trans_station_name',
    'trans_station_id',
    'trans_dep_name',
    'trans_dep_id',
    'assign_reason',
    'assign_time',
  ],
  checks: newPostChecks,
  derive({ record }, field) {
    // A post chosen directly may not be the one held by the person picked earlier, so the name is
    // cleared rather than left beside a post that is not theirs.
    if (field === 'station_name') record.holder = ''
  },
  countersign: 'next',
  pages: { Apply: {}, Examine: {} },
})
