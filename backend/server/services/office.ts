/*
 * Answers the small requests around the forms: who is signed in, which files belong to a form,
 * device registration, version checks and addresses. The first group runs through `service`, whose
 * handlers receive the user, the tables and the files. `openServices` and `addressOf` take only
 * the request body, so they check it themselves and have no user to rely on.
 */
import { fileRow } from '../files'
import { release } from '../release'
import { refuse } from '../responses'
import { id, list, nothing, object, scalar, text, type Parser } from '../schema'
import { service, type Service } from '../service'

const byForm = object({ formId: text, formType: text })
const byFormInSnakeCase = object({ form_id: text, form_type: text })

/** Pages send the owner of attachments in camel case or in snake case. */
const owner: Parser<{ formId: string; formType: string }> = (value, name) => {
  // `in` throws on anything but an object, so the first two checks must come before it. Such
  // values go to `byForm`, which judges them like any other malformed request. The presence of
  // `form_id` alone decides for snake case.
  if (typeof value !== 'object' || value === null || !('form_id' in value)) return byForm(value, name)
  const { form_id, form_type } = byFormInSnakeCase(value, name)
  return { formId: form_id, formType: form_type }
}

/** The user, attachments and the other small services. */
export const officeServices: Record<string, Service> = {
  'user/info': service(nothing, (_, { user }) => ({
    employeeID: user.employee_id,
    employeeNO: user.employee_no,
    employeeName: user.employee_name,
    employeeDeptID: user.dep_id,
    employeeDeptName: user.dep_name,
    employeeStationID: user.station_id,
    employeeStationName: user.station_name,
  })),
  'sheet/config': service(nothing, (_, { tables }) => tables.rows('sheet_trans_cfg')),
  'file/list': service(owner, ({ formId, formType }, { files }) => files.of(formId, formType).map(fileRow)),
  'file/listkinds': service(
    object({ form_id: text, form_types: list(text) }),
    ({ form_id, form_types }, { files }) =>
      form_types.flatMap((kind) => files.of(form_id, kind)).map(fileRow),
  ),
  'file/delete': service(object({ fileId: id }), ({ fileId }, { files }) => files.remove(fileId)),
  'device/register': service(
    object({ ClientID: text, udid: text, DeviceType: text, DeviceToken: text, AppVersion: text }),
    (device, { tables, user }) =>
      void tables.insert('pub_mobile', 'pub_mobile_id', { ...device, in_username: user.employee_no }),
  ),
}

/** The services that ask for no login. */
export const openServices: Record<string, (body: unknown) => unknown> = {
  version: (body) => {
    const { MyVersion } = object({ MyVersion: text, AppType: text })(body, '请求')
    // Any version other than the current one, even a higher one, gets the download address.
    return MyVersion === release.version ? refuse('当前已是最新版本') : release.resourceUrl
  },
  'token/Tesbo/wfapi2/b2/BuzHelper/GetVersion': () => ({ inMaintenance: 0, maintenanceMsg: '', ...release }),
}

/** A fake reverse geocoder: the house number is derived from the coordinates. */
export function addressOf(body: unknown): string {
  const { longitude, latitude } = object({ longitude: scalar, latitude: scalar })(body, '请求')
  // Coordinates 120.123 and 30.456 add up to 150.579, which gives 150579 and then number 579.
  // Rounding removes the floating-point remainder, and `Math.abs` keeps the number from turning
  // negative, so it lies between 0 and 999.
  const number = Math.round(Math.abs(Number(longitude) + Number(latitude)) * 1000) % 1000
  return `浙江省杭州市滨江区江南大道${number}号`
}
