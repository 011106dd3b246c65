import type { Browser, Page } from 'playwright'
import { accounts, password } from '../backend/accounts'
import { openPhone, tap } from './phone'

declare global {
  /** In the browser: how long the pages of a list took, by the number of pages before them. */
  var appending: number[][]
}

/**
 * A single time can be half or twice the median, so there are many rounds. The builds are measured in turns, so
 * that other load on the machine affects all alike.
 */
const rounds = 51
const median = (times: number[]) => times.toSorted((a, b) => a - b)[times.length >> 1] ?? NaN

/** How long the first button of each build takes to appear. */
export async function showing(browser: Browser, builds: Record<'bare' | 'app' | 'grown', string>) {
  const times = { bare: [] as number[], app: [] as number[], grown: [] as number[] }
  for (let round = 0; round < rounds; round++) {
    for (const name of ['bare', 'app', 'grown'] as const) {
      const page = await openPhone(browser, builds[name])
      times[name].push(await page.evaluate(() => firstButton))
      await page.context().close()
    }
  }
  return { bare: median(times.bare), app: median(times.app), grown: median(times.grown) }
}

/** The compressed kilobytes of all that a page requested before its first button appeared. */
export async function weight(browser: Browser, address: string): Promise<number> {
  const page = await openPhone(browser, address)
  await page.waitForLoadState('networkidle')
  const bytes = await page.evaluate(async () => {
    const shown = await firstButton
    return performance
      .getEntries()
      .filter((entry) => entry instanceof PerformanceResourceTiming && entry.startTime <= shown)
      .reduce((sum, entry) => sum + (entry as PerformanceResourceTiming).encodedBodySize, 0)
  })
  await page.context().close()
  return bytes / 1000
}

/** A phone on a page of the app that only a signed-in user sees. */
async function signedIn(browser: Browser, app: string, path: string): Promise<Page> {
  const page = await openPhone(browser, app)
  await page.locator('#ctr_userName').fill(accounts[0]?.name ?? '')
  await page.locator('#ctr_pwd').fill(password)
  await page.locator('[type=submit]').click()
  await page.locator('[data-page="views/main"]').waitFor()
  await page.goto(`${app}?#/${path}`)
  return page
}

/** How long a form takes to open for the second time, and the bare page to mount again with as many fields. */
export async function opening(browser: Browser, { app, bare }: { app: string; bare: string }) {
  const field = '[data-field]'
  const menu = await signedIn(browser, app, 'views/NewallApp')
  const tile = menu.getByRole('button', { name: '外出申请' })
  const { count } = await tap(tile, field)
  const page = await openPhone(browser, `${bare}#${count}`)

  const form: number[] = []
  const mount: number[] = []
  for (let round = 0; round < rounds; round++) {
    await page.reload()
    const toggle = page.getByRole('button')
    await toggle.click()
    await page.locator('.van-field').first().waitFor({ state: 'detached' })
    mount.push((await tap(toggle, '.van-field')).time)

    // The app is reloaded as well, and the first opening loads the code.
    await menu.reload()
    await tap(tile, field)
    // Leaving a form reloads the configuration from both servers. The next opening would wait for the later one.
    const read = menu.waitForResponse('**/views_wf2/sheet/config')
    await menu.getByRole('button', { name: '返回' }).click()
    await (await read).finished()
    await menu.locator(field).first().waitFor({ state: 'detached' })
    form.push((await tap(tile, field)).time)
  }
  return { form: median(form), bare: median(mount) }
}

/** Serves list requests from memory and records the time from response to paint for each page of rows. */
function answerLists() {
  const { fetch } = globalThis
  const request = { flow_title: '陈晓雯的外出申请', creator_employee_name: '陈晓雯', actname: '大区经理审批' }
  const ExecutedModel = { Data: Array.from({ length: 30 }, () => request) }
  const answer = { isSucceed: true, executedModel: [{ out_result: { IsSucceed: true, ExecutedModel } }] }
  globalThis.appending = []
  globalThis.fetch = async (input, init) => {
    if (!String(input).endsWith('/function/list')) return fetch(input, init)
    await new Promise(requestAnimationFrame)
    const pages = document.querySelectorAll('.rows').length
    const start = performance.now()
    void painted('.rows', pages + 1).then((end) => (appending[pages] ??= []).push(end - start))
    return Response.json(answer)
  }
}

/** Taps for more at the end of a list until it has so many pages. */
async function readOn(pages: number) {
  for (let read = 1; read < pages; read++) {
    await painted('.rows', read)
    const more = document.querySelector<HTMLElement>('button.line')
    more?.scrollIntoView()
    more?.click()
  }
  await painted('.rows', pages)
}

/**
 * How long the to-do portal takes to append a page to a short list, and to one of nearly a hundred pages. Each
 * figure covers ten pages in a row, since the portal's few lists would give too few samples of one.
 */
export async function appendingRows(browser: Browser, app: string) {
  const portal = await signedIn(browser, app, 'jqviews/qel_myflowportal')
  await portal.locator('.rows').waitFor()
  await portal.evaluate(answerLists)
  for (const tab of await portal.getByRole('tab').all()) {
    await tab.click()
    await portal.evaluate(readOn, 100)
  }
  const times = await portal.evaluate(() => appending)
  return { short: median(times.slice(1, 11).flat()), long: median(times.slice(90, 100).flat()) }
}
