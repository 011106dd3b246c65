import { rawType } from '../../core/api/procedures'
import { amount, fromFunction, withUser, quantity, report } from '../engine'

/** 推广费: the user's promotion fees, which depend on sales volume. */
export default report({
  title: '我的随量费用',
  rows: {
    qelreport: withUser((context) =>
      fromFunction('funclistquery_url2', 'getmyspreadfeedtlinfo', {
        in_employee_no: [rawType(context.api.name === 'views' ? 'text' : ' text '), 'employeeNO'],
      })(context),
    ),
  },
  columns: {
    cp_jc: '产品',
    monthname: '月份',
    xs_num: quantity('销量'),
    fee_dj: amount('费用标准'),
    fee_je: amount('费用'),
  },
  emptyText: '还没有随量费用',
})
