import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { button, control, fillStorage, phone } from '../../tests/harness'
import { admit } from '../core/auth/logins'
import { scannedCodes } from '../core/scannedCodes'
import { Page, stack } from '../pages/pages'

/** Opens the scanner over a form; returns the results that the form receives. */
function openScanner() {
  const received: unknown[] = []
  const form = new Page('views/qelzdsm/Apply', {}, 'form')
  form.answers.smFinishCallBack = (text) => received.push(JSON.parse(text))
  form.open('barcode1')
  return received
}

/** Without a camera the codes are typed. */
async function read(...codes: string[]) {
  for (const code of codes) {
    await control('code').fill(code)
    await button('提交').click()
  }
}
const expectText = (text: string) => expect.element(screen.getByText(text)).toBeVisible()

test('codes are returned once each, in order and unaltered', async () => {
  await phone()
  localStorage.setItem('$barcode', 'earlier,')
  const received = openScanner()
  await read("B'\\", 'A', "B'\\")
  await expectText('这个码已经扫过（第 1 个）')
  expect(localStorage.getItem('$barcode')).toBe("B'\\,A,")
  // A code that is still in its box counts, too.
  await control('code').fill(' C ')
  await control('btsearch').click()
  expect(received).toEqual([[{ text: "B'\\" }, { text: 'A' }, { text: 'C' }]])
  expect(stack).toEqual([])

  const later = openScanner()
  await expectText('已扫 0 个')
  expect(button('接着扫').query()).toBeNull()
  await control('btsearch').click()
  expect(later).toEqual([[]])
})

test.each([
  [true, ['A', 'C']],
  [false, ['C']],
])('the codes of an abandoned scan are resumed only if the user chooses to: %s', async (resumes, codes) => {
  await phone()
  const first = openScanner()
  await read('A')
  await control('btncancel').click()
  await expect.poll(() => stack).toEqual([])
  const second = openScanner()
  await read('C')
  if (resumes) await button('接着扫').click()
  await control('btsearch').click()
  expect([first, second]).toEqual([[], [codes.map((text) => ({ text }))]])
})

test('abandoned codes are kept for the same user, and not offered to the next', async () => {
  const it = await phone()
  openScanner()
  await read('A')
  admit('A002', '123456')
  expect(scannedCodes()).toEqual([])
  openScanner()
  await expectText('已扫 0 个')
  expect(button('接着扫').query()).toBeNull()
  await read('B')
  stack.splice(0)
  await it.signIn('A001')
  const received = openScanner()
  await button('接着扫').click()
  await control('btsearch').click()
  expect(received).toEqual([[{ text: 'A' }]])
})

test.each(['views/qelzdsm/barcode1', 'views/barcode'])(
  '%s goes on without room to store its codes',
  async (path) => {
    const it = await phone()
    it.open(path)
    fillStorage()
    await read('A', 'B')
    expect(scannedCodes()).toEqual(['A', 'B'])
  },
)

/** Two supervision codes, by the widths of their bars and gaps. */
const printed = {
  '81012340000123456702': '2112321211422221223121312311132122222221223121311131231411222222212231122331112',
  '81012340000123456713': '2112321211422221223121312311132122222221223121311131231411221221323222112331112',
}

test('the camera reads codes inside its frame, and reports a duplicate only after the code has left it', async () => {
  await phone()
  const canvas = Object.assign(document.createElement('canvas'), { width: 720, height: 1280 })
  const picture = canvas.getContext('2d')!
  function holdUp({ inside = '', above = '' }) {
    picture.fillStyle = 'white'
    picture.fillRect(0, 0, 720, 1280)
    picture.fillStyle = 'black'
    for (const [widths, top] of [
      [inside, 520],
      [above, 200],
    ] as const) {
      widths.split('').reduce((left, width, at) => {
        if (at % 2 === 0) picture.fillRect(left, top, Number(width) * 3, 120)
        return left + Number(width) * 3
      }, 140)
    }
  }
  const { BarcodeDetector } = await import('barcode-detector/ponyfill')
  const detect = vi.spyOn(BarcodeDetector.prototype, 'detect')
  async function waitForScans(times: number) {
    detect.mockClear()
    await expect.poll(() => detect.mock.calls.length, { timeout: 15_000 }).toBeGreaterThan(times)
  }
  const [first, second] = Object.values(printed)
  holdUp({})
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockResolvedValueOnce(canvas.captureStream())
  const received = openScanner()
  await expectText('将码放入框内')
  holdUp({ inside: first, above: second })
  await expectText('已扫 1 个')
  holdUp({ inside: second, above: first })
  await expectText('已扫 2 个')
  await waitForScans(10)
  expect(screen.getByText('已经扫过').query()).toBeNull()
  holdUp({ inside: first })
  await expectText('这个码已经扫过（第 1 个）')
  await control('btsearch').click()
  expect(received).toEqual([Object.keys(printed).map((text) => ({ text }))])
})
