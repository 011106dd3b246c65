import type { Row } from '../../../core/api/answers'
import { textOf } from '../../../core/utils/values'

type Key = string | number

/** A question together with the user's answer to it. */
export interface Question {
  id: Key
  title: string
  /** The plain text, for the menu. */
  jptitle: string
  type: 'select' | 'text' | 'textarea'
  qtype: 'radio' | 'checkbox' | ''
  /** The options. An open question has one: the slot for its answer, with the initial text. */
  w: { id: Key; no?: string; content: string }[]
  /** The chosen option; -1 for none. */
  radiocheck: Key
  checkValues: Key[]
  /** The blanks. */
  textvalues: { id: Key; no: string; value: string }[]
  wtext: string
  /** Its rows on the server; undefined if they have not loaded. */
  askedmx?: Row[]
}

export const newQuestion = (
  question: Pick<Question, 'id' | 'title' | 'type'> & Partial<Question>,
): Question => ({
  jptitle: question.title,
  qtype: '',
  w: [],
  radiocheck: -1,
  checkValues: [],
  textvalues: [],
  wtext: '',
  ...question,
})

const kinds = new Map<unknown, Pick<Question, 'type' | 'qtype'>>([
  ['单选', { type: 'select', qtype: 'radio' }],
  ['多选', { type: 'select', qtype: 'checkbox' }],
  ['填空', { type: 'text', qtype: '' }],
  ['主观', { type: 'textarea', qtype: '' }],
])

/** The questions of a paper, which comes as one row for each option or blank. */
export function questionsOf(rows: readonly Row[]): Question[] {
  // A question whose rows are not adjacent appears once for each run, but has one answer.
  const built = new Map<unknown, Question>()
  return rows.flatMap(({ question_templet_item_id: id, item_lx, item_title, item_qz }, at) => {
    const kind = kinds.get(item_lx)
    if (!id || !kind || id === rows[at - 1]?.question_templet_item_id) return []
    const slots = rows
      .filter((row) => row.question_templet_item_id === id)
      .map((row) => ({ id: row.question_templet_item_mx_id as Key, content: textOf(row.item_mx_memo) }))
    const question =
      built.get(id) ??
      newQuestion({
        ...kind,
        id: id as Key,
        title: `（${textOf(item_lx)}题）${textOf(item_title)}（本题${textOf(item_qz)}分）`,
        jptitle: textOf(item_title),
        ...(kind.type === 'text'
          ? { textvalues: slots.map(({ id, content }) => ({ id, no: content, value: '' })) }
          : { w: slots }),
        ...(kind.type === 'textarea' && { wtext: slots[0]?.content }),
      })
    built.set(id, question)
    return question
  })
}

function entriesOf({ type, w, radiocheck, checkValues, textvalues, wtext }: Question) {
  if (type === 'text') return textvalues.map(({ id, value }) => ({ id, content: value }))
  if (type === 'textarea') return [{ id: w[0]?.id, content: wtext }]
  return w.filter(({ id }) => id === radiocheck || checkValues.includes(id))
}

/** What the user has answered, as it is stored. */
export const answersOf = (question: Question) =>
  entriesOf(question)
    .filter(({ content }) => content.trim())
    .map(({ id, content }) => ({ ask_jg: content, question_templet_item_mx_id: id }))

const rowAt = (rows: readonly Row[], slot: unknown) =>
  rows.find((row) => textOf(row.question_templet_item_mx_id) === textOf(slot))

/** Those of a paper's stored rows that answer a question. */
export const rowsFor = ({ w, textvalues }: Question, rows: readonly Row[]) =>
  rows.filter((row) => [...w, ...textvalues].some(({ id }) => rowAt([row], id)))

/** Whether a stored row holds only the text that an open question began with. */
export const isInitialText = ({ type, w }: Question, row: Row) =>
  type === 'textarea' && rowAt([row], w[0]?.id)?.ask_jg === w[0]?.content

/** Whether the server is known to hold the question's answers, each once, and no others. */
export function isStored(question: Question): boolean {
  const { askedmx } = question
  const answers = answersOf(question)
  return (
    askedmx?.length === answers.length &&
    answers.every((one) => textOf(rowAt(askedmx, one.question_templet_item_mx_id)?.ask_jg) === one.ask_jg)
  )
}

/** Clears the user's input. */
export function clear(question: Question) {
  for (const blank of question.textvalues) blank.value = ''
  const wtext = question.type === 'textarea' ? textOf(question.w[0]?.content) : ''
  Object.assign(question, { radiocheck: -1, checkValues: [], wtext })
}

/** Shows the stored answers wherever the user has not entered another meanwhile. */
export function restore(question: Question) {
  const { w, askedmx = [] } = question
  const textAt = (slot: Key) => textOf(rowAt(askedmx, slot)?.ask_jg)
  const chosen = w.map(({ id }) => id).filter((id) => rowAt(askedmx, id))
  for (const blank of question.textvalues) blank.value ||= textAt(blank.id)
  if (question.type === 'textarea' && question.wtext === w[0]?.content)
    question.wtext = textAt(w[0].id) || question.wtext
  if (question.qtype === 'radio' && question.radiocheck === -1) question.radiocheck = chosen.at(-1) ?? -1
  if (question.qtype === 'checkbox' && !question.checkValues.length) question.checkValues = chosen
}
