import { createApp, h } from 'vue'
import { expect, test } from 'vitest'
import ZoomArea from './ZoomArea.vue'

test('pinching zooms around the point between the fingers', () => {
  const root = document.body.appendChild(document.createElement('div'))
  root.style.cssText = 'display: flex; width: 300px; height: 300px'
  const app = createApp(() =>
    h(ZoomArea, () => h('p', { style: 'width: 100%; height: 900px; margin: 0' }, '公告')),
  )
  app.mount(root)
  const area = root.firstElementChild!
  const { left, top } = area.getBoundingClientRect()
  const touch = (type: string, apart: number) =>
    area.dispatchEvent(
      new TouchEvent(type, {
        touches: [-1, 1].map(
          (side) =>
            new Touch({
              identifier: side,
              target: area,
              clientX: left + 150 + (side * apart) / 2,
              clientY: top + 100,
            }),
        ),
      }),
    )
  const view = () => [area.scrollWidth, area.scrollHeight, area.scrollLeft, area.scrollTop]
  touch('touchstart', 100)
  touch('touchmove', 200)
  expect(view()).toEqual([600, 1800, 150, 100])
  touch('touchmove', 20)
  expect(view()).toEqual([300, 900, 0, 0])
  app.unmount()
  root.remove()
})
