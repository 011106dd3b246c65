import { createApp, type App as VueApp } from 'vue'
import { afterEach, expect, onTestFinished, vi } from 'vitest'
import { locators, page as screen, type Locator } from 'vitest/browser'
import { createBackend, type Backend } from '../backend'
import { accounts, password } from '../backend/accounts'
import type { SetName } from '../backend/server/pageSets'
import { waiting } from '../backend/server/workflow/instance'
import App from '../src/App.vue'
import { reportUncaughtErrors } from '../src/core/failures'
import { setToken, setUser, type TokenRecord } from '../src/core/auth/logins'
import { loadSettings, getSettings } from '../src/core/settings'
import { openPage, setPageSource, stack, type Extras, type Page } from '../src/pages/pages'
import { shown } from '../src/platform/dialogs'
import { storage } from '../src/platform/storage'
import { viewOf } from '../src/registry'
import '../src/style.css'
import { resetSensors } from './sensors'
import { toDoExtras } from './requests'
import { drain, tracked } from './waiting'

export { picture } from './sensors'

/** A request that the app has sent, as the server received it. */
export interface Sent {
  /** The path after /office/<page set>/, such as record/update. */
  service: string
  /** The JSON body, or the parts of a form. */
  body: unknown
}

/** How the server responds: normally, with a simulated failure, or through a custom handler. */
export type ResponseMode =
  'answer' | 'refuse' | 'lose' | 'loseAnswer' | 'nonsense' | ((sent: Sent) => Response | Promise<Response>)

export interface Phone {
  backend: Backend
  sent: Sent[]
  /** The bodies sent to one service. */
  bodies(service: string): unknown[]
  /** Sets how a service responds from now on; "*" stands for all services. */
  setResponse(service: string, mode: ResponseMode): void
  /** Holds back all responses until the returned function is called. */
  hold(): () => void
  open(path: string, extras?: Extras): Page
  /** Signs in as one of the demo accounts. */
  signIn(name: string): Promise<void>
}

const realFetch = globalThis.fetch
let app: VueApp | undefined
/** Uncaught errors in the app; any that remain fail the test. */
const errors: unknown[] = []
addEventListener('error', ({ error }) => errors.push(error))
addEventListener('unhandledrejection', ({ reason }) => errors.push(reason))
// Some libraries attach their rejection handler late.
addEventListener('rejectionhandled', ({ reason }) => {
  if (errors.includes(reason)) errors.splice(errors.indexOf(reason), 1)
})

/** Removes and returns the errors that a test has caused on purpose. */
export const takeErrors = () => errors.splice(0)

const refusal = () =>
  Response.json({ isSucceed: false, success: false, errorMsg: '服务器拒绝', msg: '服务器拒绝' })

/** Mounts the app, signed in, against an in-memory demo server. */
export async function phone({
  account = accounts[0]?.name ?? '',
  backend = createBackend(),
} = {}): Promise<Phone> {
  const sent: Sent[] = []
  const modes = new Map<string, ResponseMode>()
  let held: Promise<void> | undefined

  globalThis.fetch = tracked(async (input, init, untracked) => {
    const request = new Request(input, init)
    const { pathname } = new URL(request.url)
    if (pathname.endsWith('/settings.json')) return realFetch('/settings.json')
    if (!pathname.startsWith('/office/')) return realFetch(input, init)
    const service = pathname.split('/').slice(3).join('/') || pathname
    const entry = { service, body: await bodyOf(request.clone()) }
    sent.push(entry)
    if (held) await untracked(held)
    const mode = modes.get(service) ?? modes.get('*') ?? 'answer'
    // `settled` doesn't wait for a custom handler, which may stay pending.
    return typeof mode === 'function' ? untracked(mode(entry)) : answerTo(request, mode)
  })

  const answerTo = async (request: Request, mode: ResponseMode) => {
    if (mode === 'loseAnswer') await backend.fetch(request)
    if (mode === 'lose' || mode === 'loseAnswer') throw new TypeError('Failed to fetch')
    if (mode === 'refuse') return refusal()
    if (mode === 'nonsense') return Response.json({ isSucceed: true, success: true, executedModel: 'x' })
    return backend.fetch(request)
  }

  const it: Phone = {
    backend,
    sent,
    bodies: (service) => sent.filter((request) => request.service === service).map(({ body }) => body),
    setResponse: (service, mode) => modes.set(service, mode),
    hold() {
      const { promise, resolve } = Promise.withResolvers<void>()
      held = promise
      return resolve
    },
    open: openPage,
    async signIn(name) {
      const answer = await backend.fetch(
        new Request(new URL(getSettings().jqviews.loginurl, location.href), {
          method: 'POST',
          body: JSON.stringify({
            UserName: name,
            Password: password,
            UUID: 'test',
            AppVersion: '',
            AppType: 'Android',
            J: '',
            W: '',
            H: '',
          }),
        }),
      )
      setUser(name, password)
      setToken(((await answer.json()) as { executedModel: TokenRecord }).executedModel)
    },
  }
  await loadSettings()
  await it.signIn(account)
  setPageSource(viewOf)
  const root = document.createElement('div')
  root.id = 'app'
  document.body.append(root)
  document.documentElement.style.height = '100%'
  app = createApp(App)
  reportUncaughtErrors(app)
  app.mount(root)
  return it
}

/** Opens the newest request as the to-do list of its current handler does. */
export async function handle(it: Phone, set: SetName, page: string, flows = it.backend.flows[set]) {
  const instance = flows.instances.at(-1)!
  await it.signIn(waiting(instance)[0]!.person.employee_no)
  it.open(`${set}/${page}`, toDoExtras(it.backend, instance))
}

/** From now on the phone has no room to store anything. */
export function fillStorage() {
  const refused = new Set<string>()
  const write = vi.spyOn(Storage.prototype, 'setItem').mockImplementation((key) => {
    refused.add(key)
    throw new DOMException('The quota has been exceeded.', 'QuotaExceededError')
  })
  onTestFinished(() => {
    write.mockRestore()
    refused.forEach(storage.remove)
  })
}

async function bodyOf(request: Request): Promise<unknown> {
  if (request.method === 'GET') return Object.fromEntries(new URL(request.url).searchParams)
  if (request.headers.get('Content-Type')?.startsWith('application/json')) return request.json()
  return Object.fromEntries(await request.formData())
}

afterEach(async () => {
  stack.splice(0)
  app?.unmount()
  app = undefined
  await drain()
  document.querySelector('#app')?.remove()
  Object.assign(shown, { dialogs: [], waiting: [], toast: '' })
  localStorage.clear()
  resetSensors()
  globalThis.fetch = realFetch
  await expect
    .poll(() => errors.map(String), { timeout: 1000 })
    .toEqual([])
    .finally(() => errors.splice(0))
})

declare module 'vitest/browser' {
  interface LocatorSelectors {
    getByCSS(css: string): Locator
  }
}
locators.extend({ getByCSS: (css) => `css=${css}` })

/** The control or input with this id or name on the active page. */
export const control = (name: string) =>
  screen.getByCSS(`.layer:not([inert]) :is(#${name}, [name="${name}"])`).first()

export const button = (name: string) => screen.getByRole('button', { name, exact: true })

/** Waits for a dialog with this message and taps a button in it. */
export async function answer(message: string, reply = '确定') {
  const dialog = screen.getByRole('dialog').filter({ hasText: message })
  await dialog.getByRole('button', { name: reply, exact: true }).click()
}
