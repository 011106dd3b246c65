/*
 * Defines one attendance report for two folders: `qelreport` runs a server function and `report`
 * calls a controller, both with the same four criteria.
 */
import { fromFunction, fromController, report } from '../engine'
import { punches } from '../parts/punches'
import { opendepkqSearch } from '../parts/searches'

/**
 * The types go to the function alone; the controller is given just the names.
 */
const parameters = {
  in_dep_id: 'integer',
  in_employee_name: 'varchar',
  in_day1: 'varchar',
  in_day2: 'varchar',
} as const

export default report({
  title: '部门考勤记录',
  criteria: opendepkqSearch,
  rows: {
    qelreport: fromFunction('funclistquery_url2', 'getoadepkqInfo1', parameters),
    report: fromController('mybf', 'GetOADepKQInfo', Object.keys(parameters)),
  },
  columns: { employee_name: '姓名', dep_name: '部门', ...punches.columns },
  photos: punches.photos,
})
