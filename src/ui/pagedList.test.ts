/*
 * Drives `pagedList` through reloads, appended pages, failures and late responses. Each test takes
 * a list from `listWithAnswers`, whose reads stay pending until the test answers them by their
 * position in `requests`, counted in the order in which the list asked. The last test also mounts
 * the component, to see which rows render again.
 */
import { createApp, h, nextTick } from 'vue'
import { expect, test } from 'vitest'
import { pagedList } from './pagedList'
import PagedList from './PagedList.vue'

type Rows = readonly string[] | undefined

/** A list whose requests the test resolves, in any order. */
function listWithAnswers() {
  const requests: { index: number; answer(rows: Rows): Promise<void> }[] = []
  const list = pagedList<string>({
    size: 2,
    read: (index) =>
      new Promise<Rows>((resolve) =>
        requests.push({
          index,
          async answer(rows) {
            resolve(rows)
            // `load` resumes in a microtask once its read resolves. Waiting here lets it store the
            // rows before the test goes on.
            await nextTick()
          },
        }),
      ),
  })
  const rows = () => list.pages.flatMap((page) => page.rows)
  return { requests, list, rows }
}

test('the newest request wins, whichever response arrives last', async () => {
  const { requests, list, rows } = listWithAnswers()
  void list.reload()
  await requests[0]?.answer(['a', 'b'])
  void list.more()
  // `reload` doesn't check `busy`, so it overtakes the pending `more`.
  void list.reload()
  await requests[2]?.answer(['new'])
  await requests[1]?.answer(['late', 'late'])
  expect(requests.map(({ index }) => index)).toEqual([0, 1, 0])
  expect(rows()).toEqual(['new'])
  expect(list.busy).toBeUndefined()
})

test('a page that failed to load is fetched again, and no row is lost', async () => {
  const { requests, list, rows } = listWithAnswers()
  void list.reload()
  await requests[0]?.answer(['a', 'b'])
  void list.more()
  await requests[1]?.answer(undefined)
  expect([list.failed, rows()]).toEqual(['more', ['a', 'b']])
  // The failure left `next` at 1, so this asks for index 1 again.
  void list.more()
  await requests[2]?.answer(['c'])
  void list.reload()
  await requests[3]?.answer(undefined)
  expect([list.failed, rows()]).toEqual(['reload', ['a', 'b', 'c']])
  expect(requests.map(({ index }) => index)).toEqual([0, 1, 1, 0])
  // The second page starts after two rows, hence 2 + 1 = 3.
  expect(list.pages.map(({ first }) => first)).toEqual([1, 3])
})

test('after a search that failed, rows of the new one are not appended to those of the former', async () => {
  const { requests, list, rows } = listWithAnswers()
  void list.reload()
  await requests[0]?.answer(['a', 'b'])
  void list.reload()
  await requests[1]?.answer(undefined)
  // As a reload failed last, `more` runs as a refresh from index 0. One page was loaded, so it
  // stops after one read, although that page is full.
  void list.more()
  await requests[2]?.answer(['new', 'new'])
  expect([requests[2]?.index, rows()]).toEqual([0, ['new', 'new']])
})

test('appending rows does not re-render the earlier ones', async () => {
  const { requests, list } = listWithAnswers()
  const rendered: string[] = []
  const root = document.createElement('div')
  const app = createApp(() =>
    h(
      PagedList<string>,
      { list, empty: '' },
      { default: ({ row }: { row: string }) => (rendered.push(row), row) },
    ),
  )
  app.mount(root)
  void list.reload()
  await requests[0]?.answer(['a', 'b'])
  void list.more()
  await requests[1]?.answer(['c', 'd'])
  await expect.poll(() => root.textContent).toContain('abcd')
  // A second render of the first page would add another 'a' and 'b'.
  expect(rendered).toEqual(['a', 'b', 'c', 'd'])
  app.unmount()
})
