/*
 * Builds the form that starts a commercial delivery and collects its order lines. The main record
 * is saved first, through its own button, because the lines are stored under its key; the step to
 * the next person then requires at least one line. Lines are read, added and removed through the
 * `ccd` services.
 */
import { acceptedOrAlert } from '../../core/api/apiClient'
import { textarea, group, requireRows, hidden, hiddenKey, number, rowList, text, valuesOf } from '../engine'
import { inRange } from './parts/amounts'
import { applicationForm } from './parts/applicationForm'
import { addLine, ccd, ccdLines } from './parts/ccd'
import { orderLineFields, orderLines } from './parts/orderLines'
import { basicChecks, buyingUnit, creditFigures, passedOn } from './parts/record'

/**
 * Shown both when the request is unsaved and when it has no lines.
 */
const noLines = '请填写订货明细！'

const dinghuolist = rowList({
  ...orderLines,
  fields: {
    ...orderLineFields({
      legacy: true,
      unit: ({ unit_id }) => unit_id,
      // These come from the picked product and fill the two hidden fields below.
      extraValues: ({ sum_sl, main_code }) => ({ sum_sl, in_cp_main_code: main_code }),
    }),
    /** The quantity that was invoiced before. */
    sum_sl: hiddenKey(0),
    in_cp_main_code: hiddenKey(),
  },
  labels: { add: '添加' },
  staysOpen: true,
  carryOver: ['in_cp_main_code'],
  // Lines are listed by the record's `in_sp_id`, but added and removed under the form's key.
  store: ({ record, key }) => ({
    list: () => ccdLines('GetDingHuoDetails', record.in_sp_id),
    add: (line) => addLine('DingHuoDetailsEdit', { ...line, oa_fhd_id: key() }, 'oa_fhd_dtl_id'),
    // A refused removal is reported to the user.
    remove: async (line) =>
      acceptedOrAlert(
        await ccd('DingHuoDetailsDel', { oa_fhd_id: key(), ...valuesOf(line, ['oa_fhd_dtl_id', 'goodsid']) }),
      ),
  }),
})

/**
 * Kept in a constant because the range checks need the same fields that the form shows.
 */
const figures = creditFigures((label) => number(`${label}：`))

/** 发货申请单: a representative starts a commercial delivery. */
export default applicationForm({
  title: '发货申请单',
  fields: {
    ...buyingUnit('购货单位：', { legacy: true }),
    fhd_no: text('合同编号：'),
    in_fh_lxr_phone: text('联系电话：', { keyboard: 'tel' }),
    unit_address: textarea('仓库地址：'),
    ...figures,
    ...group('回笼', { fh_memo: textarea('应收账款回笼计划：'), fk_fs: textarea('本次发货回笼约定：') }),
    ...passedOn,
    t_bcfhhlyd: hidden(''),
    businesstype: hidden(0),
    businesstype_name: hidden('请选择'),
    fh_address: hidden('请选择'),
    fh_lxr: hidden(''),
    fh_lxr_phone: hidden(''),
  },
  lists: { dinghuolist },
  checks: [...basicChecks(['in_arch_code', 'in_sp_caption', 'unit_address']), ...inRange(figures)],
  saveLabel: '生成发货明细',
  saveControl: 'fahuomingxibtn',
  unsavedMessage: noLines,
  before: { next: requireRows('dinghuolist', noLines) },
  pages: { CommercialDeliveryApply: {} },
})
