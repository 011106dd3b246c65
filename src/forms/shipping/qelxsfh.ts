/*
 * Defines a shipping request whose record is kept in oa_fhd and whose order lines are stored as
 * rows under oa_fhd_id. Shared builders supply the usual fields, checks and line columns. The
 * applicant's page proposes a title from the chosen unit, while the approvers' page swaps in its
 * own line list and locks the record by status and current step.
 */
import { multiply } from '../../core/utils/money'
import { requireRows, hiddenKey, recordRows, requestForm, rowList } from '../engine'
import { proposeTitle } from '../parts/title'
import { orderLineFields, orderLines } from './parts/orderLines'
import { basicChecks, creditChecks, requestFields } from './parts/record'

/**
 * Neither amount is typed: a quantity of 3 at an ht_dj of 12.8 gives an ht_je of 38.4, and at a
 * zkh_dj of 12.16 a zkh_je of 36.48.
 */
const fields = {
  ...orderLineFields({ extraValues: ({ zkh_dj, main_code }) => ({ zkh_dj, cp_main_code: main_code }) }),
  ht_je: hiddenKey('', { computed: { from: ['fh_sq_num', 'ht_dj'], value: multiply } }),
  zkh_je: hiddenKey('', { computed: { from: ['fh_sq_num', 'zkh_dj'], value: multiply } }),
}

/**
 * What a new line takes over from the one before depends on the page: approvers get the whole line
 * repeated, applicants just its cp_main_code.
 */
const lines = (carryOver: 'all' | ['cp_main_code']) => ({
  mxlist: rowList({
    ...orderLines,
    fields,
    carryOver,
    store: recordRows({ parent: 'oa_fhd_id' }),
  }),
})

/** 发货申请: goods are shipped to a buying unit on credit. */
export default requestForm({
  title: '发货申请',
  table: 'oa_fhd',
  fields: requestFields(),
  columns: [
    'fhd_no',
    'unit_id',
    'unit_name',
    'unit_main_code',
    'fk_fs',
    'hk_addi_daynum',
    'targetposid',
    'fh_address',
    'fh_lxr',
    'fh_lxr_phone',
    'discountprice',
    'fh_status_name',
    'fh_memo',
    'input_man_id',
    'fh_status',
    'zxxh',
    'sum_ysk',
    'ht_hkts',
    'cht_ysk',
    'c60_ysk',
    'c90_ysk',
  ],
  lists: lines(['cp_main_code']),
  checks: [...basicChecks(['flow_archno', 'flow_title', 'fh_address']), ...creditChecks],
  saveControl: 'SaveMainbtn',
  distributes: 'only',
  before: { next: requireRows('mxlist', '请填写订单明细！') },
  pages: {
    Apply: {
      photos: { saveType: 1 },
      // Called with the name of the changed field, so without the guard an edit elsewhere would
      // propose the title anew.
      onChange({ record }, field) {
        if (field === 'unit_name') proposeTitle(record, `${record.unit_name}的发货申请`)
      },
    },
    Examine: {
      lists: lines('all'),
      lock: {
        // Of the approvers only the head of the commerce section may change the request.
        record: [
          'ended',
          ({ status, record }) => status === '审批中' && record.current_actname !== '商务科长审批',
        ],
        rows: ['finished', 'cameBack'],
      },
    },
  },
})
