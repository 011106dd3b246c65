import type { Row } from '../../core/api/answers'
import { joinTexts, type PickerDefinition } from '../engine/definition'
import { fromLegacyServer } from '../engine/sources'

/** How candidates are searched and shown, from a list of the first generation's server. */
export const candidatesOf = (list: string) =>
  ({
    rows: {
      select: fromLegacyServer(`Common/${list}`, ({ typed: { name, phone } }) => ({
        employee_name: name,
        mobile_phone: phone,
      })),
    },
    search: { name: '姓名', phone: '手机号码' },
    text: ({ employee_name }: Row) => joinTexts(employee_name),
    note: ({ mobile_phone }: Row) => joinTexts(mobile_phone),
  }) satisfies Partial<PickerDefinition>
