import { legacyProductsOf } from '../../core/legacy/lookups'
import { controllerRows, legacyHeaderChecksInNewWords, legacyForm, requireRows } from '../engine'
import { terminalPrices, terminalReport } from './parts/prices'

const store = controllerRows('xsjgwg', {
  parent: 'oa_xs_jgwg_id',
  embedded: 'xsjgwglist',
  add: ['addDtlInfo'],
  update: ['updateDtlInfo'],
  remove: ['delDtlInfo', ['oa_xs_jgwg_dtl_id']],
})

/** 产品零售价违规终端上报 (legacy): a report of a terminal's retail price violations. */
export default legacyForm({
  ...terminalReport,
  flow: 'QEL_TESBO_YX_JGWG',
  log: 'bdlx_yx_xsjgwg_logBuztype',
  controller: 'xsjgwg',
  members: { load: 'getdetail', add: 'addMainInfo', update: 'updateMainInfo' },
  key: 'oa_xs_jgwg_id',
  extraColumns: ({ key }) => ({ buzPKID: key() }),
  checks: legacyHeaderChecksInNewWords,
  // This form requests its products with the placeholder text in place of a post id.
  lists: { xsjgwglist: terminalPrices({ store }, { items: () => legacyProductsOf('请选择') }) },
  removesFiles: 'Common/DelFile',
  removesAll: true,
  unsavedMessage: '请保存基本信息！',
  before: { send: requireRows('xsjgwglist', '产品明细信息不能为空，请先录入相关数据！') },
  pages: { Apply: {}, Examine: { heading: '产品零售价违规终端上报审批', approves: true } },
})
