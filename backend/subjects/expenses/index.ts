/*
 * Registers the expense subject: seven approval flows, the functions for editing reimbursements,
 * one legacy module and one legacy service. A reimbursement can arrive by two routes that both
 * fill `oa_fee_wipe_dtl`: flow 205 copies the application's lines when it starts, while the legacy
 * module copies them as soon as `AddFYBX` saves the header. In the module, starting the flow runs
 * `claimApplication`, which sets the application's status to -1, so `claimable` no longer offers
 * it and a second start is refused. Flows 202 and 207 share the table `oa_fee_ft` and the folder
 * `qelfyft` and differ in their approval chain, where the names inside one inner list are
 * alternatives.
 */
import { addRow, load, removeRow, updateRow } from '../../server/legacy/module'
import { personNamed } from '../../server/people'
import type { Subject } from '../../server/subject'
import { accounts, departments, manager, provinceManager } from '../../server/workflow/approvalChains'
import { flowsOf } from '../../server/workflow/versions'
import { addFeeApplications, listApproved } from './applications'
import { feeFunctions } from './charges'
import {
  addClaimLines,
  addReimbursement,
  claimableFlows,
  claimApplication,
  claimLines,
  linesOfNewest,
  payments,
  saveDeduction,
} from './claims'
import { editClaimLine, saveReimbursement } from './reimbursements'

/** Money is approved by one's manager, and then by finance or by the manager of the province. */
const feeChain = [[manager], [accounts, provinceManager]]

/** A fee that several departments bear can be countersigned by them first. */
const sharedFeeChain = [[manager], [departments], [accounts, provinceManager]]

/** Applying for money, claiming it and paying it. */
export default {
  flows: [
    ...flowsOf('费用相关', feeChain, [
      { id: 201, name: '费用申请', table: 'oa_fee_apply', folder: 'qelfysq', onApproved: listApproved },
      { id: 202, name: '费用分摊', table: 'oa_fee_ft', folder: 'qelfyft' },
      { id: 203, name: '差旅费报销', table: 'oa_fee_trip', folder: 'qelclfbx' },
      { id: 204, name: '费用支付', table: 'oa_fee_sum_pay', folder: 'qelfeepay' },
      {
        id: 205,
        name: '费用报销',
        table: 'oa_fee_wipe',
        folder: 'qelfybx',
        save: saveReimbursement,
        onStart: addClaimLines,
      },
      { id: 206, name: '借资申请', table: 'oa_fee_yj', folder: 'qeljksq' },
    ]),
    ...flowsOf('费用相关', sharedFeeChain, [
      { id: 207, name: '费用分摊会签', table: 'oa_fee_ft', folder: 'qelfyft' },
    ]),
  ],
  functions: {
    ...feeFunctions,
    pro_oa_fee_wipe_save: saveReimbursement,
    pro_oa_fee_wipe_dtl_edit: editClaimLine,
  },
  modules: [
    {
      controller: 'finance',
      title: '费用报销',
      appTID: 'QEL_TESBO_FEE_FYBX',
      table: 'first_fybx',
      key: 'buzPKID',
      onStart: claimApplication,
      rows: { baoxiaolist: claimLines, zfmxlist: payments },
      actions: {
        getfybxinfo: load,
        AddFYBX: addReimbursement,
        GetFYBXDetails: linesOfNewest,
        FYBXDetailsEdit: updateRow(claimLines),
        AddZFDetails: addRow(payments),
        UpdateZFDetails: updateRow(payments),
        DelZFDetails: removeRow(payments),
        UpdateZFInfo: saveDeduction,
      },
    },
  ],
  legacyServices: { 'Common/GetLCList': claimableFlows },
  // `claimable` selects by `employee_id` and by the statuses 5 and 6, so a demo application can be
  // reimbursed only by a user with its employee's id.
  demo: ({ tables, people }) => addFeeApplications(tables, personNamed(people, '陈晓雯')),
} satisfies Subject
