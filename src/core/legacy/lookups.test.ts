/*
 * Checks with one table that the legacy queries and dictionary lookups post the expected body to
 * the expected path and hand back the answer in the expected form. The queries return the whole
 * outcome, the lookups finished picker items.
 */
import { expect, test } from 'vitest'
import { phone } from '../../../tests/harness'
import { dwlxGetClassInfo, xslxGetClassInfo, xsmsGetClassInfo } from './lookups'
import * as queries from './queries'

const flag = { isSucceed: true, executedModel: 1 }
const accepted = { is: 'accepted', answer: flag }
/**
 * The class without a name must vanish from the result, and the numeric id 7 must come out as the
 * text '7'.
 */
const classes = [
  { class_id: 7, class_name: '连锁' },
  { class_id: 8, class_name: '' },
]
const items = [{ text: '连锁', value: '7' }]

test.each<[string, unknown, (request: Record<string, unknown>) => Promise<unknown>, unknown, unknown]>([
  ['crmCommon/GetISYXbyDepID', { dep_id: 3 }, queries.GetISYXbyDepID, flag, accepted],
  ['crmCommon/GetIsHaveZDSM', { dep_id: 3 }, queries.GetIsHaveZDSM, flag, accepted],
  ['crmCommon/GetISJDKH', { dep_id: 3 }, queries.GetISJDKH, flag, accepted],
  ['Common/GetUserAndDept', {}, queries.GetUserAndDept, flag, accepted],
  [
    'DoorIndex/GetMessageList',
    { Count: 5, MessageID: 0, State: 1, ModuleID: 2 },
    () => queries.GetMessageList(5, 2, 1),
    flag,
    accepted,
  ],
  ['DoorIndex/GetMessageDetails', 7, () => queries.GetMessageDetails(7), flag, accepted],
  ['SendGoods/GetClassInfo', { in_flag: 'FEE|FT' }, xslxGetClassInfo, classes, items],
  ['SendGoods/GetClassInfo', { in_flag: 'XS|YWLX' }, xsmsGetClassInfo, classes, items],
  ['SendGoods/GetClassInfo', { in_flag: 'UNIT|LX' }, dwlxGetClassInfo, classes, items],
])('%s is asked with %j', async (path, body, ask, answer, result) => {
  const it = await phone()
  it.setResponse(`WebAPI/api/${path}`, () => Response.json(answer))
  // Rows that wrap their query in an arrow function ignore this argument.
  expect(await ask({ dep_id: 3 })).toEqual(result)
  // A list of exactly one body also proves that nothing was sent twice.
  expect(it.bodies(`WebAPI/api/${path}`)).toEqual([body])
})
