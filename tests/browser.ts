import { existsSync } from 'node:fs'
import type { LaunchOptions } from 'playwright'

/** Whether the browsers that come as npm packages run here. */
export const hasPackagedBrowser = process.platform === 'linux' && process.arch === 'x64'

/** On Linux the browser comes as an npm package; elsewhere the installed Chrome is used. */
export async function browserOptions(): Promise<LaunchOptions> {
  if (!hasPackagedBrowser) return { channel: 'chrome' }
  // The package unpacks its system libraries only for this runtime, but bare machines need them too.
  if (!existsSync('/usr/lib/x86_64-linux-gnu/libnss3.so')) process.env.AWS_LAMBDA_JS_RUNTIME ??= 'nodejs20.x'
  const { default: chromium } = await import('@sparticuz/chromium')
  return { executablePath: await chromium.executablePath() }
}
