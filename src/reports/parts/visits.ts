import { clock, fromFunction } from '../engine'

/** A visit to a customer. */
export const visits = {
  columns: {
    unit_name: '终端',
    employee_name: '拜访人',
    client_name: '客户',
    visit_start_time: clock('开始'),
    visit_end_time: clock('结束'),
    assist_dep_statioin_memo: '协访对象',
    visit_result: '拜访成果',
    client_idea: '客户异议',
    market_memo: '市场信息',
    gps_address: '地点',
  },
  photos: { key: 'oa_client_visit_id', formTypes: ['客户拜访'], legacyName: '拜访' },
}

/** The user's visits and co-visits of one day. */
export const ownVisits = fromFunction('funclistquery_url', 'GetOAMyBFInfo', {
  in_employee_no: 'varchar',
  in_day: 'varchar',
})
