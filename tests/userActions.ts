import { expect } from 'vitest'
import { stack } from '../src/pages/pages'
import { shown } from '../src/platform/dialogs'
import { settled, until } from './waiting'

/** User actions. Each waits until it is possible, dispatches DOM events, and waits for the app to settle. */

const textOf = (element: Element) => (element.textContent ?? '').replace(/\s+/g, ' ').trim()

/** The matching elements that are visible on the active page or in a dialog over it. */
export const visibleElements = (css: string, within: ParentNode = document) =>
  [...within.querySelectorAll<HTMLElement>(css)].filter(
    (element) => !element.closest('[inert]') && element.checkVisibility({ visibilityProperty: true }),
  )

const dialog = () => visibleElements('[role=dialog]').at(-1)
const editor = () => visibleElements('[data-rows]').at(-1)

/** The matching elements that can be tapped: a dialog or loading overlay blocks everything else. */
const reachable = (css: string) =>
  shown.waiting.length && !shown.dialogs.length
    ? []
    : visibleElements(css, shown.dialogs.length ? (dialog() ?? new DocumentFragment()) : document)

/** The visible text of the active page and its dialogs. */
export const screenText = () =>
  [
    ...visibleElements('.layer'),
    ...visibleElements('[role=dialog]').filter((sheet) => !sheet.closest('.layer')),
  ]
    .map((part) => part.innerText)
    .join(' ')
    .replace(/\s+/g, ' ')

const find = <T>(what: string, look: () => T | undefined | false) =>
  until(look, () => `${stack.at(-1)?.path} has no ${what}. It says: ${screenText().slice(0, 400)}`)

/** The control with this name or id; a row editor's field wins over the record's. */
function named(name: string, among: (css: string) => HTMLElement[] = reachable): HTMLElement | undefined {
  const found = [...among(`[name="${name}"]`), ...among(`[id="${name}"]`)]
  return found.find((element) => element.closest('[data-rows]')) ?? found[0]
}

const labelled = (label: string, css = 'button') => reachable(css).findLast((one) => textOf(one) === label)

const isBox = (element: Element): element is HTMLInputElement => element.matches('input, textarea')

/** The value shown under a name, in a box or as text; undefined if the page has none. */
export function valueShown(name: string): string | undefined {
  const element = named(name, visibleElements)
  if (!element || !isBox(element)) return element && textOf(element)
  if (element.type === 'checkbox') return String(Number(element.checked))
  return element.type === 'datetime-local' ? element.value.replace('T', ' ') : element.value
}

async function click(what: string, look: () => HTMLElement | undefined) {
  const element = await find(what, () => {
    const found = look()
    return found && !found.matches(':disabled') && found
  })
  element.click()
  await settled()
}

/** The control with this name or the button with this label, where the user can tap it now. */
export const inReach = (name: string) =>
  [named(name), labelled(name)].find((control) => control && !control.matches(':disabled'))

/** Taps the control with this name or the button with this label, also behind 更多. */
export async function press(name: string) {
  const look = () => named(name) ?? labelled(name)
  await settled()
  if (!look() && labelled('更多')) await click('更多', () => labelled('更多'))
  await click(`control ${name}`, look)
}

/** Switches to a tab, whose name may be followed by a count. */
export const openTab = (name: string) =>
  click(`tab ${name}`, () => {
    const tabs = reachable('[role=tab]')
    return (
      tabs.find((tab) => textOf(tab).replace(/[\s\d]+$/, '') === name) ??
      tabs.find((tab) => textOf(tab).startsWith(name))
    )
  })

/** Waits for a dialog with this message and taps a button in it. */
export async function reply(message: string, button = '确定') {
  await click(`message ${message}`, () => {
    const front = dialog()
    return front && textOf(front).includes(message) ? labelled(button) : undefined
  })
}

export function typeInto(box: HTMLInputElement, text: string) {
  box.value = box.type === 'datetime-local' ? text.replace(' ', 'T') : text
  for (const event of ['input', 'change']) box.dispatchEvent(new Event(event, { bubbles: true }))
}

/** The row with exactly this text, or else the first that contains it. */
export function rowWith(text: string, css: string) {
  const rows = reachable(css).filter((row) => textOf(row).includes(text))
  return rows.find((row) => textOf(row) === text) ?? rows[0]
}

const chooseRow = (text: string) =>
  click(`choice ${text}`, () => (shown.dialogs.length ? rowWith(text, 'button') : undefined))

export const tickable = 'label:has([type=radio], [type=checkbox])'

async function pickRows(texts: readonly string[], search: Values) {
  const picker = stack.at(-1)
  await settled()
  await fill(search)
  const hasToSearch = Object.keys(search).length > 0 || !reachable(tickable).length
  if (hasToSearch && named('seach')) await press('seach')
  for (const text of texts) await click(`row ${text}`, () => rowWith(text, tickable))
  await press('done')
  await find('end after 确定', () => stack.at(-1) !== picker)
}

/** Taps a field and returns what has opened. */
async function opened(name: string): Promise<'list' | 'page'> {
  const form = stack.at(-1)
  await press(name)
  return find(`list or picker behind ${name}`, () =>
    stack.at(-1) !== form ? 'page' : shown.dialogs[0]?.kind === 'choice' && 'list',
  )
}

/** Chooses a row of a field's list. */
export async function choose(name: string, row: string) {
  await opened(name)
  await chooseRow(row)
}

/** Picks rows on a picker's page by a part of their text, after a search where the picker needs one. */
export async function pick(name: string, rows: string | readonly string[], search: Values = {}) {
  await opened(name)
  await pickRows([rows].flat(), search)
}

/** Values in fill order. A string is typed, chosen or picked, depending on the field; a checkbox is '1' or '0'. */
export type Values = Readonly<Record<string, string | ((name: string) => Promise<unknown>)>>

/** A value that takes more than a row's text to pick: `bank_name: picked('陈晓雯', { bank_kh_name: '陈' })`. */
export const picked = (rows: string | readonly string[], search?: Values) =>
  Object.assign((name: string) => pick(name, rows, search), { text: [rows].flat()[0] })

/** Fills in fields; `refreshaddr: press` taps a control in between. */
export async function fill(values: Values) {
  for (const [name, value] of Object.entries(values)) {
    if (typeof value === 'function') {
      await value(name)
      continue
    }
    const field = await find(`field ${name}`, () => named(name))
    if (field.matches('[type=checkbox]')) {
      if (valueShown(name) !== value) await press(name)
    } else if (isBox(field) && field.matches(':read-write')) {
      typeInto(field, value)
      await settled()
    } else if ((await opened(name)) === 'list') await chooseRow(value)
    else await pickRows([value], {})
  }
}

/** Dismisses success messages; any other message fails the test. */
async function succeeded() {
  await find('end of its loading overlay', () => !shown.waiting.length || shown.dialogs.length > 0)
  for (let [front] = shown.dialogs; front; [front] = shown.dialogs) {
    expect(front).toMatchObject({ message: expect.stringMatching(/成功[！!。]?$/) })
    await reply('成功')
  }
}

/** Saves with the usual button, or the one named, and expects a success message. */
export async function save(button?: string) {
  shown.toast = ''
  await settled()
  await press(button ?? (named('saveinfobtn') || !labelled('保存') ? 'saveinfobtn' : '保存'))
  await find('message after the save', () => shown.dialogs.length > 0 || shown.toast.includes('成功'))
  await succeeded()
}

/** Fills in a new request and saves it. */
export async function saveNew(values: Values, button?: string) {
  await fill(values)
  await save(button)
}

/** The nearest button with a matching label around an element. */
function near(element: HTMLElement | undefined, labels: RegExp): HTMLElement | undefined {
  for (let around = element; around; around = around.parentElement ?? undefined) {
    const found = visibleElements('button', around).findLast((button) => labels.test(textOf(button)))
    if (found) return found
  }
}

/** Taps the button that saves the row in the editor, without checking the result. */
export const submitRow = () => click('button that saves the row', () => near(editor(), /^(保存|确定)$/))

async function saveRow(values: Values) {
  await find('editor of a row', editor)
  await fill(values)
  await submitRow()
  await succeeded()
  await find('end of the editor', () => !editor())
}

/** Adds a row under a tab. */
export async function addRow(tab: string, values: Values, button = '新增') {
  await openTab(tab)
  await press(button)
  await saveRow(values)
}

/** Changes the row that holds a text. */
export async function editRow(tab: string, row: string, values: Values) {
  await openTab(tab)
  await click(`row ${row}`, () => {
    const text = reachable('[role=tabpanel] :not(:has(*))').find((leaf) => textOf(leaf).includes(row))
    return near(text, /^(编辑|申诉)$/) ?? text
  })
  await saveRow(values)
}

/** Takes a photo with the control named, by default as an attachment. */
export async function photo(control?: string) {
  if (!control) await openTab('附件')
  await press(control ?? 'imageuploader')
  await chooseRow('拍照')
  await reply('上传成功')
}

/** The choices on a step page. */
interface StepChoices {
  step?: string
  person?: string | string[]
  /** The expected final message; by default a success. */
  says?: string
}

/** Completes a step page and dismisses its final message. */
export async function finishStep({ step, person = [], says = '成功' }: StepChoices = {}) {
  await find('button that ends a step', () => named('done') ?? named('finish'))
  await settled()
  if (step) await choose('bzpicker', step)
  for (const name of [person].flat()) {
    const row = await find(`person ${name}`, () => rowWith(name, tickable))
    if (!row.querySelector(':checked')) await click(name, () => row)
  }
  await press(named('done') ? 'done' : 'finish')
  await reply(says)
}

/** Takes the step of the workflow behind a button. */
export async function takeStep(button: string, choices?: StepChoices) {
  await press(button)
  await finishStep(choices)
}

/** Sends the request on, to the first person offered unless one is named. */
export const sendOn = (person = '') => takeStep('nextbtn', { person })
