import { textarea, terminal } from '../engine'
import { coreRequest } from './parts/legacyCore'

/** The legacy request to remove core terminals. */
export default coreRequest({
  name: '核心终端删除申请',
  page: 'hxzd_del',
  flow: 'QEL_TESBO_YX_HXZDADEL',
  controller: 'hxzddel',
  stem: 'HXZDSC',
  log: 'bdlx_yx_hxzdsc_logBuztype',
  terminal: terminal(
    '终端名称：',
    { terminal_name: 'unit_name', terminal_id: 'unit_id' },
    { legacy: true, control: 'zdmc', noKey: 0, post: ({ owner }) => owner.curUserStations },
  ),
  notes: { change_memo: textarea('删除原因：') },
  needsRows: ['over', '请填写申请明细信息！'],
})
