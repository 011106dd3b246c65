import { legacyHeaderChecks, products } from '../../engine'

/** Shared by the two legacy activity forms. */

export const promoted = products(
  '推广产品',
  { ration_cp: 'cp_jc', ration_cp_id: 'cp_id' },
  { legacy: true, control: 'tgcp' },
)

export const legacyActivity = { key: 'crm_active_id', removesAll: true, checks: legacyHeaderChecks } as const
