import { expect, test } from 'vitest'
import { useResource } from './resource'

test('a stale response overwrites neither a newer response nor a local change', async () => {
  const answers = [0, 1].map(() => Promise.withResolvers<string[]>())
  let asked = 0
  const list = useResource(() => answers[asked++]!.promise)
  const first = list.load()
  list.change((rows) => [...rows, 'new'])
  answers[1]!.resolve(['old', 'new'])
  answers[0]!.resolve(['old'])
  expect([await first, list.items.value]).toEqual([
    ['old', 'new'],
    ['old', 'new'],
  ])
})
