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
    // The check itself fails while the phone's location service is switched off.
    return true
  }
}
