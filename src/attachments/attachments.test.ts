/*
 * Works the attachment tab as a user would and checks the screen as well as the stored files. When
 * the response to an upload or a removal is lost, the list is read again, and what it holds
 * decides the message. Files of equal name must stay distinguishable for that lookup, which the
 * second test covers.
 */
import { expect, test } from 'vitest'
import * as user from '../../tests/forms'
import { phone } from '../../tests/harness'
import { begin, saveSheet, terminal, willPick } from '../../tests/sheets'
import { shown } from '../platform/dialogs'

test.each([
  ['views/qelwcsq/Apply', '2026-12-30', 'file/upload', 'file/delete'],
  ['views/wcsq/Apply', '2026-12-30 09:00', 'WebAPI/api/Common/AddFile', 'WebAPI/api/SendGoods/DelFileInfo'],
])('%s tells one lost answer as what has happened', async (path, out_date, uploads, deletes) => {
  const it = await phone()
  await user.openNew(it, path)
  await user.saveNew({ out_area: '杭州', out_date, out_memo: '拜访客户' })
  await user.openTab(path.includes('qel') ? '附件' : '附件信息')
  // Clears what earlier steps announced, so the empty toast expected below speaks for the upload
  // alone.
  shown.toast = ''
  it.setResponse(uploads, 'loseAnswer')
  await user.press('imageuploader')
  await user.press('拍照')
  await user.reply('上传成功')
  expect([user.visibleElements('.downfile').length, shown.toast]).toEqual([1, ''])

  // The reloaded list no longer has the file, so the removal counts as done and no error dialog
  // may remain.
  it.setResponse(deletes, 'loseAnswer')
  user.visibleElements('.qel-icon-trash')[0]!.click()
  await user.reply('确定删除', '是')
  await user.settled()
  expect([user.visibleElements('.downfile').length, shown.toast, shown.dialogs]).toEqual([0, '', []])
})

test('a document keeps its name, and a second one of that name is numbered', async () => {
  const it = await begin('kaw_oa_cw_mddxjdx')
  await user.fill({
    unit_id_mc: terminal('仁和药店'),
    hdkssj: '2027-03-01',
    hdjssj: '2027-03-31',
    hm: '仁和',
  })
  await user.fill({ khh: '工行', zh: '62220212', fpnr: '服务费' })
  await saveSheet()
  await user.openTab('附件')
  const names = () => it.backend.files.list().map(({ file_realname }) => file_realname)
  // The second round finds the name taken and numbers its file from 2.
  for (let count = 1; count <= 2; count++) {
    willPick(new File(['1'], '责任书.pdf'))
    await user.press('上传文件')
    await user.reply('上传成功')
  }
  expect(names().slice(-2)).toEqual(['责任书.pdf', '责任书(2).pdf'])
})
