import { createApp, h, nextTick } from 'vue'
import { expect, test } from 'vitest'
import { pagedList } from './pagedList'
import PagedList from './PagedList.vue'

type Rows = readonly string[] | undefined

/** A list whose answers the test gives, in the order of its choice. */
function listWithAnswers() {
  const asked: { index: number; answer(rows: Rows): Promise<void> }[] = []
  const list = pagedList<string>({
    size: 2,
    read: (index) =>
      new Promise<Rows>((resolve) =>
        asked.push({
          index,
          async answer(rows) {
            resolve(rows)
            await nextTick()
          },
        }),
      ),
  })
  const rows = () => list.pages.flatMap((page) => page.rows)
  return { asked, list, rows }
}

test('the newest request wins, whatever answers last', async () => {
  const { asked, list, rows } = listWithAnswers()
  void list.reload()
  await asked[0]?.answer(['a', 'b'])
  void list.more()
  void list.reload()
  await asked[2]?.answer(['new'])
  await asked[1]?.answer(['late', 'late'])
  expect(asked.map(({ index }) => index)).toEqual([0, 1, 0])
  expect(rows()).toEqual(['new'])
  expect(list.busy).toBeUndefined()
})

test('what could not be read is asked for again and costs no row', async () => {
  const { asked, list, rows } = listWithAnswers()
  void list.reload()
  await asked[0]?.answer(['a', 'b'])
  void list.more()
  await asked[1]?.answer(undefined)
  expect([list.failed, rows()]).toEqual(['more', ['a', 'b']])
  void list.more()
  await asked[2]?.answer(['c'])
  void list.reload()
  await asked[3]?.answer(undefined)
  expect([list.failed, rows()]).toEqual(['reload', ['a', 'b', 'c']])
  expect(asked.map(({ index }) => index)).toEqual([0, 1, 1, 0])
  expect(list.pages.map(({ first }) => first)).toEqual([1, 3])
})

test('further rows leave the drawn ones alone', async () => {
  const { asked, list } = listWithAnswers()
  const drawn: string[] = []
  const root = document.createElement('div')
  const app = createApp(() =>
    h(
      PagedList<string>,
      { list, empty: '' },
      { default: ({ row }: { row: string }) => (drawn.push(row), row) },
    ),
  )
  app.mount(root)
  void list.reload()
  await asked[0]?.answer(['a', 'b'])
  void list.more()
  await asked[1]?.answer(['c', 'd'])
  await expect.poll(() => root.textContent).toContain('abcd')
  expect(drawn).toEqual(['a', 'b', 'c', 'd'])
  app.unmount()
})
