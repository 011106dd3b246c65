/*
 * Joins the parts of the customer subject: two report flows, the callable functions, the older
 * services and the sample data. Each report is defined once, and that definition feeds both its
 * flow and the procedure that saves it. The demo steps build on one another, from customers to a
 * full file and then sales sheets.
 */
import { serverFunction, type Parameters } from '../../server/functions/function'
import { personNamed } from '../../server/people'
import type { Subject } from '../../server/subject'
import { ownChain } from '../../server/workflow/approvalChains'
import { ownReport } from '../../server/workflow/ownReport'
import { flowsOf } from '../../server/workflow/versions'
import { addCustomers } from './demo'
import { completeLegacyFile, khzl } from './files'
import { customerServices } from './legacy'
import { customerFunctions, customersOf } from './queries'
import { addSalesSheets, salesSheets } from './sales'

/** A report on new business at a terminal, with the procedure that writes it. */
const report = (table: string, folder: string, own: Parameters) =>
  ownReport(table, folder, { in_unit_id: 'int', in_unit_name: 'varchar', ...own })

/**
 * Only the report's own columns stand here; the unit's id and name come from the helper above. A
 * column added here belongs to the definition that both the flow and the save procedure take from.
 */
const development = report('oa_client_dev', 'qelkhdev', {
  in_unit_lx: 'varchar',
  in_dev_num: 'int',
  in_jh_rq: 'varchar',
  in_jh_cp: 'varchar',
  in_jh_num: 'varchar',
  in_jh_trade: 'varchar',
})

const expansion = report('oa_client_expand', 'qelkhexpand', {
  in_ks_dep: 'varchar',
  in_client_name: 'varchar',
  in_jh_cp: 'varchar',
  in_memo: 'varchar',
})

/** The files of customers who are persons, what they sell, and how new ones are won. */
export default {
  flows: flowsOf('营销管理', ownChain, [
    { id: 601, name: '新客户开发', ...development },
    { id: 602, name: '客户拓展申报', ...expansion },
  ]),
  functions: {
    ...customerFunctions,
    ...salesSheets,
    pro_oa_client_dev_edit: development.save,
    pro_oa_client_expand_edit: expansion.save,
    GetMySumKHNum: serverFunction({ in_dep_station_id: 'int' }, ({ in_dep_station_id }, { tables }) => [
      { sum_num: customersOf(tables, in_dep_station_id, '').length },
    ]),
  },
  legacyServices: { ...customerServices, ...khzl },
  // Customers must come first: the file is completed on the first of them, and the sales sheets
  // get their rows from those of the post.
  demo({ tables, people }) {
    addCustomers(tables, people)
    completeLegacyFile(tables)
    addSalesSheets(tables, personNamed(people, '陈晓雯'))
  },
} satisfies Subject
