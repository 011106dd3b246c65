import { onScopeDispose, ref, shallowRef, watch } from 'vue'
import { messageOf, type Row } from '../../core/api/answers'
import { deferErrors } from '../../core/api/networkErrors'
import { userDrafts } from '../../core/auth/owner'
import { isUnconfirmed, type Outcome } from '../../core/api/transport'
import { alert, confirm, waiting } from '../../platform/dialogs'
import type { Form } from '../engine'

/** How scanned codes become rows of a form's list `mxlist`. */
export interface CodeTarget {
  /** The column that holds a row's code. */
  column: string
  /** Sends one code and, if it is accepted, updates the list. Returns undefined if it could not be sent. */
  store(code: string, form: Form): Promise<Outcome | undefined>
  /** Called after a batch, with the rows of its codes. */
  onStored?(rows: Row[]): unknown
}

type ScanningForm = Pick<Form, 'page' | 'key' | 'tab'>

const storageKey = ({ page, key }: ScanningForm) => `$unsentcodes:${page.path}:${key()}`

/** Blocks a workflow step while scanned codes still wait on the phone: the approver would never see them. */
export function requireSentCodes(form: ScanningForm) {
  const { length } = userDrafts().get(storageKey(form))
  if (!length) return false
  form.tab.value = 'main'
  return `还有 ${length} 个码没有上传，请先继续上传或放弃`
}

/** Uploads the codes that the scanner returns, one at a time and in order. */
export function useScanning(form: Form, { column, store, onStored }: CodeTarget) {
  const { page } = form
  const mxlist = form.lists.mxlist!
  const codeOf = (row: Row) => String(row[column])

  /** Codes that the server has neither accepted nor refused yet. They are persisted on the phone, per record. */
  const drafts = userDrafts()
  const unsent = shallowRef(drafts.get(storageKey(form)))
  function setUnsent(codes: string[]) {
    unsent.value = codes
    drafts.set(storageKey(form), codes)
  }

  const release = (codes: string[]) => setUnsent(unsent.value.filter((code) => !codes.includes(code)))

  // A code whose response was lost may have reached the server, and then shows up among the rows.
  watch(mxlist.items, (rows) => release(rows.map(codeOf)), { immediate: true, flush: 'sync' })

  /** Returns the refused codes, grouped by error message. */
  async function storeAll(isRetry: boolean, showProgress: (text: string) => void) {
    const refused = new Map<string, string[]>()
    if (isRetry && !(await mxlist.load())) return refused
    const total = unsent.value.length
    for (const [index, code] of unsent.value.entries()) {
      showProgress(`正在保存 ${index + 1}/${total}`)
      const outcome = await store(code, form)
      if (!outcome) break
      if (isUnconfirmed(outcome)) {
        // The rows show whether it was stored. If they load, the server is reachable for the other codes.
        if (await mxlist.load()) continue
        break
      }
      if (outcome.is === 'refused') {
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
    setUnsent([...batch])
    isSending.value = true
    const showProgress = waiting('保存中...')
    let refused = new Map<string, string[]>()
    // Report a lost response only if a code is still unsent.
    await deferErrors(async () => {
      refused = await storeAll(isRetry, showProgress).finally(showProgress)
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

  const giveUp = async () => (await confirm(`确定放弃这 ${unsent.value.length} 个码吗？`)) && setUnsent([])
  return { unsent, isSending, send, giveUp }
}
