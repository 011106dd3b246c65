import { deviceId, isAndroid } from '../../platform/device'
import { getNewToken248, getToken } from '../auth/logins'
import type { ApiClient } from './apiClient'
import { functionCall } from './procedures'
import { getSettings } from '../settings'
import { send } from './transport'

/** The push service ids stay empty, since the app uses no push service. */
async function thisPhone() {
  return {
    pushClient: '',
    pushDevice: '',
    id: await deviceId().catch(() => ''),
    type: isAndroid() ? '2' : '1',
    version: getSettings().app.current_app_version,
  }
}

type Phone = Awaited<ReturnType<typeof thisPhone>>

const record = ({ pushClient, pushDevice, id, type, version }: Phone) => ({
  ClientID: pushClient,
  udid: id,
  DeviceType: type,
  DeviceToken: pushDevice,
  AppVersion: version,
})

const call = ({ pushClient, pushDevice, id, type, version }: Phone) =>
  functionCall('pro_bbsp_updatemobileuuid', [
    ['in_cid', 'varchar', pushClient],
    ['in_deviceid', 'varchar', 0],
    ['in_username', 'varchar', '@SYS_EmployeeNO'],
    ['in_devicetoken', 'varchar', pushDevice],
    ['in_devicetype', 'varchar', type],
    ['in_udid', 'varchar', id],
    ['in_appversion', 'varchar', version],
  ])

/** Registers this device for the signed-in user. Runs in the background, so errors are not shown. */
export async function newUpdateUDID({ name, settings }: ApiClient) {
  const isOfViews = name === 'views'
  const token = ((!isOfViews && getNewToken248()) || getToken())?.access_token
  if (!token) return
  const phone = await thisPhone()
  await send({
    url: isOfViews ? settings.udidupdate : settings.funcnonequery_url_forudid,
    body: isOfViews ? record(phone) : call(phone),
    authorization: `Bearer ${token}`,
  })
}
