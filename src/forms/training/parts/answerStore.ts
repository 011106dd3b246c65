import { ref, type Ref } from 'vue'
import { rowOf, rowsOf } from '../../../core/api/answers'
import { useResource } from '../../../core/async/resource'
import { deferErrors } from '../../../core/api/networkErrors'
import { acceptedOrAlert, answerOrAlert, type ApiClient } from '../../../core/api/apiClient'
import type { UserInfo } from '../../../core/auth/logins'
import { alert, during } from '../../../platform/dialogs'
import { areByAnother, readAnswers } from './exam'
import { answersOf, clear, isInitialText, isStored, restore, rowsFor, type Question } from './questions'

const table = { TableName: 'oa_question_dtl', PKFieldName: 'oa_question_dtl_id' }
const errorOptions = { prefer: 'errorMsgTxt' } as const

/** Saves a paper's answers. A question is written only once its stored rows have loaded, and only if they differ. */
export function useAnswerStore(
  api: ApiClient,
  oa_question_id: unknown,
  questions: Ref<Question[]>,
  user: Ref<UserInfo | undefined>,
) {
  const written = new Set<Question>()
  let isRestored = false
  const isByAnother = ref(false)

  const stored = useResource(async () => {
    const rows = await readAnswers(api, oa_question_id)
    if (!rows) return
    if (!isRestored) {
      // An earlier handler who only sends the paper on stores the initial texts of the questions that they saw.
      const answers = rows.filter((row) => !questions.value.some((question) => isInitialText(question, row)))
      isByAnother.value = areByAnother(answers, user.value)
      if (isByAnother.value) questions.value.forEach(clear)
    }
    for (const question of questions.value) {
      question.askedmx = rowsFor(question, rows)
      if (!isRestored || isByAnother.value) restore(question)
    }
    isRestored = true
    return rows
  })

  async function replace(question: Question): Promise<boolean> {
    const old = (question.askedmx ?? []).map((row) => ({ ...table, BuzPKID: row.oa_question_dtl_id }))
    const BuzData = answersOf(question).map((answer) => ({
      ...table,
      BuzJSON: JSON.stringify({ ...answer, oa_question_id, question_templet_item_id: question.id }),
    }))
    written.add(question)
    question.askedmx = undefined
    if (
      old.length &&
      !(await acceptedOrAlert(await api.newauth('buzbatchdelete_url', { BuzData: old }), errorOptions))
    )
      return false
    const answer = BuzData.length
      ? await answerOrAlert(
          await api.newauth('buzadd_url', { UseOAuthInfoToSave: true, BuzData }),
          errorOptions,
        )
      : {}
    if (!answer) return false
    const rows = rowsOf(rowOf(answer)?.BuzData)
    // If the response doesn't include the rows, they are loaded when next needed.
    if (rows.length === BuzData.length) question.askedmx = rows
    return true
  }

  async function reload(): Promise<boolean> {
    if (await stored.load()) return true
    await alert('已保存的答案没有加载成功，请稍后重试')
    return false
  }

  /** Returns whether the server has the question's answers. */
  async function save(question: Question): Promise<boolean> {
    const isSettled = () => isByAnother.value || isStored(question)
    if (isSettled() || (!isRestored && !answersOf(question).length)) return true
    return during('保存中...', async () => {
      if (!question.askedmx && !(await reload())) return false
      if (isSettled()) return true
      // An unconfirmed write may still have arrived.
      return deferErrors(
        async () => (await replace(question)) || (!!(await stored.load()) && isStored(question)),
      )
    })
  }

  /** Repairs the rows that a duplicated or late request has left on the server. */
  async function verify(): Promise<boolean> {
    if (written.size && !(await during('保存中...', reload))) return false
    for (const question of written) if (!(await save(question))) return false
    return true
  }

  return { stored, isByAnother, save, verify }
}
