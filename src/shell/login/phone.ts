import type { LoginDevice } from '../../core/sheets/access'
import { alert } from '../../platform/dialogs'

/** What the login tells the server about the phone. The device id is empty until the phone has said it. */
export const newPhone = () => ({
  UUID: '',
  AppType: 'Android' as LoginDevice['AppType'],
  J: '',
  W: '',
  H: '',
})

/** Asks the phone for its id; the login goes on without one. */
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

/** Takes one position fix; without it the login carries none. */
export async function locate(phone: ReturnType<typeof newPhone>) {
  try {
    const { currentPosition } = await import('../../platform/position')
    const { longitude, latitude, altitude } = await currentPosition()
    Object.assign(phone, { J: String(longitude), W: String(latitude), H: String(altitude ?? '') })
  } catch (error) {
    console.info('No position for the login', error)
  }
}
