/*
 * Configures the legacy expense claim form and hands it to legacyForm, which gets two pages built
 * on the same fields and row lists. Choosing an application through xglc also fills
 * oa_fee_apply_id, and the request for the claim lines sends that id. On the apply page,
 * offerApplication runs before a save and can block it, while requireRows guards the next step
 * with baoxiaolist. The approval page is always locked and replaces zfmxlist with a copy that
 * differs only in its fields.
 */
import { acceptedOrAlert } from '../../core/api/apiClient'
import { callController } from '../../core/legacy/server'
import { commonOpeners } from '../../core/navigation/pickerOpeners'
import { formatDate } from '../../core/utils/dates'
import { textOf } from '../../core/utils/values'
import { textarea, choice, hiddenKey, number, picker, text } from '../../fields'
import { controllerRows, legacyForm, requireRows, rowList, type Section } from '../engine'
import { applicationPicker, offerApplication } from './parts/application'
import { owners, payment } from './parts/payments'

/**
 * The field xglc and the prompt before saving share this one configuration, so a choice made from
 * either fills the same two values, xglc and oa_fee_apply_id.
 */
const relatedFlow = applicationPicker(commonOpeners.openmCtr010)

/**
 * The keys serve twice: as the fields of a claim line and, through Object.keys, as the names
 * listed after oa_fee_wipe_dtl_id for FYBXDetailsEdit. Adding or renaming a key here therefore
 * changes the update as well as the display.
 */
const line = {
  km_name: text('科目名称'),
  apply_fee: number('申请数量(元)'),
  apply_wipe_je: number('申请核销数量(元)'),
  sp_wipe_je: number('批准核销数量(元)'),
  fact_hx_fee: number('实际核销数量(元)'),
  dtl_zy: text('摘要'),
}

/** The amounts claimed from the linked fee application. The server creates these lines. */
const baoxiaolist = rowList({
  title: '报销明细',
  table: 'baoxiaolist',
  key: 'oa_fee_wipe_dtl_id',
  labels: { save: '确定' },
  fields: line,
  store: controllerRows('finance', {
    embedded: 'baoxiaolist',
    list: ['GetFYBXDetails', (_, { record }) => ({ oa_fee_apply_id: record.oa_fee_apply_id })],
    update: ['FYBXDetailsEdit', ['oa_fee_wipe_dtl_id', ...Object.keys(line)]],
  }),
})

/** How and to whom the money is paid. Payments can't be added to a reopened request. */
const zfmxlist = rowList({
  title: '支付明细',
  table: 'zfmxlist',
  key: 'oa_fee_wipe_pay_id',
  labels: { save: '确定' },
  fields: payment,
  // The store is built from its owner because the add action depends on owner.key(). Without a
  // key, add is AddZFDetails; with one, the spread of false contributes nothing and the store has
  // no add action. The key is read once, when the store is built, so a key assigned later doesn't
  // take the action away from that store.
  store: (owner, list) =>
    controllerRows('finance', {
      parent: 'oa_fee_wipe_id',
      embedded: 'zfmxlist',
      ...(!owner.key() && { add: ['AddZFDetails'] }),
      update: ['UpdateZFDetails'],
      remove: ['DelZFDetails', ['oa_fee_wipe_id', 'oa_fee_wipe_pay_id']],
    })(owner, list),
})

/** The payments as their approver reads them. */
const readonlyPayments = {
  ...zfmxlist,
  fields: Object.fromEntries(
    Object.entries({
      ...payment,
      pay_rq: { ...payment.pay_rq, format: (date: unknown) => formatDate(textOf(date), 'yyyy/MM/dd') },
    }).map(([name, field]) => [name, { ...field, caption: () => `${field.label}:` }]),
  ),
}

/**
 * Only the colon differs between the pages: full-width on the apply page, half-width on the
 * approval page, where the payment captions end in the same half-width colon.
 */
const deduction = (colon: '：' | ':'): Section => ({
  title: '其它',
  control: 'saveother',
  fields: { deduct_je: text(`扣款${colon}`), use_memo: textarea(`领款说明${colon}`) },
  // isNew comes after the spread so that it stays false even if the values hold a property of that
  // name.
  save: async (_, values) =>
    acceptedOrAlert(await callController('finance', 'UpdateZFInfo', { ...values, isNew: false }), {
      prefer: 'errorMsgTxt',
    }),
})

/** 费用报销 (legacy): the spending of an approved fee application is claimed. */
export default legacyForm({
  title: '费用报销',
  flow: 'QEL_TESBO_FEE_FYBX',
  controller: 'finance',
  members: { load: 'getfybxinfo', add: 'AddFYBX' },
  log: 'bdlx_yx_fybx_logBuztype',
  returnedFields: [],
  // Photos can be added only on the page that created the request.
  lock: { upload: ({ extras }) => !!extras.appO_Id },
  labels: { files: '附件' },
  saveLabel: '填写费用报销明细',
  fields: {
    oa_fee_apply_id: hiddenKey(),
    xglc: picker('相关流程：', relatedFlow),
    wipe_class: choice('归属类型：', { items: owners, initial: '个人' }),
    fee_wipe_no: text('单据编号：'),
    wipe_memo: textarea('报销说明：'),
  },
  lists: { baoxiaolist, zfmxlist },
  pages: {
    fybxApply: {
      heading: '费用报销申请表',
      section: deduction('：'),
      lockedMessage: '报销已经保存，不能重新修改',
      unsavedMessage: '请填写报销明细！',
      before: { save: offerApplication(relatedFlow), next: requireRows('baoxiaolist', '请填写报销明细！') },
    },
    fybxApprove: {
      heading: '费用报销审批',
      approves: true,
      lock: 'always',
      section: deduction(':'),
      lists: { zfmxlist: readonlyPayments },
    },
  },
})
