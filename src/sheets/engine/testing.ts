/*
 * Opens sheets that exist only in tests. Both helpers end in the same path: a definition is built,
 * made the page source and opened. The grid variant saves its sheet before it switches to the tab,
 * so that lines have a stored parent.
 */
import { openTab } from '../../../tests/userActions'
import { phone, type Phone } from '../../../tests/harness'
import { saveSheet } from '../../../tests/sheets'
import { settled } from '../../../tests/waiting'
import type { Fields } from '../../fields'
import { setPageSource, type Extras } from '../../pages/pages'
import { grid, sheet, text } from '.'

let probes = 0

/** Opens a test-only sheet, on the flow of the KPI letters. */
export async function probe(
  options: Omit<Parameters<typeof sheet>[0], 'title' | 'table' | 'archive'>,
  given?: Phone,
  extras: Extras = {},
) {
  const it = given ?? (await phone())
  const view = sheet({ title: '试验', table: 'oa_plan_ejdkh', archive: 0, ...options })['jqviews/*']
  // The source returns this view for whatever path is asked, so it is set before the page opens.
  setPageSource(async () => view)
  // The counter gives each opening its own path: kaw_probe0, then kaw_probe1.
  it.open(`jqviews/kaw_probe${probes++}`, { fvi: 802, ...extras })
  await settled()
  return it
}

export const parent = 'oa_plan_ejdkh_id'

/** Opens and saves a test-only sheet, then switches to its grid. */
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
