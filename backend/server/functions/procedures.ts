/*
 * Answers two procedures with a single out_result each. The key procedure passes on the field name
 * it was given, or an empty text if the value is missing.
 */
import { serverFunction, type ServerFunction } from './function'
import { optionalParameter } from './parameters'

/** Procedures that allocate a key or register a device. */
export const procedures: Record<string, ServerFunction> = {
  getnewno: serverFunction(
    { in_field_name: optionalParameter('varchar') },
    ({ in_field_name }, { tables }) => ({
      out_result: tables.nextKey(in_field_name),
    }),
  ),
  pro_bbsp_updatemobileuuid: serverFunction(
    {
      in_cid: 'varchar',
      in_deviceid: 'varchar',
      in_username: 'varchar',
      in_devicetoken: 'varchar',
      in_devicetype: 'varchar',
      in_udid: 'varchar',
      in_appversion: 'varchar',
    },
    (device, { tables }) => {
      // The values go in under their parameter names, with the in_ prefix kept.
      tables.insert('pub_mobile', 'pub_mobile_id', device)
      return { out_result: 1 }
    },
  ),
}
