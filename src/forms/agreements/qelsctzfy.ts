import {
  textarea,
  isEmpty,
  isEmptyOrZero,
  hiddenKey,
  number,
  period,
  requestForm,
  rowList,
  display,
  withOptions,
} from '../engine'
import { awaitQuota, loadQuota, quotaRows } from './parts/quota'

/** The page sets label the amount differently. */
const lines = (amount: string) =>
  rowList({
    title: '费用明细',
    table: 'oa_fee_marketing_dtl',
    fields: {
      item_memo: textarea('项目名称'),
      apply_fee: number(`申请${amount}`, { initial: 0 }),
      approve_fee: number(`审批${amount}`, { initial: 0 }),
    },
    checks: [
      ['apply_fee', `请填入申请${amount}！`, isEmptyOrZero],
      ['item_memo', '请填入项目名称！'],
      [
        'approve_fee',
        `审批${amount}不能大于申请${amount}！`,
        (fee, row) => Number(fee) > Number(row.apply_fee),
      ],
    ],
    updateChecks: true,
    controls: ['addchanp', 'concel', 'save'],
    store: quotaRows,
  })

/** 市场拓展费用申请: asks for money to expand the market, against the quota of a post in a finance period. */
export default requestForm({
  title: '市场拓展费用申请',
  table: 'oa_fee_marketing',
  fields: {
    ...period('财务周期', 'GetCWZQ', { period_name: 'text', period_id: 'value' }, { control: 'zqpicker' }),
    // A save must not take over stored figures, which may be outdated or belong to another period.
    ...withOptions(
      {
        fee_je: display('费用额度', { saved: false, loaded: true }),
        apply_jee: display('已申请', { saved: false }),
        sp_je: display('已审批', { saved: false }),
        rest_fee: display('剩余额度', { saved: false }),
        sum_applied_fee: hiddenKey(),
        sum_approve_fee: hiddenKey(),
      },
      { equals: () => true },
    ),
  },
  lists: { chanplist: lines('金额') },
  onLoad(form) {
    const { record } = form
    Object.assign(record, { apply_jee: record.sum_applied_fee, sp_je: record.sum_approve_fee })
    // A period without a quota is saved without sums, but the server may keep the quota of an earlier one.
    if (isEmpty(record.sum_applied_fee)) record.fee_je = ''
    if (!form.isNew.value || record.period_name) loadQuota(form)
  },
  // The quota depends on the applicant's post, so a period chosen before that has loaded waits for `onLoad`.
  derive: (form, field) => field === 'period_name' && form.phase.value === 'ready' && loadQuota(form),
  unsavedMessage: '请先保存基本信息！',
  beforeSave: awaitQuota,
  lock: { untilSaved: true },
  pages: { Apply: {}, Examine: {}, 'views/Examine': { lock: { rows: 'submitted', untilSaved: true } } },
  views_wf2: { lists: { chanplist: lines('数量(元)') } },
})
