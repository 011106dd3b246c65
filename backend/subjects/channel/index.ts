/*
 * Brings together the channel flows, the procedures for order and stock lines, and the legacy
 * offence modules. Most requests pass the manager and then the province manager; online price
 * offences add a step for the departments in between. The procedures and the modules are built
 * elsewhere and only registered here.
 */
import { personNamed } from '../../server/people'
import type { Subject } from '../../server/subject'
import { departments, manager, provinceManager } from '../../server/workflow/approvalChains'
import { flowsOf } from '../../server/workflow/versions'
import { offenceModules } from './offences'
import { addOrders, orderFunctions } from './orders'
import { addStockReport, stockFunctions } from './stock'

const approvalChain = [[manager], [provinceManager]]
const countersignedChain = [[manager], [departments], [provinceManager]]

/** Chains' orders and stock, and reports of goods sold in the wrong region or at the wrong price. */
export default {
  flows: [
    ...flowsOf('营销管理', approvalChain, [
      { id: 1601, name: '客户订单', table: 'oa_xs_clientpurchase', folder: 'qelzdjgzpmx', onlyIn: 'views' },
      { id: 1602, name: '连锁进销存数据', table: 'oa_xs_trade_jxc', folder: 'qeltradejxc', onlyIn: 'views' },
      { id: 1603, name: '产品窜货举报', table: 'oa_xs_ch', folder: 'qelxsch', onlyIn: 'views' },
      { id: 1604, name: '产品零售价违规终端上报', table: 'oa_xs_jgwg', folder: 'qelxsjgwg' },
    ]),
    ...flowsOf('营销管理', countersignedChain, [
      { id: 1605, name: 'B2C平台零售价违规', table: 'oa_xs_lsjwg', folder: 'qellsjwg', onlyIn: 'views' },
    ]),
  ],
  functions: { ...orderFunctions, ...stockFunctions },
  modules: offenceModules,
  demo({ tables, people }) {
    // One person is the author of both samples, so this name must exist among the people before
    // the demo data is written.
    const author = personNamed(people, '陈晓雯')
    addOrders(tables, author)
    addStockReport(tables, author)
  },
} satisfies Subject
