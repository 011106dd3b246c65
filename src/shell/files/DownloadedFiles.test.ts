import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { button, phone } from '../../../tests/harness'
import { download } from '../../core/downloads'

const file = (name: string | RegExp) => screen.getByRole('button', { name })
const address = '/office/views/file/download'

test('what was downloaded is listed and opened, and lies where no other name can lead it', async () => {
  const it = await phone()
  const opened: string[] = []
  const click = HTMLAnchorElement.prototype.click
  HTMLAnchorElement.prototype.click = function () {
    opened.push(this.download)
  }
  try {
    it.treat('file/download', () => new Response('合同'))
    await download(address, '../../downloads/劳动合同.pdf')
    await download(address, '..\\合同附件.pdf')
    it.open('views/file/filemanange')
    await file('downloads').click()
    await expect.element(screen.getByText('这里还没有文件')).toBeVisible()
    await button('返回上一级').click()
    await file('documents').click()
    await file(/^劳动合同\.pdf/).click()
    await expect.poll(() => opened).toEqual(['劳动合同.pdf', '合同附件.pdf', '劳动合同.pdf'])
    await expect.element(file(/^合同附件\.pdf/)).toBeVisible()
  } finally {
    HTMLAnchorElement.prototype.click = click
    indexedDB.deleteDatabase('Disc')
  }
})
