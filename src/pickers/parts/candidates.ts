import type { Row } from '../../core/answers'
import { words, type PickerDefinition } from '../engine/definition'
import { fromFirstServer } from '../engine/sources'

/** How candidates are searched and shown, from a list of the first generation's server. */
export const candidatesOf = (list: string) =>
  ({
    rows: {
      select: fromFirstServer(`Common/${list}`, ({ typed: { name, phone } }) => ({
        employee_name: name,
        mobile_phone: phone,
      })),
    },
    search: { name: '姓名', phone: '手机号码' },
    text: ({ employee_name }: Row) => words(employee_name),
    note: ({ mobile_phone }: Row) => words(mobile_phone),
  }) satisfies Partial<PickerDefinition>
