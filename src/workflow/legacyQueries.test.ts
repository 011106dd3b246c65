/*
 * Checks that two queries send the expected body and convert answers with different row fields to
 * the same envelope.
 */
import { expect, test } from 'vitest'
import { phone } from '../../tests/harness'
import { GetDoneReadInfo, GetMyWFListYb } from './legacyQueries'

const rows = [{ appID: 7 }]

// The first answer is accepted because it has no `mes`, the second because its `status` is true.
test.each([
  [
    'getMyWFListYb',
    () => GetMyWFListYb('2026-08-03 10:31:00', 10, 1),
    { count: 10, flag: 1, key: '', lastTime: '2026-08-03 10:31:00', setload: 1 },
    { wfList: rows },
  ],
  [
    'GetDoneReadInfo',
    () => GetDoneReadInfo(10, 0),
    { CurrentPage: 1, Obj_Title: '', PageSize: 10, lastTime: '', setload: 0 },
    { status: true, waitList: rows },
  ],
])('%s lists what is done', async (member, ask, request, answer) => {
  const it = await phone()
  it.setResponse(`WebAPI/api/WorkFlow/${member}`, () => Response.json(answer))
  // The envelope also has an `errorMsg`, which `toMatchObject` leaves unchecked.
  expect(await ask()).toMatchObject({ is: 'accepted', answer: { executedModel: rows } })
  expect(it.bodies(`WebAPI/api/WorkFlow/${member}`)).toEqual([request])
})
