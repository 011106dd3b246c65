/*
 * Covers the file helpers where the platform gives little help: a dialog that closes silently,
 * names that are too long, object URLs that must outlive the click, and full storage. Fake timers
 * replace only setTimeout, so promises still settle while a test decides when a delay ends.
 */
import { Capacitor } from '@capacitor/core'
import { expect, onTestFinished, test, vi } from 'vitest'
import { shown } from './dialogs'
import { pickFiles, plainName, saveAndOpen } from './files'

test('a file dialog that closes without an event counts as cancelled at the next touch', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  vi.spyOn(HTMLInputElement.prototype, 'click').mockReturnValue()
  const picking = pickFiles({})
  // The touch listener is added only after 500 ms; a touch before that would go unnoticed and
  // leave the promise pending.
  vi.runAllTimers()
  document.body.dispatchEvent(new PointerEvent('pointerdown'))
  expect(await picking).toEqual([])
})

// The limit counts UTF-8 bytes: 83 characters of 3 bytes plus 4 for the extension make 253, and
// one more would make 256. Emoji are dropped whole: 1 + 63 × 4 is 253.
test.each([
  ['../公示/张三?.pdf', '张三.pdf'],
  [`${'长'.repeat(100)}.pdf`, `${'长'.repeat(83)}.pdf`],
  [`x${'😀'.repeat(70)}`, `x${'😀'.repeat(63)}`],
])('%s is saved as %s', (name, saved) => expect(plainName(name)).toBe(saved))

test('a downloaded file is released from memory, but not before the browser has read it', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  const [create, revoke] = [vi.spyOn(URL, 'createObjectURL'), vi.spyOn(URL, 'revokeObjectURL')]
  await saveAndOpen('工资.txt', new Blob(['x']))
  expect(revoke).not.toHaveBeenCalled()
  vi.runAllTimers()
  expect(revoke.mock.calls).toEqual(create.mock.results.map(({ value }) => [value as string]))
  expect(revoke).toHaveBeenCalledOnce()
})

test.each([
  [false, 1, ''],
  [true, 0, '文件没有保存成功，请检查手机的存储空间'],
])(
  'without room for a file, a browser still downloads it and an app says so: %j',
  async (isNative, downloads, message) => {
    // Only the answer of isNativePlatform changes; the plugin's web version still writes to
    // IndexedDB, so the failing put rejects writeFile in both cases.
    const platform = vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(isNative)
    const click = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue()
    const write = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
      throw new DOMException('The quota has been exceeded.', 'QuotaExceededError')
    })
    onTestFinished(() => [platform, click, write].forEach((spy) => spy.mockRestore()))
    await saveAndOpen('工资.txt', new Blob(['x']))
    expect([click.mock.calls.length, shown.toast]).toEqual([downloads, message])
  },
)
