import { Capacitor } from '@capacitor/core'

/** Whether the app can install update packages. A browser always loads the app from the server. */
export const installsPackages = () => Capacitor.isNativePlatform()

/** Downloads an update package. The returned function installs it for the next app start. */
export async function downloadPackage(
  url: string,
  onProgress: (percent: number) => void,
): Promise<() => Promise<void>> {
  const { LiveUpdate } = await import('@capawesome/capacitor-live-update')
  // Confirms that the running bundle works, so that older ones can be deleted.
  await LiveUpdate.ready()
  const bundleId = crypto.randomUUID()
  const listener = await LiveUpdate.addListener('downloadBundleProgress', (event) => {
    if (event.bundleId !== bundleId) return
    const { downloadedBytes, totalBytes } = event
    onProgress(totalBytes > 0 ? Math.floor((downloadedBytes * 100) / totalBytes) : 0)
  })
  try {
    await LiveUpdate.downloadBundle({ url, bundleId })
  } finally {
    void listener.remove()
  }
  return () => LiveUpdate.setNextBundle({ bundleId })
}
