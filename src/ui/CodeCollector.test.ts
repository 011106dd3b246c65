import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { button, control, phone } from '../../tests/harness'
import { Page, stack } from '../pages/pages'

/** Opens the scanner over a form; gives all that the form is handed. */
function openScanner() {
  const handed: unknown[] = []
  const form = new Page('views/qelzdsm/Apply', {}, 'form')
  form.answers.smFinishCallBack = (text) => handed.push(JSON.parse(text))
  form.open('barcode1')
  return handed
}

/** Without a camera the codes are typed. */
async function read(...codes: string[]) {
  for (const code of codes) {
    await control('code').fill(code)
    await button('提交').click()
  }
}
const says = (text: string) => expect.element(screen.getByText(text), { timeout: 10_000 }).toBeVisible()

test('codes go back once each, in their order and to the letter', async () => {
  await phone()
  localStorage.setItem('$barcode', 'earlier,')
  const handed = openScanner()
  await read("B'\\", 'A', "B'\\")
  await says('这个码已经扫过（第 1 个）')
  expect(localStorage.getItem('$barcode')).toBe("B'\\,A,")
  await control('btsearch').click()
  expect(handed).toEqual([[{ text: "B'\\" }, { text: 'A' }]])
  expect(stack).toEqual([])

  const later = openScanner()
  await says('已扫 0 个')
  expect(button('接着扫').query()).toBeNull()
  await control('btsearch').click()
  expect(later).toEqual([[]])
})

test.each([
  [true, ['A', 'C']],
  [false, ['C']],
])('the codes of a visit that was left go on only if the user says so: %s', async (takesUp, codes) => {
  await phone()
  const first = openScanner()
  await read('A')
  await control('btncancel').click()
  await expect.poll(() => stack).toEqual([])
  const second = openScanner()
  await read('C')
  if (takesUp) await button('接着扫').click()
  await control('btsearch').click()
  expect([first, second]).toEqual([[], [codes.map((text) => ({ text }))]])
})

/** Two supervision codes, by the widths of their bars and gaps. */
const printed = {
  '81012340000123456702': '2112321211422221223121312311132122222221223121311131231411222222212231122331112',
  '81012340000123456713': '2112321211422221223121312311132122222221223121311131231411221221323222112331112',
}

test('the camera reads one package after the other', async () => {
  await phone()
  const canvas = Object.assign(document.createElement('canvas'), { width: 1280, height: 720 })
  const picture = canvas.getContext('2d')!
  function holdUp(widths: string) {
    picture.fillStyle = 'white'
    picture.fillRect(0, 0, 1280, 720)
    picture.fillStyle = 'black'
    widths.split('').reduce((left, width, at) => {
      if (at % 2 === 0) picture.fillRect(left, 300, Number(width) * 3, 120)
      return left + Number(width) * 3
    }, 420)
  }
  holdUp('')
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockResolvedValueOnce(canvas.captureStream())
  const handed = openScanner()
  await says('将码放入框内')
  for (const [at, widths] of Object.values(printed).entries()) {
    holdUp(widths)
    await says(`已扫 ${at + 1} 个`)
  }
  await control('btsearch').click()
  expect(handed).toEqual([Object.keys(printed).map((text) => ({ text }))])
})
