import { expect, test } from 'vitest'
import { openNew, openTab, settled, visibleElements } from '../../tests/forms'
import { phone } from '../../tests/harness'

const activeTab = () => document.querySelector('[role=tab][aria-selected=true]')?.textContent

async function swipe(target: Element, x: number, y = 0) {
  const touch = (clientX: number, clientY: number) => new Touch({ identifier: 1, target, clientX, clientY })
  const start = touch(200, 300)
  const end = touch(200 + x, 300 + y)
  target.dispatchEvent(
    new TouchEvent('touchstart', { bubbles: true, touches: [start], changedTouches: [start] }),
  )
  target.dispatchEvent(new TouchEvent('touchend', { bubbles: true, changedTouches: [end] }))
  await settled()
}

test('a sideways swipe goes to the neighbouring tab, unless something under the finger moves sideways itself', async () => {
  await openNew(await phone(), 'views/qelwcsq/Apply')
  const label = document.querySelector('.label')!
  for (const [target, x, y, tab] of [
    [label, -100, 90, '基本信息'],
    [document.querySelector('[name=out_memo]')!, -100, 0, '基本信息'],
    [label, 100, 0, '基本信息'],
    [label, -100, 10, '附件'],
    [label, 100, 10, '基本信息'],
  ] as const) {
    await swipe(target, x, y)
    expect(activeTab()).toBe(tab)
  }
  await openTab('附件')
  const main = visibleElements('main')[0]!
  main.innerHTML = '<div style="overflow-x: auto; width: 100px"><p style="width: 900px">表</p></div>'
  await swipe(main.querySelector('p')!, 100)
  expect(activeTab()).toBe('附件')
})
