/*
 * Checks in both folder sets that the sheet list sends nothing before its search button is
 * pressed, and that a row and the add button open the form. Expected values come from the second
 * sample sheet.
 */
import { expect, test } from 'vitest'
import { fill, openNew, press, screenText, settled, valueShown, visibleElements } from '../../../tests/forms'
import { phone } from '../../../tests/harness'
import { stack } from '../../pages/pages'

test.each([
  ['views', 'integer'],
  ['views_wf2', 'int'],
])('the list of %s searches on demand, and opens a sheet or a new one', async (set, DBType) => {
  const it = await phone()
  const sheet = it.backend.tables.rows('oa_client_sell')[1]!
  const searches = () =>
    it.sent.map(({ body }) => body).filter((body) => JSON.stringify(body).includes('GetOAClientSellInfo'))
  await openNew(it, `${set}/qelkhxs/KHXSManager`)
  await fill({ in_period_name: '所有', in_cp_jc: String(sheet.cp_jc) })
  expect(searches()).toEqual([])
  await press('seach')
  const criteria = { in_dep_station_id: sheet.dep_station_id, in_period_id: 0, in_cp_id: sheet.cp_id }
  const FucParms = Object.entries(criteria).map(([FieldName, FieldValue]) => ({
    FieldName,
    DBType,
    FieldValue,
  }))
  expect(searches()).toEqual([{ FuncName: 'GetOAClientSellInfo', FucParms }])
  it.setResponse('function/list2', 'refuse')
  await press('seach')
  expect(screenText()).toContain('服务器拒绝')
  // No search follows, so the article found below is still the one from before the refusal; the
  // answers are restored for opening the sheet.
  it.setResponse('function/list2', 'answer')

  expect(visibleElements('article')).toHaveLength(1)
  visibleElements('article')[0]!.click()
  await settled()
  expect(stack.at(-1)).toMatchObject({ id: 'khxs1', path: `${set}/qelkhxs/Apply` })
  expect(valueShown('cp_jc')).toBe(sheet.cp_jc)
  // Takes the opened sheet off the stack, so that the add button is pressed on the list.
  stack.pop()
  await press('add')
  expect(valueShown('cp_jc')).toBe('')
})
