import { onScopeDispose, shallowReactive } from 'vue'
import { afterLogin, isLogin } from '../core/auth/entrance'
import { useResource } from '../core/async/resource'
import { exclusive } from '../core/async/concurrency'
import { getOwner } from '../core/auth/owner'
import { renamed, storedName } from '../core/files/uploads'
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

/** The attachments of one record. Photos upload in the background and are kept until the server has them. */
export function useAttachments(page: Page, store: FileStore) {
  const user = getOwner()
  const isSameUser = () => getOwner() === user
  let isDisposed = false
  const files = useResource(store.list)
  const what = store.photos?.what ?? '照片'
  const unsent = shallowReactive(new Set<Unsent>())

  /** Uploads a photo unless an earlier attempt got through. Returns an error message on failure. */
  async function deliver({ photo, wasTried }: Unsent) {
    const isUploaded = wasTried && containsPhoto(await files.load(), photo)
    if (isUploaded) return
    if (isUploaded === undefined) return '上传失败，请稍后重试'
    const error = await store.photos?.send(photo)
    if (!error) return void files.load()
    return containsPhoto(await files.load(), photo) ? undefined : error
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
    for (const chosen of [(await store.photos?.choose()) ?? []].flat()) enqueue(chosen)
  }

  function enqueue(chosen: File) {
    // After a lost response the photo is looked up by name, so the name must be unique.
    const names = [...files.items.value, ...[...unsent].map(({ photo }) => photo)].map(({ name }) => name)
    const isUnique = files.state.value === 'loaded' && !names.includes(chosen.name)
    const entry = shallowReactive<Unsent>({ photo: isUnique ? chosen : renamed(chosen), wasTried: false })
    unsent.add(entry)
    void send(entry)
  }

  async function remove(file: Attachment, ...others: Attachment[]) {
    const named = others.length ? `这 ${others.length + 1} 个文件` : `“${file.name}”`
    if (!store.remove || !(await confirm(`确定删除${named}吗？`))) return
    const error = await store.remove(file, ...others)
    const isOther = ({ id }: Attachment) => [file, ...others].every((removed) => removed.id !== id)
    if (error === undefined && !store.reloadAfterChange) return files.change((list) => list.filter(isOther))
    if (!(await files.load())?.every(isOther) && error) await alert(error)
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
