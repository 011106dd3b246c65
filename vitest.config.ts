import { playwright } from '@vitest/browser-playwright'
import { defineConfig, mergeConfig } from 'vitest/config'
import { BaseSequencer, type TestSpecification } from 'vitest/node'
import { browserOptions } from './tests/browser.ts'
import app from './vite.config.ts'

const isSweep = ({ moduleId }: TestSpecification) => Number(/\/tests\/(sweep|untouched)\//.test(moduleId))

/** What goes through all pages takes longest despite its small files, so it starts first. */
class SweepsFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]) {
    return (await super.sort(files)).toSorted((a, b) => isSweep(b) - isSweep(a))
  }
}

/** Drives the built app from outside, since the oldest supported browser can't run the test runner. */
const oldBrowser = 'tests/oldBrowser/*.test.ts'

export default defineConfig(async () => ({
  test: {
    sequence: { sequencer: SweepsFirst },
    silent: 'passed-only' as const,
    projects: [
      mergeConfig(app, {
        test: {
          name: 'app',
          include: ['{src,backend,tests}/**/*.test.ts'],
          exclude: [oldBrowser],
          testTimeout: 120_000,
          // A page's code is loaded when it first opens, which takes a while on a busy machine.
          expect: { poll: { timeout: 45_000 } },
          env: { SWEEP: process.env.SWEEP ?? '', WALKS: process.env.WALKS ?? '' },
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            provider: playwright({
              launchOptions: await browserOptions(),
              contextOptions: { reducedMotion: 'reduce', locale: 'zh-CN', timezoneId: 'Asia/Shanghai' },
            }),
            instances: [{ browser: 'chromium', viewport: { width: 390, height: 844 } }],
          },
        },
      }),
      { test: { name: 'old browser', include: [oldBrowser], testTimeout: 180_000, hookTimeout: 180_000 } },
    ],
  },
}))
