import { expect, test } from 'vitest'
import { useResource } from './resource'

test('a stale response overwrites neither a newer response nor a local change', async () => {
  const responses = [0, 1].map(() => Promise.withResolvers<string[]>())
  let calls = 0
  const list = useResource(() => responses[calls++]!.promise)
  const first = list.load()
  list.change((rows) => [...rows, 'new'])
  responses[1]!.resolve(['old', 'new'])
  responses[0]!.resolve(['old'])
  expect([await first, list.items.value]).toEqual([
    ['old', 'new'],
    ['old', 'new'],
  ])
})
