import { day } from '../../core/utils/dates'
import { pickerPage, joinTexts } from '../engine/definition'
import { fromTable } from '../engine/sources'

/** A picker of the family members whom an employee has registered. */
export const familyPicker = (callback: string) =>
  pickerPage({
    title: '选择家庭成员',
    rows: {
      qelselect: fromTable('oa_employee_family', ({ employee_id }) => [
        ['employee_id', '=', employee_id, 'int'],
      ]),
    },
    text: ({ name, family_relation }) => joinTexts(name, family_relation),
    note: ({ borth_date }) => day(borth_date),
    required: '请选择人员！',
    callback,
  })
