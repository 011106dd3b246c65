import type { Row } from '../../core/api/answers'
import { openPicker, type Opener } from '../../core/navigation/pickerOpeners'
import { valuesOf } from '../../fields/field'
import { alert, confirm } from '../../platform/dialogs'
import type { Form } from './form'
import type { Action } from './adapter'
import type { Key } from './recordApi'

interface RecordActionOptions {
  /** What the buttons call a record. */
  what: string
  /** The picker that finds another one, the control that opens it, and the column of its rows with the key. */
  finds?: { opener: Opener; control: string; key: string }
  /** What is asked before the record is deleted; without it there is no such button. */
  deletes?: string
  /** The fields whose values the next record begins with. */
  keeps?: readonly string[]
}

/** The buttons of a page that shows one record after another: find one, begin a new one, delete this one. */
export const recordActions =
  ({ what, finds, deletes, keeps = [] }: RecordActionOptions) =>
  (form: Pick<Form<object>, 'page' | 'record' | 'isNew' | 'definition' | 'showRecord' | 'remove'>) => {
    const { page, record, isNew, definition } = form
    const next = (key: Key = 0) => ({ key, values: valuesOf(record as Row, keeps) })
    const find = ({ opener, control, key }: NonNullable<RecordActionOptions['finds']>): Action => ({
      id: control,
      label: `查找${what}`,
      run: () =>
        openPicker(page, opener, [control, 0], (text) => {
          const [row] = (JSON.parse(text) as { data: Record<string, Key>[] }).data
          if (row) void form.showRecord(next(row[key]))
        }),
    })
    const begin = () =>
      isNew.value && definition.unsavedMessage ? alert(definition.unsavedMessage) : form.showRecord(next())
    const remove = async (question: string) =>
      (await confirm(question, '确认', '取消', '删除确认')) && form.remove(next())
    return [
      !!finds && find(finds),
      { id: 'addKHbtn', label: `新增${what}`, run: begin },
      !!deletes && !isNew.value && { id: 'delKHbtn', label: `删除${what}`, run: () => remove(deletes) },
    ]
  }
