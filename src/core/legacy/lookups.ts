import { rowsOf } from '../api/answers'
import { anyAnswer, auth, getMyInfo } from './server'
import { productItem, type PickerItem } from '../api/lookups'
import { acceptedRows } from '../api/transport'

/** Fetches a list of options from the columns `text` and `value`. Rows without a text are skipped. */
async function fetchOptions(path: string, data: unknown, text: string, value: string): Promise<PickerItem[]> {
  const outcome = await auth(path, data, { accepts: anyAnswer })
  const rows = acceptedRows(outcome)
  return rows
    .filter((row) => row[text])
    .map((row) => ({ text: String(row[text]), value: String(row[value]) }))
}

/** The products of the user's posts. */
export async function legacyProducts(): Promise<PickerItem[]> {
  const user = await getMyInfo()
  return user ? legacyProductsOf(user.stationString) : []
}

export async function legacyProductsOf(in_dep_station_id: string): Promise<PickerItem[]> {
  const outcome = await auth('crmCommon/GetPrds', { in_dep_station_id }, { accepts: anyAnswer })
  return outcome.is === 'accepted' ? rowsOf(outcome.answer).map(productItem) : []
}

/** The product specifications (`GG`, 规格). */
export const legacySpecifications = () => fetchOptions('Common/GetGG', {}, 'cp_gg', 'cp_gg')

export const legacyArchiveRooms = () => fetchOptions('Common/GetArchInfo', {}, 'arch_name', 'arch_code')

/** The current weeks of the weekly plans. */
export const legacyWeeks = () =>
  fetchOptions('Common/GetZQ', { PeriodType: '周' }, 'period_name', 'period_id')

/** The entries of one dictionary category, such as "OA|RESTLX" for the leave types. */
export const legacyClasses = (in_flag: string) =>
  fetchOptions('SendGoods/GetClassInfo', { in_flag }, 'class_name', 'class_id')

// Three dictionaries that no page reads at present: fee apportionments, sales modes and unit types.
export const xslxGetClassInfo = () => legacyClasses('FEE|FT')
export const xsmsGetClassInfo = () => legacyClasses('XS|YWLX')
export const dwlxGetClassInfo = () => legacyClasses('UNIT|LX')
