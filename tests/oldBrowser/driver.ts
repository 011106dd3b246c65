import { readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { brotliDecompressSync } from 'node:zlib'
import { chromium, type Browser, type Page } from 'playwright'
import { browserOptions } from '../browser'

/** Starts Chromium 92 from a folder. Its package would unpack it over the current Chromium. */
export async function launchOldBrowser(folder: string, args: string[] = []): Promise<Browser> {
  // On a bare machine this provides the system libraries.
  await browserOptions()
  const executablePath = join(folder, 'chromium')
  const packed = await readFile('node_modules/chromium-92/bin/chromium.br')
  await writeFile(executablePath, brotliDecompressSync(packed), { mode: 0o755 })
  return chromium.launch({
    executablePath,
    args: ['--disable-gpu', '--disable-software-rasterizer', ...args],
  })
}

/** In the browser: the middle of the innermost element with a text, once nothing covers it. */
function locate([selector, text]: readonly [string, string]) {
  for (const element of [...document.querySelectorAll<HTMLElement>(selector)].reverse()) {
    if (!element.textContent.includes(text) || element.closest('.covered') || element.matches(':disabled'))
      continue
    element.scrollIntoView({ block: 'nearest' })
    const { left, top, width, height } = element.getBoundingClientRect()
    const [x, y] = [left + width / 2, top + height / 2]
    const isMoving = document
      .getAnimations()
      .some(({ playState, effect }) => playState === 'running' && effect?.getTiming().iterations === 1)
    if (!isMoving && element.contains(document.elementFromPoint(x, y))) return { x, y }
  }
}

/** Playwright's locators don't run in this browser, so the user works with mouse and keyboard alone. */
export function userOf(page: Page) {
  async function see(selector: string, text = '') {
    for (const deadline = Date.now() + 30_000; Date.now() < deadline; await page.waitForTimeout(50)) {
      const point = await page.evaluate(locate, [selector, text] as const)
      if (point) return point
    }
    throw new Error(`No ${selector} ${text} in: ${await page.evaluate(() => document.body.innerText)}`)
  }
  async function tap(selector: string, text = '') {
    const { x, y } = await see(selector, text)
    await page.mouse.click(x, y)
  }
  async function type(selector: string, text: string) {
    await tap(selector)
    await page.keyboard.press('Control+A')
    await page.keyboard.insertText(text)
  }
  async function confirm(message: string) {
    await see('[role=dialog]', message)
    await tap('[role=dialog] button', '确定')
  }
  return { see, tap, type, confirm }
}
