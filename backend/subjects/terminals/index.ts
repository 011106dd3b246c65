import type { Subject } from '../../server/subject'
import { manager, provinceManager } from '../../server/workflow/approvalChains'
import { flowsOf } from '../../server/workflow/versions'
import { requestModules } from './requests'
import { addCodes, scanController, scanFunctions, scannedPurchases } from './scans'

const approvalChain = [[manager], [provinceManager]]

/** Terminals are added, removed and given other suppliers, and what they buy is scanned. */
export default {
  flows: flowsOf('营销管理', approvalChain, [
    { id: 331, name: '核心终端新增申请', table: 'oa_hxzd_sq', folder: 'qelhxzdadd' },
    { id: 332, name: '核心终端删除申请', table: 'oa_hxzd_sq', folder: 'qelhxzddel' },
    { id: 333, name: '处方药终端新增', table: 'oa_hxzd_sq', folder: 'qelhxzdcfyadd' },
    { id: 334, name: '处方药终端删除', table: 'oa_hxzd_sq', folder: 'qelhxzdcfydel' },
    // Both page sets have this page for approvers.
    {
      id: 335,
      name: '核心变更申请',
      table: 'oa_xs_zdsy_change',
      folder: 'qelzdsygg',
      pages: ['Apply', 'Apply'],
    },
  ]),
  modules: requestModules,
  functions: scanFunctions,
  legacyServices: scanController,
  views: { oa_zdsm_tj_v: scannedPurchases },
  demo: addCodes,
} satisfies Subject
