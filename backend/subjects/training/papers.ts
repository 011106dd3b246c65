/*
 * Turns a short list of questions into the flat rows of an exam template, repeating kind, title
 * and points on each row.
 */
import type { Firm } from '../../server/service'

const questions: [kind: string, title: string, points: number, slots: string[]][] = [
  ['单选', '阴凉库的温度不得高于多少？', 20, ['10℃', '20℃', '30℃']],
  ['多选', '验收药品时应当核对哪些内容？', 20, ['批号', '有效期', '广告语', '生产厂家']],
  ['填空', '储存药品的相对湿度应在什么范围（%）？', 20, ['下限', '上限']],
  ['主观', '客户反映药品不良反应时，你会怎样处理？', 40, ['']],
]

/** The template of the demo's exam: a row for each option, blank or open answer. */
export function addPaper({ tables }: Firm) {
  // The third option of the second question gets key 2 * 10 + 2 + 1 = 23. More than ten slots
  // would run into the next question's keys. The open question needs its single slot, or it would
  // have no row.
  const rows = questions.flatMap(([item_lx, item_title, item_qz, slots], question) =>
    slots.map((item_mx_memo, slot) => ({
      templet_id: 1,
      question_templet_item_id: question + 1,
      item_lx,
      item_title,
      item_qz,
      question_templet_item_mx_id: (question + 1) * 10 + slot + 1,
      item_mx_memo,
    })),
  )
  tables.rows('question_templet_item_mx').push(...rows)
}
