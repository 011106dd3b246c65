import type { Row } from '../../core/answers'
import { callController } from '../../core/firstserver'
import { accepted } from '../../core/office'
import { commonOpeners } from '../../core/pickeropeners'
import { alert } from '../../platform/dialogs'
import { firstForm } from '../engine/definition'
import { area, choice, kept, number, picked, savedValues, text } from '../engine/fields'
import { rowList } from '../engine/rowlist'
import { controllerRows } from '../engine/rowstores'
import { owners, payment } from './parts/payments'

/** What is claimed of the linked fee application; its lines are the server's. */
const baoxiaolist = rowList({
  title: '报销明细',
  table: 'baoxiaolist',
  key: 'oa_fee_wipe_dtl_id',
  words: { save: '确定' },
  fields: {
    km_name: text('科目名称'),
    apply_fee: number('申请数量(元)'),
    apply_wipe_je: number('申请核销数量(元)'),
    sp_wipe_je: number('批准核销数量(元)'),
    fact_hx_fee: number('实际核销数量(元)'),
    dtl_zy: text('摘要'),
  },
  store(form, list) {
    const rows = controllerRows('finance', {
      list: ['GetFYBXDetails', () => ({ oa_fee_apply_id: (form.record as Row).oa_fee_apply_id })],
      update: [
        'FYBXDetailsEdit',
        (line) => ({ [list.key]: line[list.key], ...savedValues(list.fields, line) }),
      ],
    })(form)
    return { ...rows, list: async () => form.server.brought?.('baoxiaolist') ?? rows.list() }
  },
})

/** How and to whom the money is paid. A request that is opened again takes no further payments. */
const zfmxlist = rowList({
  title: '支付明细',
  table: 'zfmxlist',
  key: 'oa_fee_wipe_pay_id',
  words: { save: '确定' },
  fields: payment,
  store: (form) => ({
    ...controllerRows('finance', {
      parent: 'oa_fee_wipe_id',
      ...(form.isNew.value && { add: ['AddZFDetails'] }),
      update: ['UpdateZFDetails'],
      remove: [
        'DelZFDetails',
        ({ oa_fee_wipe_id, oa_fee_wipe_pay_id }) => ({ oa_fee_wipe_id, oa_fee_wipe_pay_id }),
      ],
    })(form),
    // The server lists them only with the record; those of a new one are known here alone.
    list: async () => form.server.brought?.('zfmxlist') ?? [...(form.lists.zfmxlist?.rows.value ?? [])],
  }),
})

/** 费用报销 of the first generation: the spending of an approved fee application is claimed. */
export default firstForm({
  title: '费用报销',
  flow: 'QEL_TESBO_FEE_FYBX',
  controller: 'finance',
  members: { load: 'getfybxinfo', add: 'AddFYBX' },
  log: 'bdlx_yx_fybx_logBuztype',
  closesPhotos: true,
  saveLabel: '填写费用报销明细',
  fields: {
    oa_fee_apply_id: kept<string | number>(''),
    xglc: picked('相关流程：', {
      opener: commonOpeners.openmCtr010,
      asks: () => ['xglc', 0],
      takes: ([flow]) => ({ oa_fee_apply_id: flow.buzPKID, xglc: flow.in_sp_caption }),
    }),
    wipe_class: { ...choice('归属类型：', { rows: owners }), initial: '个人' },
    fee_wipe_no: text('单据编号：'),
    wipe_memo: area('报销说明：'),
  },
  section: {
    title: '其它',
    control: 'saveother',
    fields: { deduct_je: text('扣款：'), use_memo: area('领款说明：') },
    async save({ record }) {
      const outcome = await callController('finance', 'UpdateZFInfo', { ...record, isNew: false })
      if (await accepted(outcome, { first: 'errorMsgTxt' })) await alert('保存成功')
    },
  },
  lists: { baoxiaolist, zfmxlist },
  pages: {
    fybxApply: {
      heading: '费用报销申请表',
      closedMessage: '报销已经保存，不能重新修改',
      beforeNext: ({ lists }) => (lists.baoxiaolist?.rows.value.length ? undefined : '请填写报销明细！'),
    },
    fybxApprove: { heading: '费用报销审批', approves: true, readOnly: true },
  },
})
