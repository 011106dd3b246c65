import type { Row } from '../../core/api/answers'
import { joinTexts } from '../engine/definition'

/** Shared options of the customer pickers. */
export const customer = {
  title: '选择客户',
  search: { in_client_name: '客户姓名' },
  text: ({ client_name }: Row) => joinTexts(client_name),
  note: ({ unit_name, client_station }: Row) => joinTexts(unit_name, client_station),
  required: '请选择客户！',
}
