import { choice, recordRows, requestForm, rowList } from '../engine'
import { jh_date, titleOf, visit_goal, visit_object } from './parts/day'

/** 日拜访计划: whom a representative will visit on one day, how and why. */
export default requestForm({
  title: '日拜访计划',
  table: 'oa_day_visit_jh',
  fields: { jh_date },
  extraColumns: () => ({ plan_period_id: 0, period_name: '', plan_lx: '日' }),
  onChange({ record }) {
    if (record.jh_date) record.flow_title = titleOf(record.employeeName, record.jh_date)
  },
  // The date may be chosen before the applicant has loaded.
  onLoad({ record }) {
    if (record.flow_title === titleOf('', record.jh_date))
      record.flow_title = titleOf(record.employeeName, record.jh_date)
  },
  lists: {
    chanplist: rowList({
      title: '拜访明细',
      table: 'oa_day_visit_jh_dtl',
      fields: {
        visit_object,
        visit_way: choice('拜访形式', { items: ['日访', '夜访', '家访', '聚餐'], control: 'bfxspicker' }),
        visit_goal,
      },
      store: recordRows({ parent: 'oa_day_visit_jh_id', author: { UseOAuthInfoToSave: false } }),
    }),
  },
  pages: { Apply: {}, Examine: { lock: 'ended' } },
})
