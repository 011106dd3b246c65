/*
 * Runs downloads on the harness phone and checks the file names that reach the clicked anchors,
 * then finds the same files in the list page. The anchor click is stubbed, so its recorded
 * contexts are the only evidence that a file was opened.
 */
import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { phone } from '../../../tests/harness'
import { download } from '../../core/files/downloads'

const entry = (name: string | RegExp) => screen.getByRole('button', { name })

test('downloads are listed and opened, and a file name cannot escape the folder', async () => {
  const it = await phone()
  const link = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue()
  const opened = () => (link.mock.contexts as HTMLAnchorElement[]).map(({ download }) => download)
  it.setResponse('file/download', () => new Response('合同'))
  // Folder parts are dropped with either separator, so this name and the backslash one below come
  // out as bare file names.
  await download('/office/views/file/download', '../../downloads/劳动合同.pdf')
  await download('/office/views/file/download', '..\\合同附件.pdf')
  expect(opened()).toEqual(['劳动合同.pdf', '合同附件.pdf'])

  // A file is saved even if there is no viewer for its type.
  link.mockImplementationOnce(() => {
    throw new Error('no viewer')
  })
  await download('/office/views/file/download', '图纸.dwg')
  await expect.element(screen.getByRole('status')).toHaveTextContent('下载成功')

  it.open('views/file/filemanange')
  await entry('downloads').click()
  await expect.element(screen.getByText('这里还没有文件')).toBeVisible()
  await entry('返回上一级').click()
  await entry('documents').click()
  await expect.element(entry(/合同附件\.pdf.*1 KB/)).toBeVisible()
  await entry('劳动合同.pdf').click()
  // Three clicks came from the downloads, including the one that threw, and the fourth from this
  // entry.
  await expect.poll(opened).toHaveLength(4)
})
