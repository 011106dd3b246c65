import { confirm, toast } from '../platform/dialogs'
import { openPage, stack, type Extras } from './pages'

/** Browsers never retry a dynamic import that has failed once; only reloading the app helps. */

/** A failed import or CSS preload can only be recognized by its message. */
export const isChunkLoadError = (error: unknown) =>
  /dynamically imported module|module script failed|preload CSS/.test(String(error))

const storageKey = '$pages'

const hasInput = () =>
  [...document.querySelectorAll('.page')]
    .filter((page) => !page.querySelector('[type=password]'))
    .some((page) =>
      [...page.querySelectorAll<HTMLInputElement>('input, textarea')].some(({ value }) => value),
    )

/** Reloads the app and restores the open pages. */
export async function restart() {
  // Offline, a reload would replace the app with the browser's error page.
  const response = await fetch(location.pathname, { cache: 'no-store' }).catch(() => undefined)
  if (!response?.ok) return toast('网络不给力，请稍后重试')
  if (hasInput() && !(await confirm('需要重新打开应用才能加载此页面，未保存的内容会丢失。是否继续？'))) return
  const pages = stack.map(({ path, extras, id }) => ({ path, extras, id }))
  try {
    sessionStorage.setItem(storageKey, JSON.stringify(pages))
  } catch {
    // Without room for them, the app opens at its first page.
  }
  location.reload()
}

/** Reopens the pages saved by `restart`; returns whether there were any. */
export function reopenPages(): boolean {
  const pages = JSON.parse(sessionStorage.getItem(storageKey) ?? '[]') as {
    path: string
    extras: Extras
    id: string
  }[]
  sessionStorage.removeItem(storageKey)
  for (const { path, extras, id } of pages) {
    const opener = stack.at(-1)
    if (opener) opener.open(`/${path}`, extras, { id })
    else openPage(path, extras)
  }
  return pages.length > 0
}
