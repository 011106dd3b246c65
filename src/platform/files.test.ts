import { expect, test, vi } from 'vitest'
import { pickFiles, plainName } from './files'

test('a file dialog that closes without an event counts as cancelled at the next touch', async () => {
  vi.spyOn(HTMLInputElement.prototype, 'click').mockReturnValue()
  const picking = pickFiles({})
  document.body.dispatchEvent(new PointerEvent('pointerdown'))
  expect(await picking).toEqual([])
})

test.each([
  ['../公示/张三?.pdf', '张三.pdf'],
  [`${'长'.repeat(100)}.pdf`, `${'长'.repeat(83)}.pdf`],
  [`x${'😀'.repeat(70)}`, `x${'😀'.repeat(63)}`],
])('%s is saved as %s', (name, saved) => expect(plainName(name)).toBe(saved))
