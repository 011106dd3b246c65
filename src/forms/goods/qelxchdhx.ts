/*
 * Declares the form that writes off a month of a promotion, with one line for each product and its
 * gift medicine. `periods` guards the two dates: if a change puts the end before the start, the
 * date just changed is emptied. Attachments are never locked, so they can still be added during
 * approval.
 */
import {
  textarea,
  choice,
  date,
  headerChecks,
  hiddenKey,
  month,
  requestForm,
  rowList,
  terminal,
  text,
} from '../engine'
import { lineProduct, productLinesOf } from './parts/productLines'

/**
 * `value` is the product's key, which ends up in `zy_id`; 381 is also the preset product in
 * `qelxchdcply.ts`.
 */
const gifts = [
  { text: '青岫安颗粒10＊3', value: 10380 },
  { text: '复方岚竹合剂（澄羽）10＊6', value: 381 },
]

/** The sell-through of each product, and the gift medicine that is written off for it. */
const xsjgwglist = rowList({
  ...productLinesOf('oa_xchd_hx'),
  title: '核销明细',
  fields: {
    ...lineProduct(),
    pre_month_dx: text('上月动销', { keyboard: 'decimal' }),
    cur_month_dx: text('本月动销', { keyboard: 'decimal' }),
    zy_mc: choice('赠药', {
      items: gifts,
      control: 'cppicker2',
      initial: '请选择',
      storesText: true,
      // `zy_mc` stores the text, so the key needs a field of its own: choosing the second gift
      // sets `zy_id` to 381. Until a choice is made, `zy_id` keeps what `hiddenKey(0)` gives it.
      toValues: ({ value }) => ({ zy_id: value }),
    }),
    zy_id: hiddenKey(0),
    hx_num: text('核销数量', { keyboard: 'decimal' }),
  },
})

/**
 * Taken apart so that the form can list the key before the name, the reverse of the mapping's
 * order.
 */
const { hzlx_unit_id, hzlx_unit_name } = terminal(
  '终端名称',
  { hzlx_unit_name: 'unit_name', hzlx_unit_id: 'unit_id' },
  { control: 'zdmc', required: '请填写终端名称!' },
)

/** 消促核销: one month of a consumer promotion at a terminal is written off. */
export default requestForm({
  title: '消促核销',
  table: 'oa_xchd_hx',
  fields: {
    hzlx_unit_id,
    hzlx_unit_name,
    active_time: date('活动开始', { control: 'startdatepicker' }),
    end_time: date('活动结束', { control: 'enddatepicker' }),
    md_js: text('门店家数', { keyboard: 'numeric' }),
    hx_month: month('核销月份', { control: 'monthdatepicker' }),
    active_memo: textarea('活动说明'),
    channels: text('活动渠道'),
    dytbzysl: text('当月提报赠药数量'),
    jgzysl: text('机构赠药数量'),
    zyqd: text('赠药渠道'),
  },
  checks: headerChecks,
  periods: [['active_time', 'end_time']],
  lists: { xsjgwglist },
  lock: { files: 'never' },
  pages: { Apply: {}, Examine: {} },
})
