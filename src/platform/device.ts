import { Capacitor } from '@capacitor/core'

export const isIOS = () => Capacitor.getPlatform() === 'ios'
export const isAndroid = () => Capacitor.getPlatform() === 'android'

/** The device's own id; an empty text when it reports none. */
export async function deviceId(): Promise<string> {
  const { Device } = await import('@capacitor/device')
  return (await Device.getId()).identifier
}

/** Closes the app, where the phone lets apps do so. */
export async function leaveApp() {
  if (isAndroid()) await (await import('@capacitor/app')).App.exitApp()
}
