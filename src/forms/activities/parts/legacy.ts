/*
 * Builds a multi-product picker on the legacy openers, storing comma-joined names and ids, and
 * form settings whose key and load hook share one constant.
 */
import { legacyHeaderChecks, products } from '../../engine'
import { emptyKey } from '../../parts/emptyKey'

/** Shared by the two legacy activity forms. */

export const promoted = products(
  '推广产品',
  { ration_cp: 'cp_jc', ration_cp_id: 'cp_id' },
  { legacy: true, control: 'tgcp', emptyValues: { ration_cp_id: '' } },
)

const key = 'crm_active_id'

export const legacyActivity = {
  key,
  removesAll: true,
  checks: legacyHeaderChecks,
  onLoad: emptyKey(key),
} as const
