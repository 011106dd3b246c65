import { playwright } from '@vitest/browser-playwright'
import { defineConfig, mergeConfig } from 'vitest/config'
import { BaseSequencer, type TestSpecification } from 'vitest/node'
import { theBrowser } from './tests/browser.ts'
import app from './vite.config.ts'

const isSweep = ({ moduleId }: TestSpecification) => Number(moduleId.includes('/tests/sweep/'))

/** The sweeps take longest, though their files are the smallest; begun last they would run alone. */
class SweepsFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]) {
    return (await super.sort(files)).toSorted((a, b) => isSweep(b) - isSweep(a))
  }
}

export default defineConfig(async () =>
  mergeConfig(app, {
    test: {
      include: ['{src,backend,tests}/**/*.test.ts'],
      testTimeout: 30_000,
      env: { SWEEP: process.env.SWEEP ?? '', WALKS: process.env.WALKS ?? '' },
      sequence: { sequencer: SweepsFirst },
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
