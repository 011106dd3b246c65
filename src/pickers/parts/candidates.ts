import type { Row } from '../../core/api/answers'
import { joinTexts, type PickerDefinition } from '../engine/definition'
import { fromLegacyServer } from '../engine/sources'

/** Shared options of the candidate pickers, for a list of the legacy server. */
export const candidatesOf = (list: string) =>
  ({
    rows: {
      select: fromLegacyServer(`Common/${list}`, ({ name, phone }) => ({
        employee_name: name,
        mobile_phone: phone,
      })),
    },
    search: { name: '姓名', phone: '手机号码' },
    text: ({ employee_name }: Row) => joinTexts(employee_name),
    note: ({ mobile_phone }: Row) => joinTexts(mobile_phone),
  }) satisfies Partial<PickerDefinition>
