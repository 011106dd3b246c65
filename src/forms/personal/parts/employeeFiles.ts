import { useAttachments } from '../../../attachments/attachments'
import type { Filling } from '../../engine'
import type { FileServer } from './fileServers'

/** One kind of the employee's attachments, which are read at once. */
export function useEmployeeFiles({ page, office, record }: Filling, server: FileServer, kind: string) {
  const files = useAttachments(
    page,
    server.files(office, () => record.employee_id as number, kind),
  )
  void files.load()
  return files
}
