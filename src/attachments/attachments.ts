import { onScopeDispose, shallowReactive } from 'vue'
import { afterLogin, isLogin } from '../core/auth/entrance'
import { useResource } from '../core/async/resource'
import { once } from '../core/async/once'
import { getOwner } from '../core/auth/owner'
import { renamed, storedName } from '../core/files/uploads'
import { stack, type Page } from '../pages/pages'
import { alert, confirm, during, toast } from '../platform/dialogs'

export interface Attachment {
  id: string | number
  name: string
  /** What is written under its name. */
  note?: string
  /** Whether it may be removed while its record is open. */
  isOwn: boolean
}

/** Where the files of one owner are kept. */
export interface FileStore {
  list(): Promise<Attachment[] | undefined>
  /** For a store that takes photos. */
  photos?: {
    /** What they are called, where they may be files of any type. */
    what?: string
    choose(): Promise<File | File[] | undefined>
    /** Gives what went wrong, if anything did. */
    send(photo: File): Promise<string | undefined>
  }
  /** Gives what the server said against it, if anything. A lost request gives an empty text. */
  remove?(file: Attachment, ...others: Attachment[]): Promise<string | undefined>
  /** Whether `remove` takes more than one file, so that files can be selected. */
  removesSeveral?: boolean
  /** Whether the list is read again after a removal. */
  reloadAfterChange?: boolean
  download?(file: Attachment): unknown
}

/** A photo that the server doesn't have yet. */
export interface Unsent {
  photo: File
  /** The try that is under way. */
  sending?: Promise<void>
  /** Whether a try has failed, which may have reached the server all the same. */
  wasTried: boolean
}

export type Attachments = ReturnType<typeof useAttachments>

const ofPages = new WeakMap<Page, Set<() => Promise<boolean>>>()

/** Sends all photos of a page that the server doesn't have yet; tells whether it has them now. */
export async function sendPhotos(page: Page): Promise<boolean> {
  for (const send of ofPages.get(page) ?? []) if (!(await send())) return false
  return true
}

/** For how many milliseconds a photo may keep the user from his screen; it goes on afterwards. */
const patience = 15_000

const within = (time: number, work: Promise<unknown>) =>
  Promise.race([work, new Promise((giveUp) => setTimeout(giveUp, time))])

const has = (list: readonly Attachment[] | undefined, photo: File) =>
  list?.some(({ name }) => name === photo.name || name === storedName(photo))

/** The files of one owner. A photo is sent while the user goes on, and is kept until the server has it. */
export function useAttachments(page: Page, store: FileStore) {
  const user = getOwner()
  const isUsers = () => getOwner() === user
  let isDisposed = false
  const files = useResource(store.list)
  const what = store.photos?.what ?? '照片'
  const unsent = shallowReactive(new Set<Unsent>())

  /** What went wrong, if anything did. */
  async function deliver({ photo, wasTried }: Unsent) {
    const isThere = wasTried && has(await files.load(), photo)
    if (isThere) return
    if (isThere === undefined) return '上传失败，请稍后重试'
    const trouble = await store.photos?.send(photo)
    if (!trouble) return void files.load()
    return has(await files.load(), photo) ? undefined : trouble
  }

  function send(entry: Unsent) {
    return (entry.sending ??= deliver(entry).then((trouble) => {
      Object.assign(entry, { sending: undefined, wasTried: true })
      if (!trouble) unsent.delete(entry)
      if (trouble && (isDisposed || !stack.includes(page))) void offerRetry(entry, trouble)
      else if (isUsers()) void alert(trouble ?? '上传成功')
    }))
  }

  /** Who has left the page or its record has no button for another try. The photo waits for his next login, if need be. */
  async function offerRetry(entry: Unsent, trouble: string) {
    if (isUsers() && isLogin(stack.at(-1)?.path)) void alert(`${what}没有上传成功，重新登录后可以重试`)
    await afterLogin(isUsers)
    if (await confirm(trouble, '重试', '放弃')) void send(entry)
  }

  async function sendAll() {
    if (!unsent.size) return true
    const isOver = await during('正在上传，请耐心等待！', () =>
      within(patience, Promise.all([...unsent].map(send))),
    )
    if (!isOver) toast(`${what}还在上传，请上传成功后再试`, 'long')
    return !unsent.size
  }
  const senders = ofPages.get(page) ?? new Set()
  ofPages.set(page, senders.add(sendAll))
  const forget = page.beforeBack(
    () => [...unsent].every(({ sending }) => sending) || confirm(`还有${what}没有上传成功，仍要离开吗？`),
  )
  onScopeDispose(() => {
    isDisposed = true
    senders.delete(sendAll)
    forget()
  }, true)

  async function add() {
    for (const chosen of [(await store.photos?.choose()) ?? []].flat()) take(chosen)
  }

  function take(chosen: File) {
    // Only by a name of its own can a photo be found again.
    const names = [...files.items.value, ...[...unsent].map(({ photo }) => photo)].map(({ name }) => name)
    const isUnique = files.state.value === 'known' && !names.includes(chosen.name)
    const entry = shallowReactive<Unsent>({ photo: isUnique ? chosen : renamed(chosen), wasTried: false })
    unsent.add(entry)
    void send(entry)
  }

  async function remove(file: Attachment, ...others: Attachment[]) {
    const named = others.length ? `这 ${others.length + 1} 个文件` : `“${file.name}”`
    if (!store.remove || !(await confirm(`确定删除${named}吗？`))) return
    const trouble = await store.remove(file, ...others)
    const isOther = ({ id }: Attachment) => [file, ...others].every((removed) => removed.id !== id)
    if (trouble === undefined && !store.reloadAfterChange) return files.change((list) => list.filter(isOther))
    if (!(await files.load())?.every(isOther) && trouble) await alert(trouble)
  }

  return {
    ...files,
    what,
    unsent,
    send,
    add: store.photos && once(add),
    remove: once(remove),
    removesSeveral: store.removesSeveral,
    download: store.download,
  }
}
