import { expect, test } from 'vitest'
import { createOnce } from './createOnce'

test('an attempt that reaches the server during the retry is updated with the newer values', async () => {
  let entered = 'first'
  const sent: string[] = []
  let stored: string | undefined
  let isNew = true
  const save = createOnce({
    isNew: () => isNew,
    async create() {
      stored = sent[0]
      sent.push(entered)
      return { is: 'lost', status: 0 }
    },
    find: async () => !(isNew = !stored),
    update: async () => !!(stored = entered),
    onRefused() {},
  })
  expect(await save()).toBe(false)
  entered = 'second'
  expect([await save(), stored]).toEqual([true, 'second'])
})
