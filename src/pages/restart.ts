import { confirm, toast } from '../platform/dialogs'
import { openPage, stack, type Extras } from './pages'

/** A browser never asks again for code that it once failed to get. Only a new start brings it. */

/** The browsers, and the loader of styles, tell this from other errors only by their words. */
export const isLostCode = (error: unknown) =>
  /dynamically imported module|module script failed|preload CSS/.test(String(error))

const kept = '$pages'

const holdsInput = () =>
  [...document.querySelectorAll('.page')]
    .filter((page) => !page.querySelector('[type=password]'))
    .some((page) =>
      [...page.querySelectorAll<HTMLInputElement>('input, textarea')].some(({ value }) => value),
    )

/** Starts the app anew with the pages that are open now. */
export async function restart() {
  // Without a network the browser would put its own error page in the app's place.
  const reached = await fetch(location.pathname, { cache: 'no-store' }).catch(() => undefined)
  if (!reached?.ok) return toast('网络不给力，请稍后重试')
  if (holdsInput() && !(await confirm('需要重新打开应用才能加载此页面，未保存的内容会丢失。是否继续？')))
    return
  sessionStorage.setItem(kept, JSON.stringify(stack.map(({ path, extras, id }) => ({ path, extras, id }))))
  location.reload()
}

/** Opens the pages again that were open before such a start; tells whether there were any. */
export function reopenPages(): boolean {
  const pages = JSON.parse(sessionStorage.getItem(kept) ?? '[]') as {
    path: string
    extras: Extras
    id: string
  }[]
  sessionStorage.removeItem(kept)
  for (const { path, extras, id } of pages) {
    const opener = stack.at(-1)
    if (opener) opener.open(`/${path}`, extras, { id })
    else openPage(path, extras)
  }
  return pages.length > 0
}
