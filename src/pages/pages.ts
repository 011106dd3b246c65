import { inject, shallowReactive, type Component, type InjectionKey } from 'vue'

export type Extras = Readonly<Record<string, unknown>>

/** What a page shows: a component, and for pages made from a definition its properties. */
export interface PageView {
  component: Component
  props?: Record<string, unknown>
}

export interface OpenOptions {
  /** The name under which other pages find this one; its path as the opener wrote it by default. */
  id?: string
}

/** One page container. Pages share nothing but what travels through this protocol. */
export class Page {
  /** Tells this container from a second one with the same path. */
  readonly key = Symbol()
  /** Functions that other pages may call, each with one text. */
  answers: Record<string, (text: string) => unknown> = {}
  /** What the page does when another page fires an event at it. */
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

  /** Opens a page on top; a relative path counts from this page, as in a browser. */
  open(path: string, extras: Extras = {}, { id = path }: OpenOptions = {}): Page {
    return push(new Page(resolvePath(path, this.path), extras, id, this))
  }

  /** Has a hook run before the user leaves the page, before those that came earlier; false keeps the page open. Gives what takes the hook away. */
  beforeBack(hook: () => unknown) {
    this.backHooks = [hook, ...this.backHooks]
    return () => void (this.backHooks = this.backHooks.filter((other) => other !== hook))
  }

  /** Runs these hooks until one of them objects. */
  async mayBeLeft(): Promise<boolean> {
    for (const hook of this.backHooks) if ((await hook()) === false) return false
    return true
  }

  close() {
    closePage(this)
  }
}

/** The page containers, the visible one last. */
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
    // No page has such a path, and its container says so.
    return path
  }
}

/** Opens a page that no other page asked for. */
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

/** Calls a function of another page with a text, and gives its answer. A page without that function hears nothing. */
export function call(page: Page | undefined, name: string, text: string): unknown {
  return page?.answers[name]?.(text)
}

export function fire(page: Page | undefined, event: string) {
  page?.events[event]?.()
}

export const pageKey: InjectionKey<Page> = Symbol('page')

/** The page that a component stands on. */
export function usePage(): Page {
  const page = inject(pageKey)
  if (!page) throw new Error('This component must stand on a page')
  return page
}

let source: (path: string) => Promise<PageView | undefined>

/** Says where the code of a page comes from. */
export function setPageSource(load: typeof source) {
  source = load
}

const views = new Map<string, PageView>()

/** What the page at a path shows. Known code is not asked for again, so that its page stands in the next frame. */
export async function loadView(path: string): Promise<PageView | undefined> {
  const view = views.get(path) ?? (await source(path))
  if (view) views.set(path, view)
  return view
}
