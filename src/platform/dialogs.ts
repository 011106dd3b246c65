import { shallowReactive } from 'vue'

export interface Row {
  text: string
}

interface Question {
  kind: 'question'
  title: string
  message: string
  yes: string
  /** Without a second button the question is an alert. */
  no?: string
  answer(yes: boolean): void
}

interface Choice {
  kind: 'choice'
  title: string
  rows: readonly Row[]
  /** Position of the row that is marked as the current one. */
  current: number
  answer(position: number): void
}

interface Prompt {
  kind: 'prompt'
  title: string
  message: string
  text: string
  answer(text?: string): void
}

type Dialog = Question | Choice | Prompt

/** The state that DialogHost renders. Dialogs are queued, so that none is lost. */
export const shown = shallowReactive({
  /** The key gives each dialog elements of its own, so that neither a held key nor a typed text reaches the next. */
  dialogs: [] as readonly (Dialog & { key: symbol })[],
  toast: '',
  waiting: [] as readonly { text: string }[],
})

function enqueue<T>(dialog: (answer: (value: T) => void) => Dialog): Promise<T> {
  return new Promise((resolve) => {
    const answer = (value: T) => {
      shown.dialogs = shown.dialogs.filter((other) => other !== entry)
      resolve(value)
    }
    const entry = { ...dialog(answer), key: Symbol() }
    shown.dialogs = [...shown.dialogs, entry]
  })
}

export async function alert(message: string, title = '', button = '确定'): Promise<void> {
  // Requests that fail together raise the same message; show it once.
  const same = shown.dialogs.find((dialog) => dialog.kind === 'question' && dialog.message === message)
  if (same) return whenClosed(same)
  await enqueue<boolean>((answer) => ({ kind: 'question', title, message, yes: button, answer }))
}

/** Waits until a dialog has been answered. */
function whenClosed(dialog: Dialog): Promise<void> {
  return new Promise((resolve) => {
    const { answer } = dialog
    dialog.answer = (value: never) => {
      answer(value)
      resolve()
    }
  })
}

export function confirm(message: string, yes = '是', no = '否', title = ''): Promise<boolean> {
  return enqueue((answer) => ({ kind: 'question', title, message, yes, no, answer }))
}

/** Asks for a text; undefined if the user cancels. */
export function prompt(message: string, text = '', title = ''): Promise<string | undefined> {
  return enqueue((answer) => ({ kind: 'prompt', title, message, text, answer }))
}

/** Lets the user pick one row of a list; undefined if the user cancels. */
export async function choose<T extends Row>(
  rows: readonly T[],
  { title = '', current = -1 } = {},
): Promise<T | undefined> {
  return rows[await enqueue<number>((answer) => ({ kind: 'choice', title, rows, current, answer }))]
}

let toastTimer: ReturnType<typeof setTimeout>

export function toast(message: string, length: 'short' | 'long' = 'short') {
  clearTimeout(toastTimer)
  shown.toast = message
  toastTimer = setTimeout(() => (shown.toast = ''), length === 'long' ? 3500 : 2000)
}

/** Opens a loading dialog. The returned function changes its text, or closes it when called without one. */
export function waiting(text: string): (text?: string) => void {
  let entry = { text }
  shown.waiting = [...shown.waiting, entry]
  return (text) => {
    const next = text === undefined ? [] : [{ text }]
    shown.waiting = shown.waiting.flatMap((other) => (other === entry ? next : [other]))
    entry = next[0] ?? entry
  }
}

/** Shows a loading dialog until the work settles; none if it settles at once. */
export async function during<T>(text: string, work: () => Promise<T>): Promise<T> {
  let done: (() => void) | undefined
  const start = setTimeout(() => (done = waiting(text)))
  try {
    return await work()
  } finally {
    clearTimeout(start)
    done?.()
  }
}

/** Cancels the front dialog; returns whether any dialog was open, a loading dialog included. */
export function dismissDialog(): boolean {
  const [front] = shown.dialogs
  if (front?.kind === 'question') front.answer(false)
  else if (front?.kind === 'choice') front.answer(-1)
  else front?.answer()
  return front !== undefined || shown.waiting.length > 0
}
