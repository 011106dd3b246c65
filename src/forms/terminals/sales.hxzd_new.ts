import { hiddenKey, text } from '../engine'
import { terminalType, withoutRows } from './parts/legacy'
import { coreRequest } from './parts/legacyCore'

/** The legacy request for new core terminals. */
export default coreRequest({
  name: '核心终端新增申请',
  page: 'hxzd_new',
  flow: 'QEL_TESBO_YX_HXZDADD',
  controller: 'hxzdn',
  stem: 'HXZDXZ',
  log: 'bdlx_yx_hxzdxz_logBuztype',
  terminal: { terminal_name: text('终端名称：'), terminal_id: hiddenKey(0), terminal_lx: terminalType() },
  needsRows: ['next', withoutRows],
})
