/*
 * Defines the reimbursement of an approved fee application. The application is chosen in `xglc`;
 * the first save sends it to a stored function, and `claim` runs as the follow-up that marks it as
 * used. Before a save `offerApplication` can lead the user to the same picker, and deleting goes
 * through `deleteAndRelease` to free the application again. Once the request has a key the picker
 * is read-only, since the lines already come from that application.
 */
import { newcommonOpeners } from '../../core/navigation/pickerOpeners'
import {
  textarea,
  choice,
  hidden,
  hiddenKey,
  picker,
  recordRows,
  requestForm,
  rowList,
  text,
} from '../engine'
import {
  applicationPicker,
  claim,
  deleteAndRelease,
  offerApplication,
  showApplication,
} from './parts/application'
import { baoxiaolist } from './parts/claimedLines'
import { deduction } from './parts/deduction'
import { owners, payment } from './parts/payments'

/**
 * The key is named because it is not simply the table name with `_id` added, the form that lists
 * without a `key` use, such as `oa_fee_sum_pay_dtl_id`.
 */
const zfmxlist = rowList({
  title: '支付明细',
  table: 'oa_fee_wipe_pay_dtl',
  key: 'oa_fee_wipe_pay_id',
  fields: payment,
  controls: ['addfeiy', 'new-cancelbtn', 'new-savebtn'],
  store: recordRows({ parent: 'oa_fee_wipe_id', keyless: true, author: { NotSaveUserInfo: true } }),
})

/**
 * One picker serves both the field and the offer before a save, so either way of choosing fills
 * the form alike.
 */
const relatedFlow = applicationPicker(newcommonOpeners.openmCtr010)

/** The stored function takes the applicant from the login; these are only placeholders. */
const applicant = {
  employee_id: 0,
  employee_no: 'in_employee_no',
  employee_name: 'in_employee_name',
  employee_stationid: 0,
  employee_stationname: 'in_employee_stationname',
  employee_deptid: 0,
  employee_deptname: 'in_employee_deptname',
}

/** 费用报销: the spending of an approved fee application is claimed. */
export default requestForm({
  title: '费用报销',
  table: 'oa_fee_wipe',
  procedure: {
    name: 'pro_oa_fee_wipe_save',
    columns: {
      oa_fee_apply_id: 'integer',
      oa_fee_wipe_id: 'integer',
      fee_wipe_no: 'varchar',
      wipe_class: 'varchar',
      employee_id: 'integer',
      employee_no: 'varchar',
      employee_name: 'varchar',
      employee_stationid: 'integer',
      employee_stationname: 'varchar',
      employee_deptid: 'integer',
      employee_deptname: 'varchar',
      wipe_memo: 'varchar',
      deduct_je: 'integer',
    },
  },
  // The `employee_` columns of the procedure have no field in this form, so their values are
  // supplied here.
  extraColumns: () => applicant,
  fields: {
    /** Stored with the claim, not by a save. */
    oa_fee_apply_caption: hidden('', { saved: false, loaded: true }),
    xglc: picker('相关流程', relatedFlow, {
      control: 'xglc',
      saved: false,
      // The server created the lines from the application chosen at the first save.
      readonly: ({ buzPKID }) => !!buzPKID,
    }),
    oa_fee_apply_id: hiddenKey(),
    wipe_class: choice('归属类型', { control: 'gslxpicker', items: owners, initial: '个人' }),
    fee_wipe_no: text('单据编号'),
    wipe_memo: textarea('报销说明'),
  },
  checks: [['flow_title', '请填写请请示题！']],
  onLoad: showApplication,
  before: { save: offerApplication(relatedFlow) },
  saveControl: 'feiyongmingxibtn',
  followUp: claim,
  onDelete: deleteAndRelease,
  section: deduction('oa_fee_wipe', 'edit-savebtn', '领款说明'),
  lists: { baoxiaolist, zfmxlist },
  lock: 'submitted',
  pages: { Apply: {}, Examine: {} },
})
