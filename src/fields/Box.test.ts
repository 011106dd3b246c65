/*
 * Sends real key, composition and insert events to a form in the browser, to check how its boxes
 * treat line breaks. The form is opened anew before each test, and the keyboard steps rely on
 * boxOf having focused the box.
 */
import { beforeEach, expect, test } from 'vitest'
import { cdp, userEvent } from 'vitest/browser'
import { control, phone } from '../../tests/harness'
import { settled } from '../../tests/waiting'

beforeEach(async () => {
  const it = await phone()
  it.open('views/qelwcsq/Apply', { flow_versionid: 101 })
  await settled()
})

function boxOf(name: string) {
  const box = control(name).element() as HTMLTextAreaElement
  box.focus()
  return box
}

test('Enter leaves a box with one line, but not while it takes over pinyin', async () => {
  const place = boxOf('out_area')
  await cdp().send('Input.imeSetComposition', { text: 'xihu', selectionStart: 4, selectionEnd: 4 })
  const enter = { key: 'Process', code: 'Enter', windowsVirtualKeyCode: 229 }
  await cdp().send('Input.dispatchKeyEvent', { type: 'rawKeyDown', ...enter })
  await cdp().send('Input.insertText', { text: '西湖' })
  // The Enter that belongs to the composition must not move the focus; only the plain one after it
  // does.
  expect(document.activeElement).toBe(place)
  await userEvent.keyboard('{Enter}')
  expect([document.activeElement, place.value]).toEqual([document.body, '西湖'])

  const reason = boxOf('out_memo')
  await userEvent.keyboard('{Enter}')
  expect([document.activeElement, reason.value]).toEqual([reason, '\n'])
})

test('the caret stays behind a pasted text whose line breaks are dropped', () => {
  const place = boxOf('out_area')
  for (const text of ['西湖', '杭州\n']) {
    // Inserting 杭州 before 西湖 should leave the caret at 2; at the end it would be 4.
    place.setSelectionRange(0, 0)
    document.execCommand('insertText', false, text)
  }
  expect([place.value, place.selectionStart]).toEqual(['杭州西湖', 2])
})
