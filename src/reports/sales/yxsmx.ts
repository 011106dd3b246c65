/*
 * Lists a month's sales for two row sources, `qelreport` and `report`, which share title, criteria
 * and columns but load through a server function and a controller method.
 */
import { amount, fromFunction, fromController, quantity, report, loadUser } from '../engine'
import { openyxsmxSearch } from '../parts/searches'

const sales = {
  title: '月销售明细',
  criteria: openyxsmxSearch,
  columns: {
    unit_name: '终端',
    cp_jc: '产品',
    xs_num: quantity('数量'),
    cp_gg: '规格',
    xs_je: amount('金额'),
  },
}

const ofEmployee = fromFunction('funclistquery_xspg_url', 'GetEffuseSalesmanTjForOA', {
  in_employee_id: ['integer', 'employeeID'],
  in_date: ['varchar', 'in_month'],
})

/**
 * Both results are spread into one object, so a key they had in common would keep only the second
 * value.
 */
export default {
  ...report({ ...sales, loadInitial: loadUser, rows: { qelreport: ofEmployee } }),
  ...report({ ...sales, rows: { report: fromController('yxsmx', 'GetyxsmxList', ['in_date:in_month']) } }),
}
