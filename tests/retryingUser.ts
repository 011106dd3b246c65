import { expect, onTestFinished } from 'vitest'
import { watch } from 'vue'
import { password } from '../backend/accounts'
import { isLogin } from '../src/core/auth/entrance'
import { typedLogin } from '../src/core/auth/logins'
import { stack } from '../src/pages/pages'
import { shown } from '../src/platform/dialogs'
import type { Network } from './badNetwork'
import { inReach, rowWith, screenText, visibleElements, tickable, typeInto, valueShown } from './userActions'
import { settled, until } from './waiting'

/** A simulated user who follows the screen and retries until the app reports success. */

/** The only messages allowed besides a success: network errors and confirmation prompts. */
const networkError =
  /^网络不给力|^xPost请求错误|^还不能确认|没有加载成功|^上传失败|^登录超时|^获取流程信息失败|^没有取得|^结束失败|还不能确认分发/
const question = /^您?确定|^是否删除/
const success = /^[^，]*成功[！!]?$|^办理成功！|^已发送$/

/** One look at the screen and at most one tap; returns whether there was anything to do. */
type Move = () => unknown

const front = () => stack.at(-1)

function click(element?: HTMLElement) {
  element?.click()
  return element !== undefined
}

/** Taps a control, opening 更多 if it isn't visible. */
export const tap = (name: string) => click(inReach(name) ?? inReach('更多'))

function type(name: string, text: string) {
  const box = valueShown(name) !== text && (inReach(name) as HTMLInputElement | undefined)
  if (box) typeInto(box, text)
  return !!box
}

/** Ticks a row of a picker or of a step's page, and confirms it. */
function tick(text: string) {
  const row = rowWith(text, tickable)
  if (!row) return click(inReach('seach') ?? rowWith('浙江省区', 'nav [aria-selected=false]'))
  return row.querySelector(':checked') ? tap('done') : click(row)
}

const retry = () =>
  /没有加载成功|还没有上传/.test(screenText()) && click(inReach('重新加载') ?? inReach('重试'))

const signIn = () =>
  isLogin(front()?.path) &&
  (type('ctr_userName', typedLogin()!.username) || type('ctr_pwd', password) || tap('登录'))

const isFree = () => !shown.dialogs.length && !shown.waiting.length && !isLogin(front()?.path)

const isOn = (tab: string) =>
  visibleElements('[role=tab][aria-selected=true]')[0]?.textContent.trim().startsWith(tab)
const isRowOpen = () => visibleElements('[data-rows]').length > 0

export type RetryingUser = ReturnType<typeof retryingUser>

export function retryingUser(network: Network) {
  const messages: string[] = []
  function record(message: string) {
    messages.push(message)
    network.log.push(`“${message}”`)
  }
  const transcript = () =>
    `${network.log.slice(-40).join('\n')}\n${front()?.path}: ${screenText().slice(0, 300)}`
  /** Clears each toast at once, so that a repeated one is recorded again. */
  function recordToast(toast: string) {
    if (toast) record(toast)
    shown.toast = ''
  }
  onTestFinished(watch(() => shown.toast, recordToast, { flush: 'sync' }))

  function confirmDialog() {
    const [dialog] = shown.dialogs
    if (dialog?.kind !== 'question' || !inReach(dialog.yes)) return false
    record(dialog.message)
    return tap(dialog.yes)
  }

  /** Repeats a move until the condition holds. */
  async function repeatUntil(move: Move, isDone: () => unknown) {
    for (let moves = 0; moves < 200; moves++) {
      await settled()
      // A delayed response arrives only after a few more moves.
      if (moves % 4 === 3 && network.catchUp()) continue
      const next = await until(
        () => {
          if (confirmDialog() || signIn()) return 'on'
          if (isFree() && isDone()) return 'done'
          return (retry() || (!isLogin(front()?.path) && move()) || network.catchUp()) && 'on'
        },
        () => 'The user is stuck',
      )
      const wrong = messages.filter(
        (text) => ![networkError, question, success].some((kind) => kind.test(text)),
      )
      expect(wrong, 'Unexpected messages').toEqual([])
      if (next === 'done') return
    }
    throw new Error('The user is going round in circles')
  }

  /** Repeats a move until a matching success message appears. */
  function repeatUntilSuccess(pattern: RegExp, move: Move) {
    const from = messages.length
    const hasSucceeded = () =>
      messages.slice(from).some((message) => success.test(message) && pattern.test(message))
    return repeatUntil(() => !hasSucceeded() && move(), hasSucceeded)
  }

  const user = {
    transcript,
    repeatUntil,
    repeatUntilSuccess,
    /** Waits for the page that was opened to be ready. */
    sees: (control: string) =>
      repeatUntil(
        () => false,
        () => inReach(control),
      ),
    opensTab: (tab: string) =>
      repeatUntil(
        () => click(rowWith(tab, '[role=tab]')),
        () => isOn(tab),
      ),

    async types(values: Record<string, string>) {
      for (const [name, text] of Object.entries(values)) {
        await repeatUntil(
          () => type(name, text),
          () => valueShown(name) === text,
        )
      }
    },

    /** Chooses from the list or the picker behind a control. */
    async picks(control: string, text: string, field = control) {
      const page = front()
      await repeatUntil(
        () =>
          shown.dialogs.length
            ? click(rowWith(text, 'button'))
            : front() === page
              ? tap(control)
              : tick(text),
        () => front() === page && valueShown(field)?.includes(text),
      )
    },

    /** Saves, editing a field before each attempt; returns the text typed last. */
    async saves(button: string, name: string, isSaved?: () => unknown) {
      const first = valueShown(name)
      let [tries, text] = [0, '']
      const move = () => {
        if (!inReach(button)) return false
        text = `${first}${tries++}`
        type(name, text)
        return tap(button)
      }
      await (isSaved ? repeatUntil(move, isSaved) : repeatUntilSuccess(/保存/, move))
      return text
    },

    opensRow: (button: string) => repeatUntil(() => click(rowWith(button, 'button')), isRowOpen),

    async addsRow(values: Record<string, string>, button = '新增') {
      await repeatUntil(() => click(inReach(button)), isRowOpen)
      await user.types(values)
      return user.saves(
        visibleElements('[data-rows] .savebtn')[0]!.id,
        Object.keys(values)[0]!,
        () => !isRowOpen(),
      )
    },

    deletesRow: (text: string) =>
      repeatUntil(
        () => click(rowWith(text, 'article')?.querySelector('.delbtn') ?? undefined),
        () => !screenText().includes(text),
      ),

    takesPhoto(control = 'imageuploader') {
      let isTaken = false
      return repeatUntilSuccess(/上传/, () => {
        if (shown.dialogs.length) return (isTaken = click(inReach('拍照')))
        return !isTaken && click(inReach(control))
      })
    },

    /** Takes a workflow step with the first person offered; `reader` is notified when the flow ends. */
    async takesStep(button: string, reader?: string) {
      const form = front()
      await repeatUntilSuccess(/办理|结束|分发|删除/, () => {
        if (front() === form) return isRowOpen() ? click(visibleElements('.savebtn')[0]) : tap(button)
        if (shown.dialogs.length) return click(rowWith('', 'button'))
        if (valueShown('bzpicker') === '请选择') return tap('bzpicker')
        if (!inReach('fffwbtn')) return tick(front()?.opener === form ? '' : (reader ?? ''))
        if (reader && !valueShown('fffwbtn')) return tap('fffwbtn')
        return (reader && type('tzlr', '请查阅')) || click(inReach('finish') ?? inReach('done'))
      })
      expect(stack, 'The request is still open').not.toContain(form)
    },
  }
  return user
}
