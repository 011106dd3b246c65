import { onScopeDispose, ref, shallowRef, watch } from 'vue'
import { messageOf, type Row } from '../../core/api/answers'
import { isUnconfirmed } from '../../core/async/flowActions'
import { deferErrors } from '../../core/api/networkErrors'
import { userDrafts } from '../../core/auth/owner'
import type { Outcome } from '../../core/api/transport'
import { alert, confirm, waiting } from '../../platform/dialogs'
import type { Form } from '../engine'

/** How scanned codes become rows of a form's list `mxlist`. */
export interface CodeTarget {
  /** The column that holds a row's code. */
  column: string
  /** Sends one code and, if it is accepted, updates the list; nothing when it could not be sent. */
  store(code: string, form: Form): Promise<Outcome | undefined>
  /** Called after a batch, with the rows of its codes. */
  onStored?(rows: Row[]): unknown
}

type ScanningForm = Pick<Form, 'page' | 'key' | 'tab'>

const storageKey = ({ page, key }: ScanningForm) => `$unsentcodes:${page.path}:${key()}`

/** Blocks a workflow step while scanned codes still wait on the phone: the approver would never see them. */
export function allCodesSent(form: ScanningForm) {
  const { length } = userDrafts<string>().get(storageKey(form))
  if (!length) return false
  form.tab.value = 'main'
  return `还有 ${length} 个码没有上传，请先继续上传或放弃`
}

/** Stores the codes that the scanner hands back, one at a time in their order. */
export function useScanning(form: Form, { column, store, onStored }: CodeTarget) {
  const { page } = form
  const mxlist = form.lists.mxlist!
  const codeOf = (row: Row) => String(row[column])

  /** The codes that the server has yet to judge. They stay on the phone with their record until it has. */
  const drafts = userDrafts<string>()
  const unsent = shallowRef(drafts.get(storageKey(form)))
  function hold(codes: string[]) {
    unsent.value = codes
    drafts.set(storageKey(form), codes)
  }

  const release = (codes: string[]) => hold(unsent.value.filter((code) => !codes.includes(code)))

  // A code whose answer was lost may have reached the server, and then shows among the rows.
  watch(mxlist.items, (rows) => release(rows.map(codeOf)), { immediate: true, flush: 'sync' })

  /** Gives the refused codes by what was said against them. */
  async function storeAll(isRetry: boolean, says: (text: string) => void) {
    const refused = new Map<string, string[]>()
    if (isRetry && !(await mxlist.load())) return refused
    const listedBefore = new Set(mxlist.items.value.map(codeOf))
    const total = unsent.value.length
    for (const [at, code] of unsent.value.entries()) {
      says(`正在保存 ${at + 1}/${total}`)
      const outcome = await store(code, form)
      if (!outcome) break
      if (outcome.is !== 'accepted') {
        // Only the rows tell whether it was stored: even a refusal may answer a request that the browser sent twice.
        const listed = (await mxlist.load())?.map(codeOf)
        if (!listed) break
        // The server is in reach, so a code that it fails on waits alone and the others go on.
        if (outcome.is === 'lost' || isUnconfirmed(outcome)) continue
        if (listed.includes(code) && !listedBefore.has(code)) continue
        const message = messageOf(outcome.answer, 'errorMsgTxt')
        refused.set(message, [...(refused.get(message) ?? []), code])
      }
      release([code])
    }
    return refused
  }

  const isSending = ref(false)

  async function send(codes: readonly string[] = []) {
    const isRetry = unsent.value.length > 0
    const batch = new Set([...unsent.value, ...codes])
    hold([...batch])
    isSending.value = true
    const says = waiting('保存中...')
    let refused = new Map<string, string[]>()
    // A lost answer is worth a message only if a code still waits.
    await deferErrors(async () => {
      refused = await storeAll(isRetry, says).finally(says)
      return !unsent.value.length
    })
    isSending.value = false
    for (const [message, codes] of refused) await alert([message, ...codes].join('\n'))
    if (unsent.value.length === batch.size) return
    if (!unsent.value.length) form.showList('mxlist')
    const rows = await mxlist.ensureLoaded()
    if (rows) onStored?.(rows.filter((row) => batch.has(codeOf(row))))
  }

  page.answers.smFinishCallBack = (text) => {
    const codes = (JSON.parse(text) as { text: string }[]).flatMap(({ text }) => text || [])
    if (codes.length) void send(codes)
  }
  onScopeDispose(
    page.beforeBack(
      () =>
        !unsent.value.length ||
        confirm(`还有 ${unsent.value.length} 个码没有上传，再次打开这张单据时可以继续。仍要离开吗？`),
    ),
  )

  const giveUp = async () => (await confirm(`确定放弃这 ${unsent.value.length} 个码吗？`)) && hold([])
  return { unsent, isSending, send, giveUp }
}
