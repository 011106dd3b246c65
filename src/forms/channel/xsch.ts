/*
 * Defines a legacy report whose detail rows are created by the server. The scan component hands
 * each code to target, which sends it under the report's key and appends the returned row to
 * mxlist. Later edits and removals of that row go through the list's own controller store, and
 * requireSentCodes runs before the next step.
 */
import type { Row } from '../../core/api/answers'
import { acceptedRow } from '../../core/api/transport'
import { callController } from '../../core/legacy/server'
import {
  textarea,
  controllerRows,
  legacyHeaderChecksInNewWords,
  legacyForm,
  hiddenKey,
  custom,
  rowList,
  display,
  text,
  valuesOf,
} from '../engine'
import { requireSentCodes, type CodeTarget } from '../parts/scanning'
import Scans from '../parts/Scans.vue'

const blankRow = {
  oa_xs_ch_dtl_id: 0,
  oa_xs_ch_id: 0,
  cp_id: 0,
  ch_num: '',
  ch_dtl_memo: '',
  cp_zgm: '',
  cp_ph: '',
  cp_jc: '',
}

/**
 * Starting from blankRow fills in columns the row lacks, and its key list drops everything else,
 * so an update sends exactly these eight columns.
 */
const ownColumns = (row: Row) => valuesOf({ ...blankRow, ...row }, Object.keys(blankRow))

/** The server turns a code into a row, or returns the key 0 if it creates none. */
const target: CodeTarget = {
  column: 'cp_zgm',
  async store(cp_zgm, { key, lists }) {
    const sent = { ...blankRow, oa_xs_ch_id: key(), cp_zgm }
    const outcome = await callController('xsch', 'addmxInfo', sent)
    // The server's columns win over the sent ones. An answer without a row leaves oa_xs_ch_dtl_id
    // at the 0 from blankRow, so the list stays as it is, while the caller still receives the
    // outcome.
    const row = { ...sent, ...acceptedRow(outcome) }
    if (row.oa_xs_ch_dtl_id > 0) lists.mxlist?.change((rows) => [...rows, row])
    return outcome
  },
}

/** 产品窜货举报 (legacy): reports cross-region selling; its rows come from scanned supervision codes (监管码). */
export default legacyForm({
  title: '产品窜货举报',
  flow: 'QEL_TESBO_YX_XSCH',
  log: 'bdlx_yx_xsch_logBuztype',
  controller: 'xsch',
  members: { load: 'getdetail', add: 'SaveMainInfo', update: 'UpdateMainInfo' },
  key: 'oa_xs_ch_id',
  fields: {
    unit_id: hiddenKey(0),
    unit_name: text('终端名称', { required: '请填写终端名称!' }),
    unit_address: text('终端地址', { required: '请填写终端地址!' }),
    ch_memo: textarea('备注'),
    ch_status: hiddenKey(0),
    scans: custom(Scans, undefined, { saved: false, props: { target } }),
  },
  checks: legacyHeaderChecksInNewWords,
  lists: {
    mxlist: rowList({
      title: '窜货明细',
      table: 'oa_xs_ch_dtl',
      fields: {
        cp_jc: display('产品规格'),
        cp_zgm: display('监管码'),
        cp_ph: display('批号'),
        ch_num: text('数量', { keyboard: 'numeric' }),
        ch_dtl_memo: text('备注'),
      },
      labels: { none: '还没有明细，请扫描产品的监管码' },
      store: controllerRows('xsch', {
        embedded: 'mxlist',
        update: ['updatemxInfo', ownColumns],
        remove: ['delmxInfo', ['oa_xs_ch_dtl_id']],
      }),
    }),
  },
  steps: ['next'],
  // Once the rows are locked this entry is false instead of a button, so no further codes can be
  // scanned.
  actions: ({ page, locked }) => [
    !locked.value.rows && { id: 'ZDSMbtn', label: '扫码', run: () => page.open('barcode2') },
  ],
  removesFiles: 'Common/DelFile',
  removesAll: true,
  unsavedMessage: '请保存基本信息！',
  before: { next: requireSentCodes },
  pages: { Apply: {}, Examine: { heading: '产品窜货举报审批' } },
})
