/** Opens a URL outside the app. Only http and https are allowed. */
export async function openUrl(address: string) {
  const url = new URL(address, location.href)
  if (!/^https?:$/.test(url.protocol)) throw new Error('不支持的地址')
  const { Browser } = await import('@capacitor/browser')
  await Browser.open({ url: url.href })
}
