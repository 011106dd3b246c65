import { execFile } from 'node:child_process'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { promisify } from 'node:util'
import type { Browser } from 'playwright'
import { preview } from 'vite'
import { beforeAll, beforeEach, expect, test } from 'vitest'
import { createBackend } from '../../backend'
import { accounts, password } from '../../backend/accounts'
import shell from '../../capacitor.config.json'
import manifest from '../../package.json'
import { hasPackagedBrowser } from '../browser'
import { scannedPdf } from '../scannedPdf'
import { launchOldBrowser, userOf } from './driver'

let browser: Browser
let address: string

beforeAll(async () => {
  if (!hasPackagedBrowser) return
  const folder = await mkdtemp(join(tmpdir(), 'old-browser-'))
  const outDir = join(folder, 'dist')
  const env = { ...process.env, NODE_ENV: 'production' }
  await promisify(execFile)('npm', ['run', 'build', '--', '--outDir', outDir], { env })
  const server = await preview({ build: { outDir }, preview: { port: 0 } })
  address = server.resolvedUrls!.local[0]!
  browser = await launchOldBrowser(folder)
  return async () => {
    await Promise.all([browser.close(), server.close()])
    await rm(folder, { recursive: true })
  }
})

beforeEach(({ skip }) => skip(!hasPackagedBrowser, 'Chromium 92 runs only on Linux (x64)'))

const newPage = () => browser.newPage({ viewport: { width: 390, height: 844 }, reducedMotion: 'reduce' })

const colourInScan = () => [
  ...document.querySelector('canvas')!.getContext('2d')!.getImageData(9, 9, 1, 1).data,
]

test('this browser, the build and the shell agree on the oldest version', () => {
  const version = parseInt(browser.version())
  expect(manifest.browserslist).toContain(`chrome >= ${version}`)
  expect(shell.android.minWebViewVersion).toBe(version)
})

test('a user signs in, sends a request with a row, and opens a page of each kind', async () => {
  const page = await newPage()
  const errors: Error[] = []
  page.on('pageerror', (error) => errors.push(error))
  const { see, tap, type, confirm } = userOf(page)
  async function open(path: string) {
    await page.goto('about:blank')
    await page.goto(`${address}#/${path}`)
  }
  async function startFlow(name: string) {
    await open('views/NewallApp')
    await tap('button', name)
  }

  await page.goto(address)
  await type('#ctr_userName', accounts[0]!.name)
  await type('#ctr_pwd', password)
  await tap('[type=submit]')
  await see('[data-page="views/main"]')

  await startFlow('借资申请')
  await type('[name=yj_memo]', '预借会议场地费')
  await tap('#saveinfobtn')
  await see('[role=dialog]', '成功')
  // This browser knows no `inert`, which keeps the focus in a dialog elsewhere.
  for (const key of ['Tab', 'Tab', 'Tab']) await page.keyboard.press(key)
  await see('[role=dialog]:focus-within')
  await confirm('成功')
  await tap('[role=tab]', '借资明细')
  await tap('button', '新增')
  await type('[data-rows] [name=yj_je]', '800')
  await tap('button', '保存')
  await see('[role=tabpanel] *', '800')
  await tap('#nextbtn')
  await tap('label', '王建国')
  await tap('#done')
  await confirm('办理成功')

  const { msgid } = createBackend().tables.get('oa_portal_msg', 'msg_title', '终端拜访管理规程')
  for (const [path, selector, text] of [
    ['jqviews/qel_myflowportal', '[role=tab]', '待办'],
    ['views/xjsq/Apply', '[data-field]', ''],
    ['views/qelkhxs/KHXSManager', '[data-field]', ''],
    // A page of a document gets its aspect ratio once it has been rendered.
    [`views/pdf_view_bak?messageid=${msgid}`, 'canvas[style*="1190 / 1684"]', ''],
    ['views/qelselect/Queryemployeenew?selectnum=x', '#done', ''],
    ['views/qelreport/rcjhbb', 'article', ''],
    ['views/qelreport/myxsje?reportid=3', 'canvas', ''],
  ] as const) {
    await open(path)
    await see(selector, text)
  }
  await tap('#search')
  await see('#done')

  // A scanned document is also drawn where WebAssembly fails.
  await page.route('**/ViewByPortalMsgID*', (route) => route.fulfill({ body: scannedPdf }))
  await page.route('**/*.wasm', (route) => route.abort())
  await open(`views/pdf_view_bak?messageid=${msgid}`)
  await see('canvas[style*="32 / 32"]')
  expect(await page.evaluate(colourInScan)).toEqual([204, 28, 28, 255])

  await startFlow('连锁分销活动')
  await see('#btnStartFlow')
  expect(errors).toEqual([])
})

test('a message shows even if no code but the first script could be loaded', async () => {
  const page = await newPage()
  await page.route(/assets\/(?!index-).*\.js$/, (route) => route.abort())
  await page.goto(address)
  await userOf(page).confirm('获取设备ID失败')
})

test('an even older browser shows upgrade instructions', async () => {
  const page = await newPage()
  await page.addInitScript('delete Array.prototype.at')
  await page.goto(address, { waitUntil: 'commit' })
  await page.waitForEvent('load')
  expect(page.url()).toBe(address + shell.server.errorPath)
  await userOf(page).see('body', '请先升级手机系统')
})
