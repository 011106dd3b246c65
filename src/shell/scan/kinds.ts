import type { CodeKind } from '../../platform/scanner'

/** The barcode formats used on goods and parcels. */
export const barCodes: CodeKind[] = ['code_128', 'ean_8', 'ean_13']
