import { deviceId, isAndroid } from '../../platform/device'
import { getNewToken248, getToken } from '../auth/logins'
import type { ApiClient } from './apiClient'
import { functionCall } from './procedures'
import { getSettings } from '../settings'
import { send } from './transport'

/** The push service ids stay empty, since the app uses no push service. */
async function deviceInfo() {
  return {
    pushClient: '',
    pushDevice: '',
    id: await deviceId().catch(() => ''),
    type: isAndroid() ? '2' : '1',
    version: getSettings().app.current_app_version,
  }
}

type DeviceInfo = Awaited<ReturnType<typeof deviceInfo>>

const asRecord = ({ pushClient, pushDevice, id, type, version }: DeviceInfo) => ({
  ClientID: pushClient,
  udid: id,
  DeviceType: type,
  DeviceToken: pushDevice,
  AppVersion: version,
})

const asFunctionCall = ({ pushClient, pushDevice, id, type, version }: DeviceInfo) =>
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
  const isViews = name === 'views'
  const token = ((!isViews && getNewToken248()) || getToken())?.access_token
  if (!token) return
  const device = await deviceInfo()
  await send({
    url: isViews ? settings.udidupdate : settings.funcnonequery_url_forudid,
    body: isViews ? asRecord(device) : asFunctionCall(device),
    authorization: `Bearer ${token}`,
  })
}
