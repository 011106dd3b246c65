import { Capacitor } from '@capacitor/core'

export const isIOS = () => Capacitor.getPlatform() === 'ios'
export const isAndroid = () => Capacitor.getPlatform() === 'android'

/** The device id; empty if the device reports none. */
export async function deviceId(): Promise<string> {
  const { Device } = await import('@capacitor/device')
  try {
    return (await Device.getId()).identifier
  } catch (error) {
    if (Capacitor.isNativePlatform()) throw error
    // A browser reports an id that it has made up and stored, so without room for it there is none.
    return ''
  }
}

/** Closes the app, where the phone lets apps do so. */
export async function leaveApp() {
  if (isAndroid()) await (await import('@capacitor/app')).App.exitApp()
}
