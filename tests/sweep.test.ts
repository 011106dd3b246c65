import { expect, test } from 'vitest'
import { stack } from '../src/pages/pages'
import { dismissDialog, shown } from '../src/platform/dialogs'
import { allPaths } from '../src/registry'
import { phone, type Phone, type Treatment } from './harness'

/** A new request, and one that a list opens. */
const openings = [
  { flow_versionid: 101 },
  { buzPKID: 1, flow_instanceid: 1, flow_versionid: 101, flow_bookmark: 'x', flow_todolistid: 1, flow_id: 1 },
]

const boxes = () =>
  [...document.querySelectorAll<HTMLInputElement>('textarea, input:not([type]), input[type=text]')].filter(
    (box) => !box.readOnly && !box.disabled,
  )

/** A text that the box takes. */
const word = (box: HTMLInputElement) => (box.inputMode && box.inputMode !== 'text' ? '7' : '已填写')

/** Waits until the app neither sends nor waits, and answers whatever it asks. */
async function rest({ sent }: Phone) {
  for (
    let quiet = 0, before = -1;
    quiet < 3;
    quiet = sent.length === before ? quiet + 1 : 0, before = sent.length
  ) {
    await new Promise((resolve) => setTimeout(resolve, 30))
    while (shown.dialogs.length) dismissDialog()
  }
}

test.each<Treatment>(['answer', 'refuse', 'lose', 'nonsense'])(
  'every page stands and keeps what was typed when the server does this: %s',
  async (treatment) => {
    const it = await phone()
    it.treat('*', treatment)
    // The PDF engine can leave a failed document to nobody. Its page has tests of its own.
    it.treat('report/bbapi248/api/PdfViewer/ViewByPortalMsgID', () => new Promise(() => {}))
    const paths = (await allPaths()).filter((path) => path !== 'views/main' && path !== 'views_wf2/main')
    for (const extras of openings) {
      for (let from = 0; from < paths.length; from += 12) {
        const release = it.hold()
        for (const path of paths.slice(from, from + 12)) it.open(path, extras)
        await rest(it)
        const typed = boxes()
        for (const box of typed) {
          box.value = word(box)
          box.dispatchEvent(new Event('input', { bubbles: true }))
        }
        release()
        await rest(it)
        expect(shown.waiting).toEqual([])
        for (const box of typed)
          if (box.isConnected) expect([box.name, box.value]).toEqual([box.name, word(box)])
        stack.splice(0)
      }
    }
  },
  180_000,
)
