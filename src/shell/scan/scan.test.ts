/*
 * Runs the two scanner pages in a browser, typing codes where a camera would read them, and
 * compares the rows listed afterwards.
 */
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { button, control, phone } from '../../../tests/harness'
import { goBack } from '../../pages/back'
import { stack } from '../../pages/pages'

/** Without a camera the codes are typed. */
async function read(code: string) {
  await control('code').fill(code)
  await button('提交').click()
}
const lists = (...codes: string[]) =>
  expect
    .poll(() =>
      screen
        .getByText(/^编码：/)
        .elements()
        .map((row) => row.textContent),
    )
    .toEqual(codes.map((code) => `编码：${code}`))

test('a single scan shows the list of all codes each time', async () => {
  const it = await phone()
  // This stored value is gone after the first scan, whose list holds the new code alone. The
  // second scan then adds to the first.
  localStorage.setItem('$barcode', 'earlier,')
  const frame = it.open('views/allApp')
  frame.open('sbarcode')
  await read('6901234567892')
  await lists('6901234567892')
  void goBack()
  await read('567892')
  await lists('6901234567892', '567892')
  expect(localStorage.getItem('$barcode')).toBe('6901234567892,567892,')
  await button('首页').click()
  expect(stack).toEqual([frame])
})

test('a batch scan continues after each code and stores each code once', async () => {
  const it = await phone()
  const scanner = it.open('views_wf2/barcode')
  await button('查询').click()
  await expect.element(screen.getByText('还没有扫过编码')).toBeVisible()
  void goBack()
  // A1 comes twice, yet two rows are expected. The stack still holding only the scanner shows that
  // no code closed it or left another page open.
  for (const code of ['A1', 'B2', 'A1']) await read(code)
  expect(stack).toEqual([scanner])
  await button('查询').click()
  await lists('A1', 'B2')
})
