/*
 * Serves the older customer file pages and completes one customer's file for them. Two row lists
 * describe the family and work tables that hang from a customer; the controller's actions and the
 * seeding both use them, so table and key names stay in step. The seeding takes the first customer
 * there is, so customers must be added before it runs.
 */
import { addRow, listRows, removeRowByKey, updateRow, type RowList } from '../../server/legacy/module'
import { recordController } from '../../server/legacy/records'
import type { Tables } from '../../server/tables'

const family: RowList = { table: 'pub_client_family', key: 'client_family_id', parent: 'client_id' }
const work: RowList = { table: 'pub_client_work', key: 'client_work_id', parent: 'client_id' }

/** The legacy server keeps its files in the same tables as the current ones. */
export const khzl = recordController({
  controller: 'khzl',
  title: '客户资料',
  table: 'pub_client',
  key: 'client_id',
  rows: { familylist: family, worklist: work },
  actions: {
    GetFamilyList: listRows(family),
    addSubInfo: addRow(family),
    updateSubInfo: updateRow(family),
    delSubInfo: removeRowByKey(family),
    GetWorkList: listRows(work),
    addWorkInfo: addRow(work),
    updateWorkInfo: updateRow(work),
    delWorkInfo: removeRowByKey(work),
  },
})

/** The firm's first customer has a whole file, and is followed as a VIP too. */
export function completeLegacyFile(tables: Tables): void {
  // With no customers, an empty object stands in, and the rows below would carry a client_id of 0.
  const [customer = {}] = tables.rows('pub_client')
  const { client_id = 0, unit_name = '' } = Object.assign(customer, {
    sex: '男',
    borth_date: '1972-09-18',
    client_dep: '药剂科',
    edu_level: '硕士',
    mobile: '13800000918',
    hq_address: '杭州市上城区解放路 88 号',
    car_msg: '浙A·00918',
  })
  // The copy is made after the details are assigned, so it includes them. It is a separate object,
  // and later changes to the customer don't reach it.
  tables.rows('pub_client_vip').push({ ...customer, lastupdateman: '陈晓雯' })
  for (const [family_relation, name1, work_unit, borth_date] of [
    ['爱人', '许文静', '杭州市第二中学', '1975-03-02'],
    ['子女', '林一诺', '', '2004-11-26'],
  ] as const) {
    tables.insert(family.table, family.key, {
      client_id,
      family_relation,
      name1,
      work_unit,
      memo: '',
      borth_date,
    })
  }
  // The employer is the customer's own unit name, so the work history agrees with the file above
  // it.
  tables.insert(work.table, work.key, {
    client_id,
    work_date: '2008年至今',
    work_unit: unit_name,
    work_memo: '主管药品采购',
  })
}
