import type { Row } from '../../core/answers'
import { words } from '../engine/definition'

/** How both customer pickers search and show their rows. */
export const customer = {
  title: '选择客户',
  search: { in_client_name: '客户姓名' },
  text: ({ client_name }: Row) => words(client_name),
  note: ({ unit_name, client_station }: Row) => words(unit_name, client_station),
  missing: '请选择客户！',
}
