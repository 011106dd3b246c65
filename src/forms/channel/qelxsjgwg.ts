import { headerChecks, recordRows, requestForm } from '../engine'
import { requireOffences, terminalPrices, terminalReport } from './parts/prices'

/** 产品零售价违规终端上报: a terminal sells at prices that break the firm's rules. */
export default requestForm({
  ...terminalReport,
  table: 'oa_xs_jgwg',
  checks: headerChecks,
  lists: {
    xsjgwglist: terminalPrices({
      store: recordRows({ parent: 'oa_xs_jgwg_id' }),
      actions: ['add', 'update'],
    }),
  },
  before: { next: requireOffences },
  pages: { Apply: {}, Examine: { lock: { record: ['ended', 'cameBack'], rows: 'ended' } } },
})
