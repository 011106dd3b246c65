/*
 * Builds two variants of one gift report with the same title, criteria and columns: one loads its
 * rows from a server function, the other from a controller method.
 */
import { amount, date, fromFunction, fromController, quantity, report, loadUser } from '../engine'
import { openMykqSearch } from '../parts/searches'

/** 礼品: gifts that the user has handed out on visits. */
const gifts = {
  title: '客户拜访礼品明细表',
  criteria: openMykqSearch,
  columns: {
    unit_name: '终端',
    visit_start_time: date('日期'),
    client_name: '客户',
    lp_name: '礼品',
    lp_num: quantity('数量'),
    lp_je: amount('金额'),
  },
}

const ofVisitor = fromFunction('funclistquery_url2', 'getoamyclientvisitlpinfo', {
  in_makeman_id: ['integer', 'employeeID'],
  in_day1: 'varchar',
  in_day2: 'varchar',
})

/**
 * Only `ofVisitor` sends `employeeID`, and only its variant sets `loadInitial`; the controller
 * method gets just the two days.
 */
export default {
  ...report({ ...gifts, loadInitial: loadUser, rows: { qelreport: ofVisitor } }),
  ...report({
    ...gifts,
    rows: { report: fromController('mybf', 'GetOAMyClientVisitLPINFO', ['in_day1', 'in_day2']) },
  }),
}
