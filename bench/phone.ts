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
      setTimeout(() => reject(new Error(`${selector} did not appear`)), 30_000)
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

/** No frame rate limit, so that timings aren't rounded up to the next screen refresh. */
export const startBrowser = async () =>
  chromium.launch({ ...(await browserOptions()), args: ['--disable-frame-rate-limit'] })

/** Opens an address in a phone-sized page with empty caches and 4× CPU throttling. */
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

/** Taps a button; returns how many matching elements appear and the time until they are painted. */
export const tap = (button: Locator, selector: string): Promise<{ count: number; time: number }> =>
  button.evaluate(async (element: HTMLElement, selector) => {
    const start = performance.now()
    const end = painted(selector)
    element.click()
    return { time: (await end) - start, count: document.querySelectorAll(selector).length }
  }, selector)
