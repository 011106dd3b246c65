/*
 * Opens the menu of both page sets and taps the tile of every flow that the backend does not mark
 * as started elsewhere. Each tile must open a page whose path is registered.
 */
import { expect, test } from 'vitest'
import { visibleElements } from '../../../tests/userActions'
import { phone } from '../../../tests/harness'
import { until } from '../../../tests/waiting'
import { stack } from '../../pages/pages'
import { allPaths } from '../../registry'

test.each(['views', 'views_wf2'])(
  'every flow that the phone starts has a tile in the menu of %s, which leads to a page',
  async (set) => {
    const paths = await allPaths()
    const it = await phone()
    const menu = it.open(`${set}/NewallApp`)
    const tiles = await until(
      () => visibleElements('.menu button').length > 1 && visibleElements('.menu button'),
      () => 'no tiles',
    )
    for (const { name } of it.backend.versions.filter(({ startsElsewhere }) => !startsElsewhere)) {
      // Cuts off a version suffix, so that a tile reading `出差申请 版本2` is compared as `出差申请`.
      const tile = tiles.find(({ textContent }) => textContent.trim().replace(/\s*版本.*/, '') === name)
      expect(tile, name).toBeDefined()
      await until(
        () => (tile?.click(), stack.at(-1) !== menu),
        () => `${name} opens nothing`,
      )
      // Popping the page also puts the menu back on top for the next flow.
      expect(paths).toContain(stack.pop()?.path)
    }
  },
)
