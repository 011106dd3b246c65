/*
 * Sets up the shipping request for the legacy server, where the xsfh controller loads and saves
 * the record and adds and deletes its order lines. Both pages share the fields, but differ in
 * their checks and in what a new line takes over.
 */
import { controllerRows, legacyForm, requireRows, hidden, rowList } from '../engine'
import { orderLineFields, orderLines } from './parts/orderLines'
import { basicChecks, creditChecks, requestFields, shippingFlow } from './parts/record'

const fields = {
  ...orderLineFields({
    legacy: true,
    unit: () => '',
    extraValues: ({ main_code }) => ({ cp_main_code: main_code }),
  }),
  t_je: hidden(''),
}

/**
 * The store names a member for adding and one for deleting, but none for updating a line.
 */
const lines = (carryOver: 'all' | ['cp_main_code']) => ({
  mxlist: rowList({
    ...orderLines,
    fields,
    staysOpen: true,
    carryOver,
    store: controllerRows('xsfh', {
      parent: 'oa_fhd_id',
      embedded: 'mxlist',
      add: ['AddDtl'],
      remove: [
        'DelDtl',
        ({ oa_fhd_id, oa_fhd_dtl_id, goodsid }) => ({ oa_fhd_id, oa_fhd_dtl_id, goods_d: goodsid }),
      ],
    }),
  }),
})

const checks = (noAddress?: string) => [
  ...basicChecks(['in_arch_code', 'in_sp_caption', 'fh_address'], noAddress),
  ...creditChecks,
]

/** 发货申请 (shipping request) on the legacy server. */
export default legacyForm({
  title: '发货申请',
  ...shippingFlow,
  controller: 'xsfh',
  members: { load: 'getdetail', add: 'SaveMain', update: 'SaveMain' },
  key: 'oa_fhd_id',
  hidesAgreement: true,
  removesFiles: 'Common/DelFile',
  removesAll: true,
  fields: {
    ...requestFields({ legacy: true }),
    t_bcfhhlyd: hidden('请选择'),
  },
  lists: lines(['cp_main_code']),
  saveControl: 'SaveMainbtn',
  pages: {
    Apply: {
      // Stays 0 on the applicant's repeated saves too, whereas the approvers' page sends the
      // record's key.
      extraColumns: () => ({ buzPKID: 0 }),
      checks: checks('仓库地址不能为空！'),
      unsavedMessage: '请保存基本信息！',
      before: { next: requireRows('mxlist', '请填写订货明细！') },
    },
    Examine: {
      approves: true,
      extraColumns: ({ key }) => ({ buzPKID: key() }),
      checks: checks(),
      lists: lines('all'),
    },
  },
})
