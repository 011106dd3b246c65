/*
 * Drives the invoice scanner page in a browser against a fake backend, once through a fake camera
 * stream and otherwise through the typed code field. A scan that reaches `function/procedure` gets
 * an `out_result`, which decides the message and whether scanning goes on. Tests that need another
 * response set it before they open the page, then check the messages, the saved `cw_fp` rows or
 * the code left in the field.
 */
import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { answer, button, control, phone } from '../../../tests/harness'

/** The rows of a QR code that encodes "01,32,", a line feed and "7". */
const qrCode =
  '18prz mts1 wpjx wpr1 wrj1 mz41 18prz 1s0 mb75 8hw7 12hnw okz8 15tf4 6az 18qqs mx2c wsux wrw4 ws6g mwxg 18ofe'

/** A fake camera stream that shows the code. */
function cameraShowingCode(): MediaStream {
  const canvas = document.createElement('canvas')
  canvas.width = canvas.height = 900
  const picture = canvas.getContext('2d')!
  picture.fillStyle = 'white'
  picture.fillRect(0, 0, 900, 900)
  picture.fillStyle = 'black'
  qrCode.split(' ').forEach((row, y) => {
    // `toString(2)` drops leading zeros, so without the padding a row that starts with light dots
    // would shift to the left.
    const dots = parseInt(row, 36).toString(2).padStart(21, '0')
    for (let x = 0; x < 21; x++) if (dots[x] === '1') picture.fillRect(345 + x * 10, 310 + y * 10, 10, 10)
  })
  return canvas.captureStream()
}

const respondWith = (out_result: unknown) => () =>
  Response.json({ isSucceed: true, executedModel: JSON.stringify({ out_result }) })

test('an invoice is decoded in the app, read again in place after a failed scan, and saved under its user', async () => {
  const it = await phone()
  // The browser stops listing what it loads after 250 files.
  performance.clearResourceTimings()
  const camera = cameraShowingCode()
  // Only the first request for a camera gets this stream, so the second scan has to go on with the
  // one already open.
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockResolvedValueOnce(camera)
  it.setResponse('function/procedure', respondWith(0))
  const page = it.open('views/qelselect/barcodeforwc')
  await expect.element(screen.getByText('扫码失败')).toBeVisible()
  // The response has to change before the alert is answered, because the scanner reads the same
  // code again after that.
  it.setResponse('function/procedure', 'answer')
  await answer('二维码类型不正确或扫码失败！')
  await expect.element(screen.getByText('扫码成功！', { exact: true })).toBeVisible()
  // The saved code has lost the line feed that the QR code holds between "01,32," and "7".
  expect(it.backend.tables.rows('cw_fp')).toMatchObject([
    { in_fullcode: '01,32,7', in_makeman_name: '陈晓雯' },
  ])
  // The decoder has to come from the app's own host, not from another server.
  const engine = performance.getEntriesByType('resource').find(({ name }) => name.includes('.wasm'))
  expect(new URL(engine!.name).host).toBe(location.host)
  page.close()
  await vi.waitFor(() => expect(camera.active).toBe(false))
})

// Only the numbers 1, 0 and -1 let scanning go on. The text '1' stops it, although it looks like
// the result for success.
test.each([
  [1, '扫码成功！', true],
  [0, '二维码类型不正确或扫码失败！', true],
  [-1, '此发票已扫码成功！', true],
  ['1', '扫码已停止，请返回后重新打开', false],
])('after the result %j the app shows "%s"', async (out_result, message, keepsScanning) => {
  const it = await phone()
  it.setResponse('function/procedure', respondWith(out_result))
  it.open('views/qelselect/barcodeforwc')
  await control('code').fill('01,32,7')
  await button('提交').click()
  await expect.element(screen.getByText(message, { exact: true })).toBeVisible()
  // Also while the message is still open.
  if (keepsScanning) await expect.element(button('提交'), { timeout: 3000 }).toBeEnabled()
  else await expect.element(button('提交')).toBeDisabled()
})

test('an invoice is saved without its user while their name does not arrive', async () => {
  const it = await phone()
  // This promise never settles, so the save can only go through if the page stops waiting for the
  // name.
  it.setResponse('user/info', () => new Promise<never>(() => {}))
  it.open('views/qelselect/barcodeforwc')
  await control('code').fill('01,32,7')
  await button('提交').click()
  await expect.element(screen.getByText('扫码成功！'), { timeout: 5000 }).toBeVisible()
  expect(it.backend.tables.rows('cw_fp')).toMatchObject([{ in_fullcode: '01,32,7', in_makeman_name: '' }])
})

test('a typed code that is no invoice can be corrected', async () => {
  const it = await phone()
  it.open('views/qelselect/barcodeforwc')
  await control('code').fill(' 1,32,7')
  await button('提交').click()
  await answer('二维码类型不正确或扫码失败！')
  // The leading space is gone, but the rest stays in the field to be corrected.
  await expect.element(control('code')).toHaveValue('1,32,7')
})

test('a refused invoice stops the scanner and keeps its code', async () => {
  const it = await phone()
  it.setResponse('function/procedure', 'refuse')
  it.open('views/qelselect/barcodeforwc')
  await control('code').fill('01,32,7')
  await button('提交').click()
  await answer('保存失败,错误消息服务器拒绝')
  await expect.element(screen.getByText('扫码已停止')).toBeVisible()
  await expect.element(control('code')).toHaveValue('01,32,7')
})
