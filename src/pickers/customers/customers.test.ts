/*
 * Checks the pickers for customers, terminals, areas, workflows, sales reports and shipments. A
 * shared table first compares the request and the returned row of each opener, for both page sets
 * of the newer server and for the legacy one. The separate tests then cover searching, retrying,
 * empty lists and quantity limits. Ids in the table come from a backend created here and have to
 * match those that the app is served.
 */
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { createBackend } from '../../../backend'
import { answer, button, control, phone } from '../../../tests/harness'
import { call, openOver, query, testChoices } from '../../../tests/pickers'
import {
  commonOpeners as legacy,
  newcommonOpeners as second,
  type Opener,
} from '../../core/navigation/pickerOpeners'

const anyId = expect.any(Number)
const { people, tables } = createBackend()
/**
 * The pickers send the post of the signed-in user, so this id fits only if `phone` signs in the
 * first of these people. The 0 merely stands in for an empty list.
 */
const [{ station_id } = { station_id: 0 }] = people
const { unit_id } = tables.find('xs_unit', 'unit_name', '仁和药店')!

const customer = {
  typed: { in_client_name: '田' },
  required: '请选择客户！',
  row: '田春生',
  data: { client_id: anyId, client_name: '田春生', unit_name: '仁和药店' },
}
const own = { ...customer, given: ['khmc', 0, station_id] }
const visited = { ...customer, given: [1, 0, unit_id, station_id] }
const scan = {
  given: ['FindKHbtn', 0, station_id],
  typed: { in_unit_name: '武林' },
  required: '请选择终端进货扫码相关单据！',
  row: '百姓缘大药房武林店',
  data: { oa_zdsm_id: anyId, unit_name: '百姓缘大药房武林店' },
}
const region = { required: '请选择地区！', row: '宁波市', data: { area_no: '3302', area_name: '宁波市' } }
/**
 * The typed text is absent from the request, which asks for all areas of level 3. The row is found
 * among them on the phone, since 浙江省杭州市西湖区 contains 杭州市西.
 */
const district = {
  opener: second.openareasel,
  given: ['qy1', station_id],
  typed: { area_all_name: '杭州市西' },
  service: 'record/list',
  request: query('pub_area_admin', ['area_admin_level', '=', 3, 'int']),
  required: '请选择地区！',
  row: '浙江省杭州市西湖区',
  data: { area_no: '330103', area_all_name: '浙江省杭州市西湖区' },
}
const application = {
  given: ['xglc', 0],
  required: '请选择流程！',
  row: '浙江省区订货会费用申请',
  data: { buzPKID: anyId, in_sp_caption: '浙江省区订货会费用申请' },
}

// The cases for the newer server are built once per page set, and the legacy ones follow. They
// share the typed text, expected row and data, so a difference between the servers shows up only
// in the service and the request.
testChoices([
  ...(['views', 'views_wf2'] as const).flatMap((set) => {
    // The page sets name the same types differently. Parameters written out below as 'varchar' or
    // 'int' keep that name in both sets.
    const [integer, text] = set === 'views' ? ['integer', 'text'] : ['int', 'varchar']
    return [
      {
        ...own,
        set,
        opener: second.openmMyKH,
        service: 'function/list2',
        request: call('GetClientSelectByDepStationID', [
          ['in_dep_station_id', integer, station_id],
          ['in_client_name', 'varchar', '田'],
        ]),
      },
      {
        ...visited,
        set,
        opener: second.MyBFKHSelect,
        service: 'function/list',
        request: call('getclientselectbydepstationid1', [
          ['in_dep_station_id', integer, station_id],
          ['in_client_name', text, '田'],
          ['in_unit_id', integer, unit_id],
        ]),
      },
      {
        ...scan,
        set,
        opener: second.openmMyZDSM,
        service: 'function/list2',
        request: call('getoamyzdsminfo', [
          ['in_unit_name', 'varchar', '武林'],
          ['in_dep_station_id', integer, station_id],
        ]),
      },
      {
        ...region,
        set,
        opener: second.openareaselKMMX,
        given: ['startareaselect', station_id],
        typed: { area_name: '宁' },
        service: 'function/list',
        request: call('GetAreaByDepStationID', [['in_dep_station_id', integer, station_id]]),
      },
      { ...district, set },
      {
        ...application,
        set,
        opener: second.openmCtr010,
        service: 'record/list',
        request: query(
          'oa_sp_v',
          ['sp_file_lx', 'in', '费用申请,科室活动申请', 'varchar'],
          ['sp_file_id', 'in', expect.stringMatching(/^(\d+,){2}-1$/), 'varchar'],
        ),
      },
    ]
  }),
  {
    ...own,
    opener: legacy.openmMyKH,
    service: 'WebAPI/api/Common/GetClientSelectByDepStationID',
    request: { in_dep_station_id: station_id, in_client_name: '田' },
  },
  {
    ...visited,
    opener: ['select/MyBFKHSelect', 'selectnum multi unitid', 'mMyBFKHCallBack'],
    service: 'WebAPI/api/Common/GetClientSelectByDepStationID1',
    request: { in_dep_station_id: station_id, in_client_name: '田', in_unit_id: unit_id },
  },
  {
    ...scan,
    opener: legacy.openmMyZDSM,
    service: 'WebAPI/api/Common/GetMyZDSMInfo',
    request: { in_dep_station_id: station_id, in_unit_name: '武林' },
  },
  {
    ...region,
    opener: legacy.openmCtr009,
    given: ['dqxz1', 0],
    service: 'WebAPI/api/Common/GetDQList',
    request: {},
  },
  {
    ...application,
    opener: legacy.openmCtr010,
    service: 'WebAPI/api/Common/GetLCList',
    request: { workflowType: '费用申请', workflowStatus: 2 },
  },
])

/**
 * An opener holds the page, the names of its parameters and the callback. The values ['dxsb', 0]
 * below fill `selectnum` and `multi`, and `selectnum` comes back with the result.
 */
const reports: Opener = ['select/MyDXSBSelect', 'selectnum multi', 'mMyDXSBCallBack']

test('sales reports are searched by month and terminal', async () => {
  const it = await phone()
  const heard = openOver(it, 'views', reports, ['dxsb', 0])
  await expect.element(screen.getByText('同春药店').first()).toBeVisible()
  // The month is shown by its text but sent as its date, so the test needs both from one report.
  const { month_text, month_date } = it.backend.tables.rows('oa_dxsb')[1]!
  await control('monthpicker').click()
  await button(String(month_text)).click()
  await control('in_terminal_name').fill('同春')
  // Choosing a month and typing a name send nothing by themselves; the only request is still the
  // one from opening the page.
  expect(it.bodies('WebAPI/api/dxsb/GetOADXSBInfo')).toHaveLength(1)
  await control('seach').click()
  await expect.element(screen.getByText('仁和药店')).not.toBeInTheDocument()
  // Polled because the second request may not have been recorded yet.
  await expect
    .poll(() => it.bodies('WebAPI/api/dxsb/GetOADXSBInfo')[1])
    .toEqual({
      in_dep_station_id: station_id,
      in_sell_month: month_date,
      in_terminal_name: '同春',
    })
  await screen.getByText('同春药店').click()
  await control('done').click()
  expect(heard).toEqual([{ selectnum: 'dxsb', data: [expect.objectContaining({ month_date })] }])
})

test('areas show only after a search, which clears the selection and sends no request', async () => {
  const it = await phone()
  openOver(it, 'views', second.openareaselKMMX, ['startareaselect', station_id])
  await expect.element(screen.getByText('请先搜索')).toBeVisible()
  await control('seach').click()
  await screen.getByText('杭州市').click()
  await control('area_name').fill('温')
  // Typing alone leaves the shown areas as they are. Only the next search applies 温 and drops the
  // chosen 杭州市, which is why `done` is refused afterwards.
  await expect.element(screen.getByText('杭州市')).toBeVisible()
  await control('seach').click()
  await expect.element(screen.getByText('杭州市')).not.toBeInTheDocument()
  await control('done').click()
  await answer('请选择地区！')
  // Both searches ran on the rows of a single request.
  expect(it.bodies('function/list')).toHaveLength(1)
})

// The rows depend on the user's post, so a lost user must stop the picker before it asks for any.
// The retry then has to load the user as well as the rows.
test('no rows are requested if the user could not be loaded', async () => {
  const it = await phone()
  it.setResponse('user/info', 'lose')
  openOver(it, 'views', second.openmMyZDSM, scan.given)
  await expect.element(button('重试')).toBeVisible()
  expect(it.bodies('function/list2')).toEqual([])
  it.setResponse('user/info', 'answer')
  await button('重试').click()
  await expect.element(screen.getByText(scan.row)).toBeVisible()
})

test('an employee without approved fee applications has no flows to refer to', async () => {
  const it = await phone({ account: 'A002' })
  openOver(it, 'views', second.openmCtr010, application.given)
  await expect.element(screen.getByText('没有可选的内容')).toBeVisible()
  // Only the applications were asked for; with no ids there is no query for flows.
  expect(it.bodies('record/list')).toHaveLength(1)
})

// The batch holds 60, so 61 is refused and 60 is the highest quantity that passes. An empty field
// counts as not above 0.
test('the quantity to ship is above 0, and not above the stock of the batch', async () => {
  const it = await phone()
  // The order has to be inserted into the backend of this phone, not into the one created at the
  // top.
  const { tables } = it.backend
  const { oa_fhd_id = 0 } = tables.insert('oa_fhd', 'oa_fhd_id', {})
  const { cp_id: goodsid = 0 } = tables.find('xs_cp', 'cp_jc', '感冒灵颗粒')!
  tables.insert('oa_fhd_dtl', 'oa_fhd_dtl_id', { oa_fhd_id, goodsid, fh_sq_num: 100 })
  const { unit_id } = tables.find('xs_unit', 'unit_name', '仁和药店')!
  const heard = openOver(it, 'views', legacy.openmCtr007, [oa_fhd_id, `YK${unit_id}`, 'cptym'])
  await expect.element(screen.getByText('批号 260102')).toBeVisible()
  await control('done').click()
  await answer('请选择发货明细！')
  await screen.getByText('批号 260102').click()
  await control('done').click()
  // The order line asks for 100, more than the batch holds, so confirming without changing the
  // quantity is refused.
  await answer('订货数量<=可销库存!')
  await control('fact_num').fill('61')
  // Typing 61 brings up the alert at once, without a tap on `done`.
  await answer('订货数量<=可销库存')
  await control('fact_num').fill('')
  await control('done').click()
  await answer('订货数量必须大于0！')
  await control('fact_num').fill('60')
  await control('done').click()
  // The entered quantity comes back as the text '60', while the stock stays a number.
  const batch = expect.objectContaining({ vlotno: '260102', vnum: 60, fact_num: '60' })
  // This picker hands back one object as `data`, where the others hand back a list.
  expect(heard).toEqual([{ selectnum: 'cptym', data: batch }])
})
