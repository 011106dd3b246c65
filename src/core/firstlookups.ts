import { rowsOf, type Row } from './answers'
import { anyAnswer, auth } from './common'
import type { PickerItem } from './lookups'

async function rowsAt(path: string, data: unknown, item: (row: Row) => PickerItem): Promise<PickerItem[]> {
  const outcome = await auth(path, data, { accepts: anyAnswer })
  return outcome.is === 'accepted' ? rowsOf(outcome.answer).map(item) : []
}

/** The archive rooms, as the first generation's server lists them. */
export const firstArchiveRooms = () =>
  rowsAt('Common/GetArchInfo', {}, ({ arch_name, arch_code }) => ({
    text: String(arch_name),
    value: String(arch_code),
  }))

/** The entries of one kind in that server's dictionary, such as "OA|RESTLX" for the leave types. */
export const firstClasses = (in_flag: string) =>
  rowsAt('SendGoods/GetClassInfo', { in_flag }, ({ class_name, class_id }) => ({
    text: String(class_name),
    value: String(class_id),
  }))
