import { alert, toast } from '../platform/dialogs'
import { currentPosition, hasGeocoder, nativeAddress, positionIsOff } from '../platform/position'
import { getSettings } from './settings'
import { send } from './api/transport'

export interface Fix {
  coords: { longitude: number; latitude: number }
  /** The street address, where the lookup finds one. */
  addresses?: string
  /** Whether the address lookup was tried and failed. */
  lookupFailed?: true
}

/** Gets the current position and its street address. On failure, shows an alert and returns undefined. */
export async function getPosition(): Promise<Fix | undefined> {
  try {
    if (await positionIsOff()) void alert('为了获取您的精准位置，请开启GPS设备。')
    const { longitude, latitude } = await currentPosition()
    const addresses = await addressOf(longitude, latitude)
    const lookupFailed = !addresses && (hasGeocoder() || !!getSettings().app.address_lookup_url)
    if (lookupFailed) toast('没有取得地址，请重新定位', 'long')
    return { coords: { longitude, latitude }, addresses, ...(lookupFailed && { lookupFailed }) }
  } catch (error) {
    const reason = (error as Partial<GeolocationPositionError>).message ?? String(error)
    void alert(`获取位置失败，请点击刷新按钮重新获取！错误信息：${reason}`)
  }
}

async function addressOf(longitude: number, latitude: number): Promise<string | undefined> {
  const native = await nativeAddress(longitude, latitude)
  if (native) return native
  const url = getSettings().app.address_lookup_url
  if (!url) return undefined
  const outcome = await send({ url, body: { longitude, latitude }, timeout: 10_000 }, () => true)
  const found = outcome.is === 'accepted' && (outcome.answer as { address?: unknown }).address
  return typeof found === 'string' ? found : undefined
}
