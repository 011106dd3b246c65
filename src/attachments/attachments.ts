import { onScopeDispose, shallowReactive } from 'vue'
import { ignoreLost } from '../core/api/networkErrors'
import { afterLogin, isLogin } from '../core/auth/entrance'
import { useResource } from '../core/async/resource'
import { exclusive } from '../core/async/concurrency'
import { getOwner } from '../core/auth/owner'
import { storedName } from '../core/files/uploads'
import { stack, type Page } from '../pages/pages'
import { alert, confirm, during, toast } from '../platform/dialogs'

export interface Attachment {
  id: string | number
  name: string
  /** A caption below the name. */
  note?: string
  /** Whether it may be removed while its record is editable. */
  isOwn: boolean
}

/** Lists, uploads and removes the attachments of one record on one kind of server. */
export interface FileStore {
  list(): Promise<Attachment[] | undefined>
  /** Present if the store supports uploads. */
  photos?: {
    /** The noun used in messages, if the files need not be photos. */
    what?: string
    choose(): Promise<File | File[] | undefined>
    /** Returns an error message on failure. */
    send(photo: File): Promise<string | undefined>
  }
  /** Returns the server's error message if refused, or an empty string if the request was lost. */
  remove?(file: Attachment, ...others: Attachment[]): Promise<string | undefined>
  /** Whether `remove` takes more than one file, so that files can be selected. */
  removesSeveral?: boolean
  /** Whether the list is reloaded after a removal. */
  reloadAfterChange?: boolean
  download?(file: Attachment): unknown
}

/** A photo that the server doesn't have yet. */
export interface Unsent {
  photo: File
  /** The pending upload. */
  sending?: Promise<void>
  /** Whether an attempt has failed; it may have reached the server anyway. */
  wasTried: boolean
}

export type Attachments = ReturnType<typeof useAttachments>

const sendersByPage = new WeakMap<Page, Set<() => Promise<boolean>>>()

/** Uploads all unsent photos of a page; returns whether the server has them all now. */
export async function sendPhotos(page: Page): Promise<boolean> {
  for (const send of sendersByPage.get(page) ?? []) if (!(await send())) return false
  return true
}

/** How many milliseconds uploads may block the screen; after that they continue in the background. */
const maxBlockingTime = 15_000

const withTimeout = (time: number, work: Promise<unknown>) =>
  Promise.race([work, new Promise((resolve) => setTimeout(resolve, time))])

const containsPhoto = (list: readonly Attachment[] | undefined, photo: File) =>
  list?.some(({ name }) => name === photo.name || name === storedName(photo))

/** The name itself if it is free; a taken one is numbered, as in 合同(2).pdf. */
function freeName(name: string, taken: readonly string[]): string {
  const [, stem, extension = ''] = /^(.*?)(\.[^.]*)?$/.exec(name) ?? []
  let free = name
  for (let number = 2; taken.includes(free); number++) free = `${stem}(${number})${extension}`
  return free
}

/** The attachments of one record. Photos upload in the background and are kept until the server has them. */
export function useAttachments(page: Page, store: FileStore) {
  const user = getOwner()
  const isSameUser = () => getOwner() === user
  let isDisposed = false
  const files = useResource(store.list)
  /** The list itself tells if it couldn't be loaded. */
  const reload = () => ignoreLost(files.load)
  const what = store.photos?.what ?? '照片'
  const unsent = shallowReactive(new Set<Unsent>())

  /** After a lost response a photo is looked up by its name. */
  async function nameUniquely(entry: Unsent) {
    const stored = (await ignoreLost(files.ensureLoaded)) ?? []
    const others = [...unsent].flatMap(({ photo }) => (photo === entry.photo ? [] : photo))
    const { name, type, lastModified } = entry.photo
    const free = freeName(
      name,
      [...stored, ...others].map((file) => file.name),
    )
    if (free !== name) entry.photo = new File([entry.photo], free, { type, lastModified })
  }

  /** Uploads a photo unless an earlier attempt got through. Returns an error message on failure. */
  async function deliver(entry: Unsent) {
    const isUploaded = entry.wasTried && containsPhoto(await reload(), entry.photo)
    if (isUploaded) return
    if (isUploaded === undefined) return '上传失败，请稍后重试'
    if (!entry.wasTried) await nameUniquely(entry)
    const error = await store.photos?.send(entry.photo)
    if (!error) return void reload()
    return containsPhoto(await reload(), entry.photo) ? undefined : error
  }

  function send(entry: Unsent) {
    return (entry.sending ??= deliver(entry).then((error) => {
      Object.assign(entry, { sending: undefined, wasTried: true })
      if (!error) unsent.delete(entry)
      if (error && (isDisposed || !stack.includes(page))) void offerRetry(entry, error)
      else if (isSameUser()) void alert(error ?? '上传成功')
    }))
  }

  /**
   * Once the page or record is closed there is no retry button, so ask in a dialog, after the user's next
   * login if necessary.
   */
  async function offerRetry(entry: Unsent, error: string) {
    if (isSameUser() && isLogin(stack.at(-1)?.path)) void alert(`${what}没有上传成功，重新登录后可以重试`)
    await afterLogin(isSameUser)
    if (await confirm(error, '重试', '放弃')) void send(entry)
  }

  async function sendAll() {
    if (!unsent.size) return true
    const isFinished = await during('正在上传，请耐心等待！', () =>
      withTimeout(maxBlockingTime, Promise.all([...unsent].map(send))),
    )
    if (!isFinished) toast(`${what}还在上传，请上传成功后再试`, 'long')
    return !unsent.size
  }
  const senders = sendersByPage.get(page) ?? new Set()
  sendersByPage.set(page, senders.add(sendAll))
  const removeBackHook = page.beforeBack(
    () => [...unsent].every(({ sending }) => sending) || confirm(`还有${what}没有上传成功，仍要离开吗？`),
  )
  onScopeDispose(() => {
    isDisposed = true
    senders.delete(sendAll)
    removeBackHook()
  }, true)

  async function add() {
    for (const photo of [(await store.photos?.choose()) ?? []].flat()) {
      const entry = shallowReactive<Unsent>({ photo, wasTried: false })
      unsent.add(entry)
      void send(entry)
    }
  }

  async function remove(file: Attachment, ...others: Attachment[]) {
    const named = others.length ? `这 ${others.length + 1} 个文件` : `“${file.name}”`
    if (!store.remove || !(await confirm(`确定删除${named}吗？`))) return
    const error = await during('删除中...', async () => ignoreLost(() => store.remove?.(file, ...others)))
    const isOther = ({ id }: Attachment) => [file, ...others].every((removed) => removed.id !== id)
    if (error === undefined && !store.reloadAfterChange) return files.change((list) => list.filter(isOther))
    const isGone = (await reload())?.every(isOther)
    if (error !== undefined && !isGone) await alert(error || '网络不给力，请稍后重试')
  }

  return {
    ...files,
    what,
    unsent,
    send,
    add: store.photos && exclusive(add),
    remove: exclusive(remove),
    removesSeveral: store.removesSeveral,
    download: store.download,
  }
}
