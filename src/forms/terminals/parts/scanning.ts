import { onScopeDispose, ref, shallowRef, watch } from 'vue'
import { messageOf, type Row } from '../../../core/answers'
import { useKnown, type Known } from '../../../core/known'
import { ownRecords } from '../../../core/owner'
import type { Outcome } from '../../../core/transport'
import { alert, confirm, waiting } from '../../../platform/dialogs'
import type { Form } from '../../engine'

/** Where the codes of a purchase go. */
export interface CodeServer {
  /** Stores one code and brings the page's lists up to date; nothing when it could not be sent. */
  store(
    ecode: string,
    form: Form,
    lists: Record<'mxlist' | 'tjlist', Known<Row>>,
  ): Promise<Outcome | undefined>
  statistics(form: Form): Promise<Row[] | undefined>
}

const singleBox = '单盒不要扫且不记入考核，只要求扫中包装及大包装!'

/** Stores the codes that the scanner hands back, strictly in their order. */
export function useScanning(form: Form, server: CodeServer) {
  const { page } = form
  const mxlist = form.lists.mxlist!
  const tjlist = useKnown(() => server.statistics(form))
  if (!form.isNew.value) void tjlist.load()

  /** The codes that the server has yet to judge. They stay on the phone with their record until it has. */
  const place = () => `$unsentcodes:${page.path}:${form.key()}`
  const unsent = shallowRef(ownRecords.get<string[]>(place()) ?? [])
  function hold(codes: string[]) {
    unsent.value = codes
    if (codes.length) ownRecords.set(place(), codes)
    else ownRecords.remove(place())
  }

  const release = (codes: readonly unknown[]) => hold(unsent.value.filter((code) => !codes.includes(code)))

  // A code whose answer was lost may have reached the server, and then shows among the rows.
  watch(mxlist.items, (rows) => release(rows.map(({ ecode }) => ecode)), { immediate: true, flush: 'sync' })

  /** Gives the refused codes by what was said against them. */
  async function storeAll(isRetry: boolean, says: (text: string) => void) {
    const refused = new Map<string, string[]>()
    if (isRetry && !(await mxlist.load())) return refused
    const total = unsent.value.length
    for (const [at, code] of unsent.value.entries()) {
      says(`正在保存 ${at + 1}/${total}`)
      const outcome = await server.store(code, form, { mxlist, tjlist })
      if (!outcome || outcome.is === 'lost') break
      release([code])
      if (outcome.is !== 'refused') continue
      const message = messageOf(outcome.answer, 'errorMsgTxt')
      refused.set(message, [...(refused.get(message) ?? []), code])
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
    const refused = await storeAll(isRetry, says).finally(says)
    isSending.value = false
    for (const [message, codes] of refused) await alert([message, ...codes].join('\n'))
    if (unsent.value.length === batch.size) return
    if (!unsent.value.length) form.tab.value = 'mxlist'
    const rows = await mxlist.known()
    if (rows?.some(({ ecode, num }) => batch.has(String(ecode)) && Number(num) === 1)) void alert(singleBox)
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
  return { tjlist, unsent, isSending, send, giveUp }
}
