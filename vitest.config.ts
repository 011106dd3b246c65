import { existsSync } from 'node:fs'
import { playwright } from '@vitest/browser-playwright'
import { defineConfig, mergeConfig } from 'vitest/config'
import app from './vite.config.ts'

/** On Linux the browser comes as an npm package; elsewhere the installed Chrome serves. */
async function browser() {
  if (process.platform !== 'linux' || process.arch !== 'x64') return { channel: 'chrome' }
  // The package brings the system libraries along only for this runtime; bare machines lack them too.
  if (!existsSync('/usr/lib/x86_64-linux-gnu/libnss3.so')) process.env.AWS_LAMBDA_JS_RUNTIME ??= 'nodejs20.x'
  const { default: chromium } = await import('@sparticuz/chromium')
  return { executablePath: await chromium.executablePath() }
}

export default defineConfig(async () =>
  mergeConfig(app, {
    test: {
      include: ['{src,backend,tests}/**/*.test.ts'],
      testTimeout: 10_000,
      browser: {
        enabled: true,
        headless: true,
        screenshotFailures: false,
        provider: playwright({
          launchOptions: await browser(),
          contextOptions: { reducedMotion: 'reduce', locale: 'zh-CN', timezoneId: 'Asia/Shanghai' },
        }),
        instances: [{ browser: 'chromium', viewport: { width: 390, height: 844 } }],
      },
    },
  }),
)
