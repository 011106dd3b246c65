/*
 * Follows one distributor from the list to its log, asks for a new collection there, and compares
 * the four requests in order.
 */
import { expect, test } from 'vitest'
import * as user from '../../../tests/forms'
import { phone } from '../../../tests/harness'

const name = '杭州众信医药有限公司'

const call = (FuncName: string, FieldName: string, DBType: string, FieldValue: unknown) => ({
  FuncName,
  FucParms: [{ FieldName, DBType, FieldValue }],
})

test("a distributor's log is read by its name, and a new collection is requested by its key", async () => {
  const it = await phone()
  // The name and the key come from the same record: the log is requested by the first, the
  // collection by the second.
  const { unit_id, dep_station_id } = it.backend.tables.find('trade_dtsp', 'dtsp_unit_name', name)!
  await user.openNew(it, 'views/qelxllxcj/Apply')
  await user.press('查看日志')
  await expect.poll(user.screenText).toContain('连接商业公司的数据库超时')
  await user.press('补采')
  await user.reply('等待补采中')
  await expect.poll(user.screenText).toContain('已申请补采')

  const log = call('gettradedtsplog50info', 'in_dtsp_unit_name', 'text', name)
  // The log appears twice because the page reloads itself after an accepted request.
  expect(it.bodies('function/salesdata')).toEqual([
    call('gettradenoopeninfobystationid', 'in_dep_station_id', 'int', dep_station_id),
    log,
    call('pro_trade_dtsp_again_set', 'in_trade_id', 'int', unit_id),
    log,
  ])

  // A refusal must reach the user as a message.
  it.setResponse('function/salesdata', 'refuse')
  await user.press('补采')
  await user.reply('服务器拒绝')
})
