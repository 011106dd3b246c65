/*
 * Shows how a department's people accompanied others on visits, loading the rows from a server
 * function or a controller method that are both fed from one parameter list.
 */
import { clock, fromFunction, fromController, report, time } from '../engine'
import { opendepxfSearch } from '../parts/searches'

/**
 * The function takes these names with their types, the controller only the names, so a parameter
 * added here reaches both. `as const` keeps each type a literal instead of widening it to
 * `string`.
 */
const parameters = {
  in_dep_id: 'integer',
  in_day1: 'varchar',
  in_day2: 'varchar',
  in_employee_name: 'varchar',
} as const

/** 协访: whom a department's people have accompanied, and how they rate the work. */
export default report({
  title: '部门协同作战记录',
  criteria: opendepxfSearch,
  rows: {
    qelreport: fromFunction('funclistquery_url2', 'getoadepxfInfo1', parameters),
    report: fromController('mybf', 'GetOADepXFInfo', Object.keys(parameters)),
  },
  columns: {
    visit_kh: '终端',
    employee_name: '协访人',
    assist_dep_statioin_memo: '协访对象',
    start_date: time('开始'),
    end_date: clock('结束'),
    gr_xx: '个人形象',
    ly: '礼仪',
    yy_cl: '异议处理',
    kh_gx: '客户关系',
    cp_zs: '产品知识',
    sl_jq: '上量技巧',
    find_question: '发现问题',
    better_way: '改进计划',
    assist_jg: '协访成果',
    gps_address: '地点',
  },
  photos: { key: 'xf_id', formTypes: ['客户协访'], legacyName: '协访' },
})
