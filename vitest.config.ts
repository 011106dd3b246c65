import { playwright } from '@vitest/browser-playwright'
import { defineConfig, mergeConfig } from 'vitest/config'
import { theBrowser } from './tests/browser.ts'
import app from './vite.config.ts'

export default defineConfig(async () =>
  mergeConfig(app, {
    test: {
      include: ['{src,backend,tests}/**/*.test.ts'],
      testTimeout: 30_000,
      env: { SWEEP: process.env.SWEEP ?? '' },
      silent: 'passed-only',
      browser: {
        enabled: true,
        headless: true,
        screenshotFailures: false,
        provider: playwright({
          launchOptions: await theBrowser(),
          contextOptions: { reducedMotion: 'reduce', locale: 'zh-CN', timezoneId: 'Asia/Shanghai' },
        }),
        instances: [{ browser: 'chromium', viewport: { width: 390, height: 844 } }],
      },
    },
  }),
)
