/*
 * Checks ten pages against axe-core's WCAG A and AA rules, and drives dialogs, tabs and linked
 * cells with real key presses. Each test mounts its own app with `phone`, and the harness clears
 * pages and dialogs afterwards. Keys go through `press` where a control must first be loaded and
 * focused, and straight to the keyboard where the focus itself is under test.
 */
import axe from 'axe-core'
import { expect, test } from 'vitest'
import { page as screen, userEvent, type Locator } from 'vitest/browser'
import { createBackend } from '../backend'
import { stack } from '../src/pages/pages'
import { alert, confirm, shown } from '../src/platform/dialogs'
import { control, phone } from './harness'
import { openingsOf } from './sweep/openings'
import { settled } from './waiting'

async function expectAccessible() {
  const { violations } = await axe.run(document.body, {
    runOnly: ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa'],
  })
  expect(violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`))).toEqual([])
}

test.each([
  'jqviews/xlogin',
  'views/main',
  'views/toberead',
  'views/NewallApp',
  'views/hr/ydkq',
  'views/qelwcsq/Examine',
  'views/workflow/next',
  'views/qelselect/select_flow',
  'views/qelselect/Queryemployeenew',
  'views/qelreport/rcjhbb',
])('axe-core finds no fault on %s', async (path) => {
  // Both the openings and the app use this backend, so the extras and the account fit the data
  // that the page loads.
  const backend = createBackend()
  const it = await phone({ backend })
  const { extras, account } = openingsOf(backend, path).at(-1)!
  if (account) await it.signIn(account)
  it.open(path, extras)
  await settled()
  await expectAccessible()
})

/** Presses a key on a control, once the page has loaded. */
async function press(key: string, target: Locator) {
  await settled()
  ;(target.element() as HTMLElement).focus()
  await userEvent.keyboard(`{${key}}`)
  await settled()
}

test('dialogs take the keys and hand the focus back', async () => {
  const it = await phone()
  it.open('views/qelwcsq/Apply', { flow_versionid: 101 })
  await press('Enter', control('saveinfobtn'))
  // A locator looks its element up anew at each use, so this one also stands for the dialog that
  // the field opens later.
  const dialog = screen.getByRole('dialog')
  await expect.element(dialog).toHaveFocus()
  await userEvent.keyboard('{Enter}')
  await expect.element(dialog).not.toBeInTheDocument()
  // The message was about this field.
  await expect.element(control('out_area')).toHaveFocus()

  const field = control('flow_archname')
  await press('Enter', field)
  await expect.element(dialog).toHaveFocus()
  await expectAccessible()
  await userEvent.keyboard('{Escape}')
  await expect.element(field).toHaveFocus()
})

test('a dialog that is asked for before the first paint takes the focus', async () => {
  await phone()
  void alert('获取设备ID失败')
  await expect.element(screen.getByRole('dialog')).toHaveFocus()
})

test('a key that is held down answers only the dialog on which it went down', async () => {
  const it = await phone()
  it.open('views/qelwcsq/Apply', { flow_versionid: 101 })
  // Nine keydowns and one release: the first opens the message, and the eight repeats must neither
  // close it nor press the button again.
  await press('Enter>9/', control('saveinfobtn'))
  expect(shown.dialogs).toMatchObject([{ message: '请填写外出地点！' }])
  for (const message of ['删除第一行?', '删除第二行?']) void confirm(message)
  // Three dialogs become two: the first keydown answers the message, and the repeats must leave
  // the confirmations alone. Escape then takes two to one.
  await userEvent.keyboard('{Enter>9/}')
  expect(shown.dialogs).toMatchObject([{ message: '删除第一行?' }, { message: '删除第二行?' }])
  await userEvent.keyboard('{Escape>9/}')
  expect(shown.dialogs).toMatchObject([{ message: '删除第二行?' }])
})

test('the key that answers a dialog does not also press the control that gets the focus back', async () => {
  const it = await phone()
  it.open('views/qelwcsq/Apply', { flow_versionid: 101 })
  await settled()
  const save = control('saveinfobtn').element() as HTMLElement
  save.focus()
  void alert('已保存')
  await expect.element(screen.getByRole('dialog')).toHaveFocus()
  await userEvent.keyboard('{Enter}')
  await expect.element(control('saveinfobtn')).toHaveFocus()
  // Saving with an empty `out_area` opens a message, so a button pressed by the same key would
  // show up in the list. Waiting gives it time to.
  await settled()
  expect(shown.dialogs).toEqual([])
})

test('tabs and linked cells work by keyboard', async () => {
  const it = await phone()
  it.open('views/main')
  await press('Enter', screen.getByRole('tab', { name: '我的' }))
  await press('Space', screen.getByRole('button', { name: '修改密码' }))
  expect(stack.at(-1)?.path).toBe('jqviews/qel_changepwd')
})
