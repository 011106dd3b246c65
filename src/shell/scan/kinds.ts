import type { CodeKind } from '../../platform/scanner'

/** What stands on goods and parcels. */
export const barCodes: CodeKind[] = ['code_128', 'ean_8', 'ean_13']
