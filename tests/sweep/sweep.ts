import { expect, test } from 'vitest'
import { createBackend } from '../../backend'
import { stack } from '../../src/pages/pages'
import { dismissDialog, shown } from '../../src/platform/dialogs'
import { allPaths } from '../../src/registry'
import { screenText, visibleElements, typeInto } from '../userActions'
import { phone, type Phone, type ResponseMode } from '../harness'
import { settled, until } from '../waiting'
import { openingsOf, type Opening } from './openings'

/** The main frames only hold other pages. */
const frames = /^views(_wf2)?\/main$/

const boxes = () =>
  (visibleElements('textarea, input:not([type]), input[type=text]') as HTMLInputElement[]).filter((box) =>
    box.matches(':read-write'),
  )

/** Types into every empty input; returns an assertion that the text is still there. */
function typeAll(word: string) {
  const typed = boxes()
    .filter((box) => !box.value)
    .map((box) => ({ box, text: box.inputMode && box.inputMode !== 'text' ? '7' : word }))
  for (const { box, text } of typed) typeInto(box, text)
  return (when: string, mayBeHidden = false) => {
    for (const { box, text } of typed) {
      // A re-rendered page has new inputs with the same names.
      const now = box.isConnected ? box : boxes().find(({ name }) => name && name === box.name)
      if (now ?? (box.name && !mayBeHidden)) expect(now?.value, `${box.name} ${when}`).toBe(text)
    }
  }
}

/** Waits for the app to settle, dismissing every dialog. */
export async function settle() {
  do {
    while (shown.dialogs.length) dismissDialog()
    await settled()
  } while (shown.dialogs.length)
  await until(
    () => !shown.waiting.length,
    () => `The dialog ${shown.waiting[0]?.text} stays open`,
  )
}

async function tap(element: HTMLElement | undefined) {
  if (!element) return
  element.click()
  await settle()
}

const retryButtons = () =>
  visibleElements('button').filter((button) => /^(重新加载|重试)$/.test(button.innerText.trim()))

async function visit(it: Phone, path: string, { extras }: Opening, mode: ResponseMode) {
  it.setResponse('*', mode)
  const release = it.hold()
  const page = it.open(path, extras)
  await settled()
  const expectEarly = typeAll('先填写')
  release()
  await settle()
  expectEarly('after the responses', true)

  it.setResponse('*', 'answer')
  for (const button of retryButtons()) await tap(button)
  if (stack.at(-1) !== page) return
  expectEarly('after 重新加载')
  expect(screenText(), `opened with ${JSON.stringify(extras)}`).not.toMatch(/(单据|页面)没有加载成功/)

  // The page has loaded; now the failures start again.
  it.setResponse('*', mode)
  if (mode === 'refuse' || mode === 'lose') {
    const expectLate = typeAll('后填写')
    await tap(visibleElements('#saveinfobtn')[0])
    expectLate('after a failed save')
  }
  for (const tab of visibleElements('[role=tab]').slice(1)) await tap(tab)
}

/**
 * Opens every page while the server treats all requests in one way: no error, no dialog left open, no input gone.
 * `SWEEP=qelwcsq npx vitest run tests/sweep` takes only the paths that match this regular expression.
 */
export async function sweep(mode: ResponseMode) {
  const wanted = new RegExp(import.meta.env.SWEEP as string)
  const paths = (await allPaths()).filter((path) => wanted.test(path) && !frames.test(path))
  const backend = createBackend()
  test.each(paths)(`%s opens and keeps what was typed (${String(mode)})`, async (path) => {
    const it = await phone({ backend })
    // The PDF engine can leave an unhandled rejection. Its page has its own tests.
    it.setResponse('report/bbapi248/api/PdfViewer/ViewByPortalMsgID', () => new Promise(() => {}))
    for (const opening of openingsOf(backend, path)) {
      stack.splice(0)
      if (opening.account) await it.signIn(opening.account)
      await visit(it, path, opening, mode)
    }
  })
}
