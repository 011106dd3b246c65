/*
 * Supplies the header fields and the form options for a display agreement with a store, leaving
 * the table name to the caller. The amount is computed from the number of stores and the fee per
 * store, and `lacksAmount` multiplies the same two columns again, so both places must change
 * together.
 */
import type { Row } from '../../../core/api/answers'
import { multiply } from '../../../core/utils/money'
import {
  choice,
  date,
  headerChecks,
  group,
  requireRows,
  isEmpty,
  isEmptyOrZero,
  number,
  product,
  recordRows,
  rowList,
  display,
  terminal,
  text,
} from '../../engine'
import { figure, productChoice, productLines } from './lines'

/** Shared by the display cooperation request and its cash-out. */

export const cooperationFields = {
  ...terminal('终端名称', { zdmc: 'unit_name', zdid: 'unit_id' }, { control: 'zdmc' }),
  dz: text('地址'),
  hzzq: date('合作开始时间', { control: 'startrqpicker' }),
  hzzq_js: date('合作结束时间', { control: 'endrqpicker' }),
  jhqd: text('进货渠道'),
  ...group('费用', {
    hzmdsl: number('合作门店数量（家）'),
    mjmdfy: number('每门店费用（元/家）'),
    je: display('金额（元）', {
      computed: {
        from: ['hzmdsl', 'mjmdfy'],
        // Gives no amount until both factors are filled: 3 stores at 200 make 600, but 3 stores
        // with a blank fee stay undefined.
        value: (stores, fee) => (isEmpty(stores) || isEmpty(fee) ? undefined : multiply(stores, fee)),
      },
    }),
    zffs: choice('支付方式', { items: ['对公打款', '折扣折让'], control: 'zfpicker' }),
  }),
}

/** The amount is read-only, so a factor that is not a number gets the validation error instead. */
const lacksAmount = (je: unknown, { hzmdsl, mjmdfy }: Row) =>
  isEmptyOrZero(je) && !Number.isNaN(multiply(hzmdsl, mjmdfy))

/**
 * One name fixes the whole storage: 'x' puts the lines in 'x_dtl', linked to their header by
 * 'x_id'. The check on `je` needs its own test, because 0 stores at 200 must be reported as a
 * missing amount.
 */
export const cooperation = (table: string) =>
  ({
    table,
    sets: ['views'],
    checks: [
      ...headerChecks,
      ['zdmc', '请填写终端名称!'],
      ['hzzq', '请填写合作开始时间!'],
      ['hzzq_js', '请填写合作结束!'],
      ['jhqd', '请填写进货渠道'],
      ['hzmdsl', '请填写合作门店数量（家）'],
      ['mjmdfy', '请填写每门店费用（元/家）'],
      ['je', '请填写金额', lacksAmount],
      ['zffs', '请填写支付方式'],
    ],
    periods: [['hzzq', 'hzzq_js']],
    lists: {
      falist: rowList({
        ...productLines,
        table: `${table}_dtl`,
        fields: {
          ...product('产品规格', { cp_mc: 'cp_jc', cp_id: 'cp_id' }, productChoice),
          jgsl: figure('进购数量', '进购数量不能为空，请录入!'),
        },
        store: recordRows({ parent: `${table}_id` }),
      }),
    },
    before: { next: requireRows('falist', '请填写申请明细后转下一步！') },
    lock: { rows: 'ended' },
    pages: { Apply: {}, Examine: {} },
  }) as const
