import { Capacitor } from '@capacitor/core'
import type { Position } from '@capacitor/geolocation'

/** One fix of the phone's position. */
export async function currentPosition(timeout = 10_000): Promise<Position['coords']> {
  const { Geolocation } = await import('@capacitor/geolocation')
  return (await Geolocation.getCurrentPosition({ enableHighAccuracy: true, timeout })).coords
}

/** Whether the phone's location is switched off or refused to this app. */
export async function positionIsOff(): Promise<boolean> {
  const { Geolocation } = await import('@capacitor/geolocation')
  try {
    return (await Geolocation.checkPermissions()).location === 'denied'
  } catch {
    // In the native shell the check throws while location is off. Safari before 16 doesn't support it.
    return Capacitor.isNativePlatform()
  }
}

export const hasGeocoder = () => Capacitor.isNativePlatform()

/** The street address from the native geocoder; undefined in a browser, or if none is found in time. */
export async function nativeAddress(longitude: number, latitude: number): Promise<string | undefined> {
  if (!hasGeocoder()) return undefined
  const { NativeGeocoder } = await import('@capgo/nativegeocoder')
  const found = await Promise.race([
    NativeGeocoder.reverseGeocode({ longitude, latitude, defaultLocale: 'zh-CN' }).catch(() => undefined),
    new Promise<undefined>((resolve) => setTimeout(resolve, 10_000)),
  ])
  const place = found?.addresses[0]
  if (!place) return undefined
  const { administrativeArea, locality, subLocality, thoroughfare, subThoroughfare, areasOfInterest } = place
  // A municipality such as 上海市 is both province and city, and iOS may have the number in the street's name.
  const area = new Set([administrativeArea, locality, subLocality])
  const street = thoroughfare.includes(subThoroughfare) ? thoroughfare : thoroughfare + subThoroughfare
  return [...area, street || areasOfInterest[0]].join('') || undefined
}
