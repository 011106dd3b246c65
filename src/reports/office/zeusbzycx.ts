/*
 * Looks up social insurance specialists by service provider, payment place and name, taken from
 * the criteria `fws`, `jnd` and `xm`.
 */
import { fromFunction, report } from '../engine'
import { opnesbzysel } from '../parts/searches'

export default report({
  title: '社保服务专员查询',
  criteria: opnesbzysel,
  rows: {
    qelreport: fromFunction('funclistquery_url', 'gettesbozyinfo', {
      in_service_provider: ['text', 'fws'],
      in_Social_address: ['text', 'jnd'],
      in_name: ['text', 'xm'],
    }),
  },
  columns: {
    name: '专员',
    social_address: '缴纳地',
    phone: '电话',
    service_provider: '服务商',
  },
})
