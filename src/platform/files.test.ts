import { expect, test, vi } from 'vitest'
import { pickFiles } from './files'

test('a file dialog that closes without an event counts as cancelled at the next touch', async () => {
  vi.spyOn(HTMLInputElement.prototype, 'click').mockReturnValue()
  const picking = pickFiles({})
  document.body.dispatchEvent(new PointerEvent('pointerdown'))
  expect(await picking).toEqual([])
})
