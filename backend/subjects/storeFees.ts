/*
 * Declares the flows for what stores receive and two modules that pay out terminal fees. Both
 * modules are built from the same base and keep their records in one table, so each has a test
 * that tells which records are its own.
 */
import { add, addRow, load, removeRowByKey, update, updateRow } from '../server/legacy/module'
import type { Subject } from '../server/subject'
import { accounts, manager, provinceManager } from '../server/workflow/approvalChains'
import { flowsOf } from '../server/workflow/versions'

const approvalChain = [[manager], [accounts, provinceManager]]

const fee = { table: 'oa_xs_zdfee', key: 'oa_xs_zdfee_id' }
/**
 * The lines point to their fee by the key of the fee table, taken from there so that the two can't
 * differ.
 */
const lines = { table: 'oa_xs_zdfee_dtl', key: 'oa_xs_zdfee_dtl_id', parent: fee.key }

/**
 * The common part of both modules; a change to its actions or rows applies to zdfee and zdfee1
 * alike.
 */
const cashOut = {
  ...fee,
  approvalChain,
  rows: { falist: lines },
  actions: {
    getdetail: load,
    SaveMainInfo: add,
    UpdateMainInfo: update,
    addfaInfo: addRow(lines),
    updatefaInfo: updateRow(lines),
    delfaInfo: removeRowByKey(lines),
  },
}

/** What stores are paid or given. Three forms share the terminal fee record; only an incentive award has no last day. */
export default {
  flows: flowsOf('营销管理', approvalChain, [
    { id: 1301, name: '单店进货让利', table: 'oa_xs_ddrl', folder: 'qelddrl', onlyIn: 'views' },
    { ...fee, id: 1302, name: '月度加提及陈列', folder: 'qeldxhddx' },
    { id: 1303, name: '陈列及物料展示合作申请', table: 'oa_xs_wlzshz', folder: 'qelwlhz', onlyIn: 'views' },
    {
      id: 1304,
      name: '陈列及物料展示合作费用兑现',
      table: 'oa_xs_wlzshzdx',
      folder: 'qelwldx',
      onlyIn: 'views',
    },
    { id: 1305, name: '赠药兑现', table: 'oa_xs_rlfee', folder: 'qelzydx', onlyIn: 'views' },
  ]),
  modules: [
    {
      ...cashOut,
      controller: 'zdfee',
      title: '引爆奖兑现申请',
      appTID: 'QEL_TESBO_FEE_ZDYBJ',
      // Together with the test of zdfee1 this splits the records: an end_date that is missing,
      // null or empty leads here, and a filled one leads there. A record without the column
      // in_sp_id belongs to neither.
      owns: (record) => 'in_sp_id' in record && !record.end_date,
    },
    {
      ...cashOut,
      controller: 'zdfee1',
      title: '动销活动费用兑现申请表',
      appTID: 'QEL_TESBO_FEE_YDJT',
      // The exact opposite on end_date; change both tests together, or a record could have two
      // owners or none.
      owns: (record) => 'in_sp_id' in record && !!record.end_date,
    },
  ],
} satisfies Subject
