/*
 * Drives the bonus calculator on a simulated phone and checks both the requests it sends to
 * `function/list2` and the figures it then shows. Opening the page already looks up the type of
 * the post and calculates once, so the tests read the last request with `at(-1)`. `openAs` fixes
 * the type and lets a test supply the calculation's response; tests that don't use it rely on the
 * harness's own answers.
 */
import { expect, test } from 'vitest'
import * as user from '../../../tests/forms'
import { phone, type Sent } from '../../../tests/harness'

const rows = (row: object) => Response.json({ isSucceed: true, executedModel: [row] })
const inputs = () => user.visibleElements('input.typed').map((input) => input.getAttribute('name'))

/** Opens the calculator for a post of this type; `calculation` responds in place of the server. */
async function openAs(
  type: number,
  calculation: (sent: Sent) => Response | Promise<Response> = () => rows({}),
) {
  const it = await phone()
  // Both requests use this endpoint and their function names both begin with `getcalcuebonus`, so
  // `stationcheck` is what tells the type lookup from the calculation.
  it.setResponse('function/list2', (sent) =>
    JSON.stringify(sent.body).includes('stationcheck')
      ? rows({ getcalcuebonusstationcheck: type })
      : calculation(sent),
  )
  await user.openNew(it, 'views/qelcacue/Apply')
  return it
}

test('the typed figures go to the server as numbers, and its results are shown', async () => {
  const it = await phone()
  await user.openNew(it, 'views/qelcacue/Apply')
  expect(user.valueShown('byjj')).toBe('0')
  await user.fill({ syxse: '900', sykjxse: '', byxse: '1012.5', bykjxse: '12.5' })
  await user.press('saveinfobtn')
  const parameters = {
    in_stationid: it.backend.people.find(({ employee_no }) => employee_no === 'A001')?.station_id,
    in_lastmonth_sell: 900,
    in_lastmonth_deductsell: 0,
    in_thismont_sell: 1012.5,
    in_thismonth_deductsell: 12.5,
    in_lastyear_sell: 0,
    in_lastyear_deductsell: 0,
    in_thisseason_sell: 0,
    in_thisseason_deductsell: 0,
  }
  // The blank `sykjxse` arrives as 0 because `Number('')` is 0, and the fields that were not
  // filled keep their initial 0.
  expect(it.bodies('function/list2').at(-1)).toEqual({
    FuncName: 'getcalcuebonus1',
    FucParms: Object.entries(parameters).map(([FieldName, FieldValue]) => ({
      FieldName,
      DBType: 'int',
      FieldValue,
    })),
  })
  // 900 - 0 = 900 and 1012.5 - 12.5 = 1000 are the actual sales; 1000 × 0.03 = 30 is the bonus.
  expect(['syjxse', 'byjxse', 'tcl', 'byjj'].map(user.valueShown)).toEqual(['900', '1000', '0.03', '30'])
})

test.each([
  [0, '', 'byxse sntjxse bjdxse'],
  [2, '', 'byxse'],
  [3, '', 'syxse sykjxse byxse bykjxse'],
  [5, '季度', 'sntjxse bjdxse'],
  [6, '月度', 'byxse sntjxse bjdxse'],
  [6, '季度', 'sntjxse sntjjkxse bjdxse bjdkjxse'],
])('a post of type %i %s has the inputs %s', async (type, view, names) => {
  await openAs(type)
  if (view) await user.choose('lxpicker', view)
  expect(inputs().join(' ')).toBe(names)
  // Type 0 still shows inputs, since every type outside 1 to 4 counts as having a quarter, but it
  // gets no button to calculate with.
  expect(!!user.inReach('saveinfobtn')).toBe(type !== 0)
})

test('a lost type of the post is asked for again, before anything is calculated', async () => {
  const it = await phone()
  // The lookup fails while the page opens, so `station_type` stays -1 and the first press has to
  // ask again.
  it.setResponse('function/list2', 'lose')
  await user.openNew(it, 'views/qelcacue/Apply')
  await user.press('saveinfobtn')
  expect(JSON.stringify(it.bodies('function/list2'))).not.toContain('getcalcuebonus1')
  it.setResponse('function/list2', 'answer')
  await user.press('saveinfobtn')
  expect([user.valueShown('bykjxse'), user.valueShown('byjj')]).toEqual(['', '0'])
})

test('a non-numeric figure is sent as null, and is marked', async () => {
  const it = await openAs(1)
  await user.fill({ byxse: '1,012' })
  await user.press('saveinfobtn')
  // Index 3 is `in_thismont_sell`, after the station and last month's two figures.
  // `Number('1,012')` is NaN, which JSON writes as null.
  expect(Object(it.bodies('function/list2').at(-1)).FucParms[3].FieldValue).toBeNull()
  expect(user.screenText()).toContain('本月销售额请填写数字!')
})

test('a late response does not replace the results for newer figures', async () => {
  const first = Promise.withResolvers<Response>()
  // The calculation made on opening has only zeros, so it gets the pending promise; 500.5 contains
  // `.5` and is answered at once.
  await openAs(1, ({ body }) => (JSON.stringify(body).includes('.5') ? rows({ sjje: 15 }) : first.promise))
  await user.fill({ byxse: '500.5' })
  await user.press('saveinfobtn')
  await expect.poll(() => user.valueShown('byjj')).toBe('15')
  // The older request is answered last. Its parameters no longer equal the current ones, so its 0
  // must not replace the 15.
  first.resolve(rows({ sjje: 0 }))
  await user.settled()
  expect(user.valueShown('byjj')).toBe('15')
})
