/*
 * Runs compress on fully transparent pictures and checks name, type and first pixel together,
 * since all three depend on the extension.
 */
import { expect, test } from 'vitest'
import { compress } from './camera'

const [clear, white] = [
  [0, 0, 0, 0],
  [255, 255, 255, 255],
]

test.each([
  ['印章.PNG', '印章.PNG', 'image/png', clear],
  ['a.webp', 'a.webp', 'image/webp', clear],
  ['a.b.gif', 'a.b.png', 'image/png', clear],
  ['a.jpeg', 'a.jpeg', 'image/jpeg', white],
  ['a.heic', 'a.jpg', 'image/jpeg', white],
  ['photo', 'photo.jpg', 'image/jpeg', white],
])('a transparent %s becomes %s', async (picked, name, type, colour) => {
  const canvas = new OffscreenCanvas(8, 8)
  const context = canvas.getContext('2d')!
  // The blob is a PNG under every name, because compress picks the format from the extension and
  // not from the content.
  const photo = await compress(new File([await canvas.convertToBlob()], picked), { quality: 80 })
  context.drawImage(await createImageBitmap(photo), 0, 0)
  expect([photo.name, photo.type, [...context.getImageData(0, 0, 1, 1).data]]).toEqual([name, type, colour])
})
