import { inject, shallowReactive, type Component, type InjectionKey } from 'vue'

export type Extras = Readonly<Record<string, unknown>>

/** What a page renders: a component, with props for pages made from a definition. */
export interface PageView {
  component: Component
  props?: Record<string, unknown>
}

export interface OpenOptions {
  /** The id by which other pages find this one. Defaults to the path as the opener wrote it. */
  id?: string
}

/** An open page. Pages communicate only through its `extras`, `answers` and `events`. */
export class Page {
  /** Distinguishes two open pages with the same path. */
  readonly key = Symbol()
  /** Callbacks that other pages may invoke with a text; see `call`. */
  answers: Record<string, (text: string) => unknown> = {}
  /** Handlers for events from other pages; see `fire`. */
  events: Record<string, () => unknown> = {}
  private backHooks: (() => unknown)[] = []

  constructor(
    readonly path: string,
    readonly extras: Extras,
    readonly id: string,
    readonly opener?: Page,
  ) {}

  /** The page set: the first segment of the path. */
  get set(): string {
    return this.path.split('/')[0] ?? ''
  }

  /** Opens a page on top; a relative path is resolved against this page, as in a browser. */
  open(path: string, extras: Extras = {}, { id = path }: OpenOptions = {}): Page {
    return push(new Page(resolvePath(path, this.path), extras, id, this))
  }

  /**
   * Adds a hook that runs before the user leaves the page, newest first; returning false keeps the page open.
   * Returns a function that removes the hook.
   */
  beforeBack(hook: () => unknown) {
    this.backHooks = [hook, ...this.backHooks]
    return () => void (this.backHooks = this.backHooks.filter((other) => other !== hook))
  }

  /** Runs the `beforeBack` hooks until one returns false. */
  async confirmLeave(): Promise<boolean> {
    for (const hook of this.backHooks) if ((await hook()) === false) return false
    return true
  }

  close() {
    closePage(this)
  }
}

/** The open pages, the visible one last. */
export const stack = shallowReactive<Page[]>([])
/** Pages that live inside another page, such as the tabs of the main frame. */
const children = new Set<Page>()

function push(page: Page): Page {
  stack.push(page)
  return page
}

export function resolvePath(path: string, from = ''): string {
  try {
    return decodeURI(new URL(path, `http://pages/${from}`).pathname.slice(1))
  } catch {
    // No page has a malformed path, so its container will show it as missing.
    return path
  }
}

/** Opens a page without an opener. */
export function openPage(path: string, extras: Extras = {}): Page {
  return push(new Page(resolvePath(path), extras, path))
}

export function closePage(page: Page) {
  const position = stack.indexOf(page)
  if (position >= 0) stack.splice(position, 1)
}

export function addChild(page: Page): () => void {
  children.add(page)
  return () => children.delete(page)
}

export function findPage(id: string): Page | undefined {
  return [...children, ...stack].find((page) => page.id === id)
}

/** Invokes a callback of another page and returns its result. A missing page or callback does nothing. */
export function call(page: Page | undefined, callback: string, text: string): unknown {
  if (import.meta.env.DEV && page && !page.answers[callback])
    console.warn(`The page ${page.path} has no callback ${callback}`)
  return page?.answers[callback]?.(text)
}

export function fire(page: Page | undefined, event: string) {
  page?.events[event]?.()
}

export const pageKey: InjectionKey<Page> = Symbol('page')

/** The page that contains the current component. */
export function usePage(): Page {
  const page = inject(pageKey)
  if (!page) throw new Error('This component must stand on a page')
  return page
}

let source: (path: string) => Promise<PageView | undefined>

/** Sets the function that loads a page's code. */
export function setPageSource(load: typeof source) {
  source = load
}

/** The views whose code is present, by path. Their pages render at once. */
export const loadedViews = new Map<string, PageView>()

export async function loadView(path: string): Promise<PageView | undefined> {
  const view = loadedViews.get(path) ?? (await source(path))
  if (view) loadedViews.set(path, view)
  return view
}
