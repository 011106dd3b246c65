/*
 * Runs the two terminal reports, `qelkhdev` and `qelkhexpand`, against a simulated phone and
 * backend. The tests save a new report, send it on or change it, and compare the screen with the
 * requests sent or the rows stored. They cover when a picture is required, how a stored count is
 * sent back, and when the customer count is reloaded.
 */
import { expect, test } from 'vitest'
import {
  fill,
  openNew,
  openTab,
  photo,
  press,
  reply,
  saveNew,
  visibleElements,
  valueShown,
} from '../../../tests/forms'
import { phone } from '../../../tests/harness'
import { toDoExtras } from '../../../tests/requests'
import { stack } from '../../pages/pages'

const unit_name = '滨江区人民医院'
const development = { unit_name, dev_num: '2', jh_cp: '首批两箱', jh_rq: '2026-12-20 09:30' }
const expansion = {
  unit_name,
  ks_dep: '儿科',
  client_name: '欧阳明月',
  jh_cp: '感冒灵颗粒',
  memo: '华康医药',
}

test('a store goes to its applicant with what was typed last, and is then read-only', async () => {
  const it = await phone()
  await openNew(it, 'views/qelkhdev/Apply')
  await saveNew(development)
  // The test did not enter this: picking the unit copied it from `cur_level`. As it is not 连锁,
  // `nextbtn` asks for no picture here.
  expect(valueShown('unit_lx')).toBe('二级医院')
  const request = it.backend.flows.views.instances.at(-1)!
  // Taken before the step, because the expected bookmark and the reopening below both use it.
  const extras = toDoExtras(it.backend, request)
  // Not saved by hand, so reading it back at the end proves that the step saved it.
  await fill({ jh_cp: '改为三箱' })
  await press('nextbtn')
  await reply('办理成功！')
  expect(stack).toEqual([])
  expect(it.bodies('flow/process')).toEqual([
    {
      CurrentToDoListID: '',
      instanceid: request.instanceid,
      bookmarkname: extras.flow_bookmark,
      flow_commit: '',
      isagree: true,
      gonext: true,
      NextApprovers: [
        { approver_employee_id: request.creator.employee_id, approver_employee_name: '陈晓雯' },
      ],
    },
  ])
  await openNew(it, 'views/qelkhdev/Apply', extras)
  expect(valueShown('jh_cp')).toBe('改为三箱')
  expect(visibleElements('#nextbtn, #saveinfobtn')).toEqual([])
})

// The first row needs 连锁, since `qelkhdev` asks for a picture for that type alone. `qelkhexpand`
// asks whatever the input.
test.each([
  ['qelkhdev', { ...development, unit_lx: '连锁' }],
  ['qelkhexpand', expansion],
])('%s requires a picture first', async (folder, input) => {
  const it = await phone()
  await openNew(it, `views_wf2/${folder}/Apply`)
  await saveNew(input)
  await press('nextbtn')
  await reply('请上传确认图片！！')
  await photo()
  await openTab('基本信息')
  await press('nextbtn')
  await reply('办理成功！')
  // The press that was refused for lack of a picture must not have sent a step, so there is one
  // request and not two.
  expect(it.bodies('flow/process')).toHaveLength(1)
})

test('a count that is stored with decimals is saved as the whole number that it is', async () => {
  const it = await phone()
  await openNew(it, 'views/qelkhdev/Apply')
  await saveNew(development)
  const stored = it.backend.tables.rows('oa_client_dev').at(-1)!
  // Written straight into the table, past the form. The save below changes just `jh_cp`, yet must
  // send '12.00' back as 12 for its integer column.
  stored.dev_num = '12.00'
  const request = it.backend.flows.views.instances.at(-1)!
  await openNew(it, 'views/qelkhdev/Apply', toDoExtras(it.backend, request))
  await saveNew({ jh_cp: '改为三箱' })
  expect(stored).toMatchObject({ dev_num: 12, jh_cp: '改为三箱' })
})

test('an expansion shows how many customers the post has, reloads that after a refused save, and needs its products', async () => {
  const it = await phone()
  const { tables } = it.backend
  const dep_station_id = tables.rows('pub_client')[0]!.dep_station_id!
  // Counted from the table, so the test doesn't depend on a fixed number of customers.
  const count = tables.rows('pub_client').filter((row) => row.dep_station_id === dep_station_id).length
  await openNew(it, 'views/qelkhexpand/Apply')
  expect(valueShown('sum_num')).toBe(String(count))
  await saveNew(expansion)
  // Inserted behind the form's back, so `count + 1` can appear only if the refused save below
  // triggers a reload.
  tables.insert('pub_client', 'client_id', { dep_station_id, client_name: '欧阳明月' })
  it.setResponse('function/procedure', () =>
    Response.json({ errorMsg: 'SQL 50000', errorMsgTxt: '客户已申报' }),
  )
  await press('saveinfobtn')
  await reply('客户已申报')
  expect(valueShown('sum_num')).toBe(String(count + 1))
  await press('clear')
  await press('saveinfobtn')
  await reply('请录入产品!')
})
