/*
 * Runs the update checks on a simulated phone whose installer and browser are mocked. `device`
 * decides whether packages can be installed and records the address that was opened, while
 * `download` lets a test choose when a download reports progress, ends or fails. Dialogs, toasts
 * and the stored login token then show how far an update got.
 */
import { expect, test, vi } from 'vitest'
import { answer, phone } from '../../../tests/harness'
import { ApiClient } from '../../core/api/apiClient'
import { shown } from '../../platform/dialogs'
import { downloadPackage } from '../../platform/updates'
import { updateToLegacyRelease } from './legacyRelease'
import { serversAreAvailable, updateToRelease } from './release'
import { checkVersion, getupdate } from './version'

/**
 * The vi.mock factories are hoisted above the imports, so the state they use must be hoisted as
 * well.
 */
const device = vi.hoisted(() => ({ installs: true, opened: '' }))
vi.mock(import('../../platform/updates'), () => ({
  installsPackages: () => device.installs,
  downloadPackage: vi.fn(),
}))
vi.mock(import('../../platform/browser'), () => ({
  openUrl: async (address) => void (device.opened = address),
}))
const download = vi.mocked(downloadPackage)
const wait = () => shown.waiting.at(-1)?.text

test('a package is installed with visible progress, and the user is signed out', async () => {
  const it = await phone()
  it.setResponse('version', () => Response.json({ isSucceed: true, executedModel: 'http://firm/6.002.zip' }))
  // These promises hold the update at two points: `received` ends the download and supplies the
  // install function, `installed` ends the installation. Each waiting text can thus be checked
  // before the next one replaces it.
  const received = Promise.withResolvers<() => Promise<void>>()
  const installed = Promise.withResolvers<void>()
  download.mockImplementationOnce((url, progress) => {
    expect(url).toBe('http://firm/6.002.zip')
    progress(42)
    return received.promise
  })
  const check = checkVersion(false)
  await expect.poll(wait, { timeout: 5000 }).toBe('正在下载更新 42%')
  expect(shown.toast).toBe('获取到更新包:http://firm/6.002.zip')
  received.resolve(() => installed.promise)
  await expect.poll(wait, { timeout: 5000 }).toBe('正在安装更新 ...')
  // The login must last until the installation has succeeded.
  expect(localStorage.getItem('$jqtoken')).not.toBe('')
  installed.resolve()
  await answer('更新成功，请手动重启应用,否则应用不能正常运行!')
  await check
  expect([localStorage.getItem('$jqtoken'), wait()]).toEqual(['', undefined])
})

test('a failed download changes nothing', async () => {
  await phone()
  const login = localStorage.getItem('$jqtoken')
  download.mockRejectedValueOnce(new Error('404'))
  void getupdate('http://firm/6.002.zip')
  await answer('更新失败: 404')

  // getupdate reaches its setTimeout synchronously, so the timer exists when the clock moves on by
  // 60,000 ms. The timeout wins the race, and the package that arrives afterwards must not be
  // installed.
  vi.useFakeTimers()
  const install = vi.fn()
  const late = Promise.withResolvers<() => Promise<void>>()
  download.mockReturnValueOnce(late.promise)
  const update = getupdate('http://firm/6.002.zip')
  vi.advanceTimersByTime(60_000)
  await update
  vi.useRealTimers()
  late.resolve(install)
  expect(shown.toast).toBe('下载失败,请在良好的网络环境中使用！')
  expect([localStorage.getItem('$jqtoken'), wait(), install.mock.calls]).toEqual([login, undefined, []])
})

test('a browser is offered a reload', async () => {
  await phone()
  device.installs = false
  void getupdate('http://firm/6.002.zip')
  await answer('应用有新版本，重新加载后即可使用', '以后')
  // `device` is shared by the tests of this file, so the next ones need the old value.
  device.installs = true
})

const versionService = 'token/Tesbo/wfapi2/b2/BuzHelper/GetVersion'
const resourceUrl = 'http://firm/package'
const androidUrl = 'http://firm/app'

// Versions 7.000 and 5.990 differ from 6.001 in the major number and lead to the app's address.
// 6.002 leads to the web package, and the installed version to no download.
test.each([
  ['7.000', androidUrl],
  ['5.990', androidUrl],
  ['6.002', resourceUrl],
  ['6.001', undefined],
])('with 6.001 installed, version %s is downloaded from %s', async (version, address) => {
  const it = await phone()
  const release = { inMaintenance: 0, version, androidUrl, resourceUrl }
  it.setResponse(versionService, () => Response.json({ isSucceed: true, executedModel: release }))
  // The same release as the legacy check sees it, with a request of its own for each value.
  const first = { CheckVersion: version, GetAndroidUrl: androidUrl, GetResourceUrl: resourceUrl }
  for (const [question, text] of Object.entries(first))
    it.setResponse(`webapi/api/UpdateVersion/${question}`, () => Response.json(text))
  for (const update of [updateToRelease, updateToLegacyRelease]) {
    device.opened = ''
    download.mockReset().mockRejectedValue(new Error('not now'))
    // Only the web package goes through the rejecting download, and its alert must be answered
    // before update() can end.
    await Promise.all([update(), address === resourceUrl && answer('更新失败: not now')])
    // An empty `opened` falls through to the download's last argument. If neither was used, the
    // result is undefined, as the last case expects.
    expect(device.opened || download.mock.lastCall?.[0]).toBe(address)
  }
})

test('during maintenance nobody can sign in, and the reason is shown', async () => {
  const it = await phone()
  const api = new ApiClient('views')
  expect(await serversAreAvailable(api)).toBe(true)
  const closed = { inMaintenance: 1, maintenanceMsg: '今晚22点前维护' }
  it.setResponse(versionService, () => Response.json({ isSucceed: true, executedModel: closed }))
  expect(await serversAreAvailable(api)).toBe(false)
  await answer('今晚22点前维护')
  // A lost response blocks signing in just as maintenance does, but with another message.
  it.setResponse(versionService, 'lose')
  expect(await serversAreAvailable(api)).toBe(false)
  await answer('当前网络异常检测更新失败！请稍后再试！')
})
