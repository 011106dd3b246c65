/*
 * Binds one kind of an employee's attachments to a page. The employee's id is read when the store
 * asks for it, not when it is created.
 */
import { useAttachments } from '../../../attachments/attachments'
import type { FormState } from '../../engine'
import type { FileServer } from './fileServers'

/** One kind of the employee's attachments, loaded immediately. */
export function useEmployeeFiles({ page, api, record }: FormState, server: FileServer, kind: string) {
  const files = useAttachments(
    page,
    server.files(api, () => record.employee_id as number, kind),
  )
  void files.load()
  return files
}
