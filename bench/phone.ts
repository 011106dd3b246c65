import { chromium, type Browser, type Locator, type Page } from 'playwright'
import { browserOptions } from '../tests/browser'

declare global {
  /** In the browser: the time at which so many elements are on the screen. */
  var painted: (selector: string, count?: number) => Promise<number>
  /** In the browser: when the page's first button was on the screen. */
  var firstButton: Promise<number>
}

function watchTheScreen() {
  globalThis.painted = (selector, count = 1) =>
    new Promise((resolve, reject) => {
      setTimeout(() => reject(new Error(`${selector} does not come`)), 30_000)
      const now = () => resolve(performance.now())
      const look = () => {
        if (document.querySelectorAll(selector).length < count) return
        observer.disconnect()
        requestAnimationFrame(() => scheduler.postTask(now, { priority: 'user-blocking' }))
      }
      const observer = new MutationObserver(look)
      observer.observe(document, { childList: true, subtree: true })
      look()
    })
  globalThis.firstButton = painted('.van-button')
}

/** Its frames come as soon as they are ready, so that no figure is rounded up to the next beat of a screen. */
export const startBrowser = async () =>
  chromium.launch({ ...(await browserOptions()), args: ['--disable-frame-rate-limit'] })

/** A phone with empty caches and a processor slowed four times, on the page of an address. */
export async function openPhone(browser: Browser, address: string): Promise<Page> {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    reducedMotion: 'reduce',
  })
  await context.addInitScript(watchTheScreen)
  const page = await context.newPage()
  const devtools = await context.newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await page.goto(address)
  return page
}

/** Taps a button and says how many elements that brings, and how long it takes until they are on the screen. */
export const tap = (button: Locator, brings: string): Promise<{ count: number; time: number }> =>
  button.evaluate(async (element: HTMLElement, brings) => {
    const start = performance.now()
    const end = painted(brings)
    element.click()
    return { time: (await end) - start, count: document.querySelectorAll(brings).length }
  }, brings)
