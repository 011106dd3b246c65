import { expect, test } from 'vitest'
import { phone } from '../../../tests/harness'
import { GetIsHaveZDSM, GetISJDKH, GetISYXbyDepID } from './flags'
import { dwlxGetClassInfo, xslxGetClassInfo, xsmsGetClassInfo } from './lookups'

const flag = { isSucceed: true, executedModel: 1 }
const accepted = { is: 'accepted', answer: flag }
const classes = [
  { class_id: 7, class_name: '连锁' },
  { class_id: 8, class_name: '' },
]
const items = [{ text: '连锁', value: '7' }]

test.each<[string, object, (request: Record<string, unknown>) => Promise<unknown>, unknown, unknown]>([
  ['crmCommon/GetISYXbyDepID', { dep_id: 3 }, GetISYXbyDepID, flag, accepted],
  ['crmCommon/GetIsHaveZDSM', { dep_id: 3 }, GetIsHaveZDSM, flag, accepted],
  ['crmCommon/GetISJDKH', { dep_id: 3 }, GetISJDKH, flag, accepted],
  ['SendGoods/GetClassInfo', { in_flag: 'FEE|FT' }, xslxGetClassInfo, classes, items],
  ['SendGoods/GetClassInfo', { in_flag: 'XS|YWLX' }, xsmsGetClassInfo, classes, items],
  ['SendGoods/GetClassInfo', { in_flag: 'UNIT|LX' }, dwlxGetClassInfo, classes, items],
])('%s is asked with %j', async (path, body, ask, answer, result) => {
  const it = await phone()
  it.setResponse(`WebAPI/api/${path}`, () => Response.json(answer))
  expect(await ask({ dep_id: 3 })).toEqual(result)
  expect(it.bodies(`WebAPI/api/${path}`)).toEqual([body])
})
