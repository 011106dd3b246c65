import type { Row } from '../../core/api/answers'
import { openPicker, type Opener } from '../../core/navigation/pickerOpeners'
import { valuesOf } from '../../fields/field'
import { chosenRow } from '../../fields/picker'
import { alert, confirm } from '../../platform/dialogs'
import type { Form } from './form'
import type { Action } from './adapter'
import type { Key } from './recordApi'

interface RecordActionOptions {
  /** The record's noun in the button labels, e.g. 客户. */
  noun: string
  /** Adds a "find" button: the picker that it opens, its `id`, and the key column of the picker's rows. */
  search?: { opener: Opener; control: string; key: string }
  /** Adds a "delete" button with this confirmation. */
  confirmDelete?: string
  /** The fields whose values carry over to the next record. */
  carryOver?: readonly string[]
}

/** The "find", "new" and "delete" buttons of a `recordForm`, for its `actions` option. */
export const recordActions =
  ({ noun, search, confirmDelete, carryOver = [] }: RecordActionOptions) =>
  (form: Pick<Form<object>, 'page' | 'record' | 'isNew' | 'definition' | 'showRecord' | 'remove'>) => {
    const { page, record, isNew, definition } = form
    const next = (key: Key = 0) => ({ key, values: valuesOf(record as Row, carryOver) })
    const find = ({ opener, control, key }: NonNullable<RecordActionOptions['search']>): Action => ({
      id: control,
      label: `查找${noun}`,
      run: () =>
        openPicker(page, opener, [control, 0], (text) => {
          const [row] = (JSON.parse(text) as { data: Record<string, Key>[] }).data
          if (row) void form.showRecord(next(chosenRow(row)[key] as Key))
        }),
    })
    const addNew = () =>
      isNew.value && definition.unsavedMessage ? alert(definition.unsavedMessage) : form.showRecord(next())
    const remove = async (question: string) =>
      (await confirm(question, '确认', '取消', '删除确认')) && form.remove(next())
    return [
      !!search && find(search),
      { id: 'addKHbtn', label: `新增${noun}`, run: addNew },
      !!confirmDelete &&
        !isNew.value && { id: 'delKHbtn', label: `删除${noun}`, run: () => remove(confirmDelete) },
    ]
  }
