import type { LoginDevice } from '../../core/sheets/access'
import { alert } from '../../platform/dialogs'

/** Device data for the login. `UUID` is empty until `identify` ends; J, W, H are longitude, latitude, altitude. */
export const newPhone = () => ({
  UUID: '',
  AppType: 'Android' as LoginDevice['AppType'],
  J: '',
  W: '',
  H: '',
})

/** Fills in the device id, or a placeholder so that the login can go on without one. */
export async function identify(phone: ReturnType<typeof newPhone>) {
  try {
    const { deviceId, isIOS } = await import('../../platform/device')
    if (isIOS()) phone.AppType = 'IOS'
    phone.UUID = (await deviceId()) || 'NONEUUID'
  } catch (error) {
    phone.UUID = 'NONEUUID'
    void alert(`获取设备ID失败${JSON.stringify(String(error))}`)
  }
}

/** Fills in the current position, which the login can do without. */
export async function locate(phone: ReturnType<typeof newPhone>) {
  try {
    const { currentPosition } = await import('../../platform/position')
    const { longitude, latitude, altitude } = await currentPosition()
    Object.assign(phone, { J: String(longitude), W: String(latitude), H: String(altitude ?? '') })
  } catch (error) {
    console.info('No position for the login', error)
  }
}
