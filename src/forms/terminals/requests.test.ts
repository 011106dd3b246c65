import { expect, test } from 'vitest'
import { addRow, openAsHandler, openNew, press, reply, saveNew, sendOn } from '../../../tests/forms'
import { phone } from '../../../tests/harness'
import { stack } from '../../pages/pages'

const filing = { in_sp_caption: '调整终端', in_arch_name: '浙江档案室' }

test.each([
  ['hxzd_new', 'nextbtn', '请填写申请明细！'],
  ['hxzd_del', 'overbtn', '请填写申请明细信息！'],
])('on %s an approver needs rows for %s', async (page, button, message) => {
  const it = await phone()
  await openNew(it, `views/sales/${page}`)
  await saveNew({ ...filing, dep_station_name: '姜海燕' }, 'chanpinmingxibtn')
  await addRow('申请明细', { trade_name: '华康' })
  await press('删除')
  await press('nextbtn')
  await reply('请填写申请明细！')
  await addRow('申请明细', { trade_name: '众信' })
  await sendOn()
  if (button === 'overbtn') await openAsHandler(it, `views/sales/${page}`).then(() => sendOn())

  it.backend.tables.rows('oa_hxzd_dtl').splice(0)
  await openAsHandler(it, `views/sales/${page}`)
  await press(button)
  await reply(message)
  expect(stack).toHaveLength(1)
})

test('the rows of an addition stay open to its approver', async () => {
  const it = await phone()
  await openNew(it, 'views/qelhxzdadd/Apply')
  await saveNew({})
  await sendOn()
  await openAsHandler(it, 'views/qelhxzdadd/Apply')
  await addRow('终端明细', { trade_name: '华康' })
  expect(it.backend.tables.rows('oa_hxzd_dtl')).toMatchObject([
    { trade_name: '华康', terminal_id: 0, cp_id: 0 },
  ])
})
