import type { Row } from '../../core/answers'
import { words } from '../engine/definition'

/** How the firm's products read. */
export const product = {
  title: '选择产品',
  text: ({ cp_jc }: Row) => words(cp_jc),
  note: ({ cp_gg }: Row) => words(cp_gg),
  missing: '请选择产品！',
}
