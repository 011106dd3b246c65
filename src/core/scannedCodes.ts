import { storage } from '../platform/storage'

/** Storage key for the codes of the latest scan session, each followed by a comma. */
const key = '$barcode'

export const storeCodes = (codes: Iterable<string>) => storage.set(key, [...codes, ''].join(','))

/** Starts a scan session. Its codes are stored in scan order, without duplicates. */
export function newScanList(): (code: string) => void {
  const codes = new Set<string>()
  return (code) => storeCodes(codes.add(code))
}

export const scannedCodes = () => (storage.get(key) ?? '').split(',').filter(Boolean)
