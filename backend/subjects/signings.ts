/*
 * Sets up the signing of distributors and sub-distributors, with two lookups that the pages need.
 * A signing is a record in oa_qy with product lines in oa_qy_dtl, and the lines point to it by
 * oa_qy_id. The module fxsqy does its work with the shared legacy actions, except for filling in
 * the usual products, which is written here.
 */
import { modelService, type LegacyCall } from '../server/legacy/call'
import {
  add,
  addRow,
  load,
  recordOf,
  removeRow,
  rowsOf,
  update,
  updateRow,
  type Action,
} from '../server/legacy/module'
import { refuse } from '../server/responses'
import { id, object } from '../server/schema'
import { service } from '../server/service'
import type { Subject } from '../server/subject'
import { approval, manager, provinceManager } from '../server/workflow/approvalChains'
import { flowsOf } from '../server/workflow/versions'

/**
 * The steps run in the order of the outer list: the manager first, then the two posts of the
 * second step. The flows and the module share this chain, so a change affects both.
 */
const approvalChain = [[manager], [approval('商务审批', '商务代表'), provinceManager]]

const lines = { table: 'oa_qy_dtl', key: 'oa_qy_dtl_id', parent: 'oa_qy_id' }

/** Gives a signing a line for each of the products that most units take; each call adds them again. */
const addUsualLines: Action = (body, call, module) => {
  const { tables } = call
  const { oa_qy_id } = object({ oa_qy_id: id })(body, '请求')
  // Looks up the signing through the module before the first line is inserted; the result isn't
  // needed.
  recordOf(call, module, oa_qy_id)
  // The usual products are simply the first three rows of xs_cp, so the order of that table
  // matters. With fewer rows, fewer lines are added.
  for (const { cp_id = 0, cp_jc = '', cp_gg = '' } of tables.rows('xs_cp').slice(0, 3)) {
    const amounts = { kh_kc: '', kh_dj: '', kh_dj2: '', gh_dj: '' }
    tables.insert(lines.table, lines.key, {
      oa_qy_id,
      good_id: cp_id,
      goods_name: cp_jc,
      goodsstype: cp_gg,
      ...amounts,
    })
  }
  // Returns all lines of the signing, not just the new ones: a second call on an empty signing's
  // three lines returns six.
  return rowsOf(tables, lines, oa_qy_id)
}

const holderOfPost = modelService(object({ dep_station_id: id }), ({ dep_station_id }, { people }) => {
  const { mobile_phone, station_lx } =
    people.find(({ station_id }) => station_id === dep_station_id) ?? refuse('此岗位没有员工')
  // Business representatives also look after the trade companies, which have the post 0.
  const posts = station_lx === '商务代表' ? [dep_station_id, 0] : [dep_station_id]
  // The posts are joined to one string: post 12 gives "12,0" for a business representative and
  // "12" for others.
  return { cellphone: mobile_phone, stationString: posts.join(',') }
})

/**
 * The set drops repeated specifications and keeps the order in which they first occur in xs_cp.
 */
const specifications = service(object({}), (_, { tables }: LegacyCall) =>
  [...new Set(tables.rows('xs_cp').map(({ cp_gg }) => cp_gg))].map((cp_gg) => ({ cp_gg })),
)

/** Signing distributors and chains, and letting web shops sell. */
export default {
  flows: flowsOf('营销管理', approvalChain, [
    { id: 451, name: '经销商签约', table: 'oa_qy', folder: 'qeljxsqy' },
    {
      id: 452,
      name: '分销商签约',
      table: 'oa_qy',
      folder: 'qelsales',
      pages: ['DistributorsSign', 'DistributorsSignApprove'],
    },
    { id: 453, name: 'KA签约申请', table: 'oa_kaqy', folder: 'qelkaqy' },
    { id: 454, name: '电商授权申请', table: 'oa_ecommerce_authorization', folder: 'qeldssqsq' },
  ]),
  modules: [
    {
      controller: 'fxsqy',
      title: '分销商签约',
      appTID: 'QEL_TESBO_YX_FXSQY',
      table: 'oa_qy',
      key: 'oa_qy_id',
      // The table oa_qy also serves the flow 451, so the table alone doesn't tell whose record it
      // is. The test is for the column itself: a record with an empty in_sp_id still belongs here.
      owns: (record) => 'in_sp_id' in record,
      approvalChain,
      rows: { chanpinlist: lines },
      actions: {
        getfxsinfo: load,
        AddFXSign: add,
        UpdateFXSign: update,
        GetCYSignPrdDetails: addUsualLines,
        SignPrdDetailsNew: addRow(lines),
        SignPrdDetailsEdit: updateRow(lines),
        SignPrdDetailsDel: removeRow(lines),
      },
    },
  ],
  legacyServices: { 'Common/GetUserInfoBySatID': holderOfPost, 'Common/GetGG': specifications },
} satisfies Subject
