import { keptKey, text } from '../engine'
import { terminalType, withoutRows } from './parts/first'
import { coreRequest } from './parts/firstcore'

/** The first generation's request for new core terminals. */
export default coreRequest({
  name: '核心终端新增申请',
  page: 'hxzd_new',
  flow: 'QEL_TESBO_YX_HXZDADD',
  controller: 'hxzdn',
  stem: 'HXZDXZ',
  log: 'bdlx_yx_hxzdxz_logBuztype',
  terminal: { terminal_name: text('终端名称：'), terminal_id: keptKey(0), terminal_lx: terminalType() },
  needsRows: ['next', withoutRows],
})
