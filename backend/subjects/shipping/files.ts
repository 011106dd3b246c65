/*
 * Ties uploaded files to shipping requests and lists them again. The upload itself happens before,
 * through the shared transfers; savefileInfo then writes the owner and the real name on the file's
 * entry, and GetFileInfoById finds it by that owner.
 */
import type { LegacyCall, LegacyService } from '../../server/legacy/call'
import { shippingFolder } from '../../server/legacy/transfers'
import { refuse } from '../../server/responses'
import { id, object, text } from '../../server/schema'
import { service } from '../../server/service'
import { requestOf, title } from './record'

/** The attachments of shipping requests. An uploaded file is named by its id. */
export const fileServices: Record<string, LegacyService> = {
  'SendGoods/savefileInfo': service(
    object({ oa_fhd_id: id, file_name: id, file_ClientType: id, file_realname: text, file_url: text }),
    ({ oa_fhd_id, file_name, file_ClientType, file_realname, file_url }, { tables, files }: LegacyCall) => {
      // The result isn't used: the request is looked up before anything is written to the file.
      requestOf(tables, oa_fhd_id)
      const file = files.find(file_name)
      // A file gets an owner once. After it is attached to request 7 its form_id is "7", and a
      // second call for it is refused.
      if (!file || file.form_id || !file_url.endsWith(`/webapi${shippingFolder}`))
        return refuse('没有此文件，或文件已有所属申请')
      const owner = { form_id: String(oa_fhd_id), form_type: title, file_clienttype: file_ClientType }
      return { result: Object.assign(file, owner, { file_realname }).file_id }
    },
  ),
  'SendGoods/GetFileInfoById': service(object({ oa_fhd_id: id }), ({ oa_fhd_id }, { files }: LegacyCall) =>
    files.of(String(oa_fhd_id), title).map(({ file_id, file_realname }) => ({
      file_id,
      file_name: String(file_id),
      file_realname,
      file_url: `/office/first/webapi${shippingFolder}`,
    })),
  ),
}
