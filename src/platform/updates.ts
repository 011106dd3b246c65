import { Capacitor } from '@capacitor/core'

/** Whether the app can renew its own pages. In a browser they come from the server each time. */
export const installsPackages = () => Capacitor.isNativePlatform()

/** Fetches a package of new pages; the answer installs it for the next start of the app. */
export async function downloadPackage(
  url: string,
  progress: (share: number) => void,
): Promise<() => Promise<void>> {
  const { LiveUpdate } = await import('@capawesome/capacitor-live-update')
  // The running pages have proved to work; the phone may drop the older ones.
  await LiveUpdate.ready()
  const bundleId = crypto.randomUUID()
  const listener = await LiveUpdate.addListener('downloadBundleProgress', (event) => {
    if (event.bundleId !== bundleId) return
    const { downloadedBytes, totalBytes } = event
    progress(totalBytes > 0 ? Math.floor((downloadedBytes * 100) / totalBytes) : 0)
  })
  try {
    await LiveUpdate.downloadBundle({ url, bundleId })
  } finally {
    void listener.remove()
  }
  return () => LiveUpdate.setNextBundle({ bundleId })
}
