import { toast } from '../platform/dialogs'
import { storage } from '../platform/storage'

/** Storage key for the codes of the latest scan session, each followed by a comma. */
const key = '$barcode'

const joined = (codes: Iterable<string>) => [...codes, ''].join(',')

export const storeCodes = (codes: Iterable<string>) => storage.set(key, joined(codes))

/** Stores codes that the user expects to find again after closing the app, and says so if there is no room. */
export function keepCodes(place: string, text: string) {
  if (!storage.set(place, text)) toast('手机存储空间不足，关闭应用后，扫描的码会丢失', 'long')
}

/** Starts a scan session. Its codes are stored in scan order, without duplicates. */
export function newScanList(): (code: string) => void {
  const codes = new Set<string>()
  return (code) => keepCodes(key, joined(codes.add(code)))
}

export const scannedCodes = () => (storage.get(key) ?? '').split(',').filter(Boolean)
