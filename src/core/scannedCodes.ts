import { storage } from '../platform/storage'

/** The codes of the latest visit to a scanner, each followed by a comma. */
const key = '$barcode'

export const keepCodes = (codes: Iterable<string>) => storage.set(key, [...codes, ''].join(','))

/** Begins a visit; its codes are kept in the order of reading, each once. */
export function newScanList(): (code: string) => void {
  const codes = new Set<string>()
  return (code) => keepCodes(codes.add(code))
}

export const scannedCodes = () => (storage.get(key) ?? '').split(',').filter(Boolean)
