import { createApp, h } from 'vue'
import { expect, test } from 'vitest'
import PdfPages from './PdfPages.vue'

test('visible pages are drawn first, and pages scrolled away from free their canvas', async () => {
  const root = document.body.appendChild(document.createElement('div'))
  root.style.cssText = 'width: 100px; height: 100px; overflow: auto'
  const drawn: number[] = []
  const unfinished: (() => void)[] = []
  const file = {
    pages: 20,
    shape: 1,
    async draw(page: number, surface: HTMLCanvasElement) {
      drawn.push(page)
      Object.assign(surface, { width: 200, height: 200 })
      if (page === 1) await new Promise<void>((resolve) => unfinished.push(resolve))
    },
    close() {},
  }
  const app = createApp(() => h(PdfPages, { file }))
  app.mount(root)
  await expect.poll(() => drawn).toEqual([1])
  root.scrollTop = root.scrollHeight
  await new Promise((resolve) => setTimeout(resolve, 100))
  unfinished[0]?.()
  await expect.poll(() => drawn).toEqual([1, 20, 18, 19])
  const surfaces = [...root.querySelectorAll('canvas')]
  expect(surfaces.flatMap(({ width }, at) => (width === 200 ? [at + 1] : []))).toEqual([18, 19, 20])
  expect(new Set(surfaces.map(({ clientHeight }) => clientHeight))).toEqual(new Set([100]))
  app.unmount()
  root.remove()
})
