import { expect, onTestFinished } from 'vitest'
import { watch } from 'vue'
import { password } from '../backend/accounts'
import { isLogin } from '../src/core/auth/entrance'
import { typedLogin } from '../src/core/auth/logins'
import { stack } from '../src/pages/pages'
import { shown } from '../src/platform/dialogs'
import type { Network } from './badNetwork'
import { inReach, rowWith, screenText, visibleElements, tickable, typeInto, valueShown } from './userActions'
import { quiet, until } from './waiting'

/** A patient user: he does what the screen tells him, and tries again until he is told that it is done. */

/** All that he may be told besides a success: what is true on a bad network, and the questions before a deed. */
const trouble =
  /^网络不给力|^xPost请求错误|^还不能确认|没有加载成功|^上传失败|^登录超时|^获取流程信息失败|^没有取得|^结束失败|分发还没有成功/
const question = /^您?确定|^是否删除/
const success = /^[^，]*成功[！!]?$|^办理成功！|^已发送$/

/** One look at the screen and at most one tap; tells whether there was anything to do. */
type Move = () => unknown

const front = () => stack.at(-1)

function click(element?: HTMLElement) {
  element?.click()
  return element !== undefined
}

/** Also behind 更多. */
export const tap = (name: string) => click(inReach(name) ?? inReach('更多'))

function type(name: string, text: string) {
  const box = valueShown(name) !== text && (inReach(name) as HTMLInputElement | undefined)
  if (box) typeInto(box, text)
  return !!box
}

/** Ticks a row of a picker or of a step's page, and hands it over. */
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

export type Patient = ReturnType<typeof patient>

export function patient(network: Network) {
  const heard: string[] = []
  function hear(message: string) {
    heard.push(message)
    network.log.push(`“${message}”`)
  }
  const story = () => `${network.log.slice(-40).join('\n')}\n${front()?.path}: ${screenText().slice(0, 300)}`
  /** A toast that is taken away at once is heard each time that it comes. */
  function notice(toast: string) {
    if (toast) hear(toast)
    shown.toast = ''
  }
  onTestFinished(watch(() => shown.toast, notice, { flush: 'sync' }))

  function read() {
    const [dialog] = shown.dialogs
    if (dialog?.kind !== 'question' || !inReach(dialog.yes)) return false
    hear(dialog.message)
    return tap(dialog.yes)
  }

  /** Makes his move again and again until he sees what he wants. */
  async function insist(move: Move, isDone: () => unknown) {
    for (let moves = 0; moves < 200; moves++) {
      await quiet()
      // A late answer lets him make a few moves first.
      if (moves % 4 === 3 && network.catchUp()) continue
      const next = await until(
        () => {
          if (read() || signIn()) return 'on'
          if (isFree() && isDone()) return 'done'
          return (retry() || (!isLogin(front()?.path) && move()) || network.catchUp()) && 'on'
        },
        () => 'He has no way on',
      )
      const wrong = heard.filter((words) => ![trouble, question, success].some((kind) => kind.test(words)))
      expect(wrong, 'He is told wrongly').toEqual([])
      if (next === 'done') return
    }
    throw new Error('He goes round in circles')
  }

  /** The same until he is told so. */
  function achieve(words: RegExp, move: Move) {
    const from = heard.length
    const isTold = () => heard.slice(from).some((message) => success.test(message) && words.test(message))
    return insist(() => !isTold() && move(), isTold)
  }

  const he = {
    story,
    insist,
    achieve,
    /** Waits for the page that was opened to be ready. */
    sees: (control: string) =>
      insist(
        () => false,
        () => inReach(control),
      ),
    turnsTo: (tab: string) =>
      insist(
        () => click(rowWith(tab, '[role=tab]')),
        () => isOn(tab),
      ),

    async types(values: Record<string, string>) {
      for (const [name, text] of Object.entries(values)) {
        await insist(
          () => type(name, text),
          () => valueShown(name) === text,
        )
      }
    },

    /** Chooses from the list or the picker behind a control. */
    async picks(control: string, text: string, field = control) {
      const page = front()
      await insist(
        () =>
          shown.dialogs.length
            ? click(rowWith(text, 'button'))
            : front() === page
              ? tap(control)
              : tick(text),
        () => front() === page && valueShown(field)?.includes(text),
      )
    },

    /** Saves, and types on in a field before each try; gives what he has typed last. */
    async saves(button: string, name: string, isSaved?: () => unknown) {
      const first = valueShown(name)
      let [tries, text] = [0, '']
      const move = () => {
        if (!inReach(button)) return false
        text = `${first}${tries++}`
        type(name, text)
        return tap(button)
      }
      await (isSaved ? insist(move, isSaved) : achieve(/保存/, move))
      return text
    },

    opensRow: (button: string) => insist(() => click(rowWith(button, 'button')), isRowOpen),

    async addsRow(values: Record<string, string>, button = '新增') {
      await insist(() => click(inReach(button)), isRowOpen)
      await he.types(values)
      return he.saves(
        visibleElements('[data-rows] .savebtn')[0]!.id,
        Object.keys(values)[0]!,
        () => !isRowOpen(),
      )
    },

    deletesRow: (text: string) =>
      insist(
        () => click(rowWith(text, 'article')?.querySelector('.delbtn') ?? undefined),
        () => !screenText().includes(text),
      ),

    takesPhoto(control = 'imageuploader') {
      let isTaken = false
      return achieve(/上传/, () => {
        if (shown.dialogs.length) return (isTaken = click(inReach('拍照')))
        return !isTaken && click(inReach(control))
      })
    },

    /** Takes the step behind a button with whoever is offered first; at the end he names a reader. */
    async takes(button: string, reader?: string) {
      const form = front()
      await achieve(/办理|结束|分发|删除/, () => {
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
  return he
}
