import { openTab } from '../../../tests/deeds'
import { phone, type Phone } from '../../../tests/harness'
import { saveSheet } from '../../../tests/sheets'
import { quiet } from '../../../tests/waiting'
import type { Fields } from '../../fields'
import { setPageSource } from '../../pages/pages'
import { grid, sheet, text } from '.'

let probes = 0

/** Opens a sheet that only a test has, on the flow of the KPI letters. */
export async function probe(
  said: Pick<Parameters<typeof sheet>[0], 'fields' | 'lists' | 'duplicateCk'>,
  given?: Phone,
) {
  const it = given ?? (await phone())
  const view = sheet({ title: '试验', table: 'oa_plan_ejdkh', archive: 0, ...said })['jqviews/*']
  setPageSource(async () => view)
  it.open(`jqviews/kaw_probe${probes++}`, { fvi: 802 })
  await quiet()
  return it
}

export const parent = 'oa_plan_ejdkh_id'

/** The same, saved, with its grid in front. */
export async function probeGrid(
  fields: Fields,
  more: Partial<Parameters<typeof grid>[0]> = {},
  given?: Phone,
) {
  const lines = grid({ title: '明细', table: 'probe', parent, fields, ...more })
  const it = await probe({ fields: { memo: text('备注') }, lists: { lines } }, given)
  await saveSheet()
  await openTab('明细')
  return it
}
