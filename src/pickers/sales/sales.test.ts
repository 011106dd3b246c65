import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { createBackend } from '../../../backend'
import { control, phone } from '../../../tests/harness'
import { call, openOver, testChoices } from '../../../tests/pickers'
import { commonOpeners as legacy, newcommonOpeners as second } from '../../core/navigation/pickerOpeners'

const anyId = expect.any(Number)
const [{ station_id } = { station_id: 0 }] = createBackend().people

const terminal = {
  given: ['zdmc', 0, station_id],
  typed: { unit_name: '药店' },
  required: '请选择终端！',
  row: '仁和药店',
  data: { unit_id: anyId, unit_name: '仁和药店', cur_level: '单店' },
}
const terminalsBy = (FuncName: string, text: string, number: string) => ({
  service: 'function/salesdata',
  request: call(FuncName, [
    ['in_dep_station_id', text, station_id],
    ['in_py', text, ''],
    ['in_flag', number, 1],
  ]),
})
const legacyTerminals = (member: string) => ({
  service: `WebAPI/api/Common/${member}`,
  request: { in_dep_station_id: station_id },
})

const buyer = {
  given: ['ghdw', station_id, 0],
  typed: { in_unit_zjm: 'bxy' },
  required: '请选择购货单位！',
  row: '百姓缘大药房武林店',
  data: { unit_id: anyId, unit_name: '百姓缘大药房武林店' },
}
const unitsBy = (station: number, found: string) => ({
  service: 'function/salesdata',
  request: call('getsalesmanterminalinfobyzj', [
    ['in_salesman_id', 'integer', station],
    ['in_py', 'text', found],
    ['in_flag', 'integer', 1],
  ]),
})

const priced = {
  given: [1, 'cptym', 0],
  typed: { in_zj: 'BLG' },
  required: '请选择产品！',
  row: '板蓝根颗粒',
  data: { cp_id: anyId, cp_mc: '板蓝根颗粒', cp_gg: '10g*20袋', bz_size: 100, bz_dw: '包', t_pfj: 9.6 },
}
const product = {
  required: '请选择产品！',
  row: '六味地黄丸',
  data: { cp_id: anyId, cp_jc: '六味地黄丸' },
}

testChoices([
  {
    ...terminal,
    ...terminalsBy('getunitbydepstationid_xs', 'varchar', 'integer'),
    opener: second.openmCtr008,
  },
  {
    ...terminal,
    ...terminalsBy('getunitbydepstationid_xs', 'varchar', 'int'),
    opener: second.openmCtr018,
    set: 'views_wf2',
  },
  {
    ...terminal,
    ...terminalsBy('getbfunitbydepstationid_xs', 'text', 'integer'),
    opener: second.openmCtr048,
  },
  { ...terminal, ...legacyTerminals('GetZDList'), opener: legacy.openmCtr008 },
  { ...terminal, ...legacyTerminals('GetKBZDList'), opener: legacy.openmCtr048, set: 'views_wf2' },
  { ...buyer, ...unitsBy(station_id, 'bxy'), opener: second.openmCtr001 },
  {
    ...buyer,
    opener: legacy.openmCtr001,
    service: 'WebAPI/api/Common/GetSalesmanTerminalInfoByZJ',
    request: { in_salesman_id: station_id, in_py: 'bxy' },
  },
  {
    ...unitsBy(0, '华康'),
    opener: second.openmCtr021,
    given: ['ghdw', 0, 0],
    typed: { in_unit_zjm: '华康' },
    required: '请选择商业单位！',
    row: '浙江华康医药有限公司',
    data: { unit_id: anyId, unit_name: '浙江华康医药有限公司' },
  },
  {
    ...priced,
    opener: second.openmCtr002,
    service: 'function/salesdata',
    request: call('getcpindexbyzj_xs', [
      ['in_zj', 'text', 'BLG'],
      ['in_accflag', 'text', '全部'],
      ['in_flag', 'integer', 1],
      ['in_lx', 'text', ''],
      ['in_unit_id', 'integer', 1],
      ['in_kf_id', 'integer', 0],
    ]),
  },
  {
    ...priced,
    opener: legacy.openmCtr002,
    service: 'WebAPI/api/Common/GetCPIndexByZJ',
    request: { in_zj: 'BLG', in_accflag: '全部', in_unit_id: 0, in_lx: '', in_kf_id: 0 },
  },
  {
    ...product,
    opener: second.opnekhtzcpsel,
    given: [1],
    service: 'function/list2',
    request: call('getcpinfo1'),
  },
  {
    ...product,
    opener: legacy.openmCtr011,
    given: ['cpxz', 1],
    service: 'WebAPI/api/Common/GetZDCPList',
    request: {},
  },
  {
    ...product,
    opener: second.opentgcpxz,
    given: ['cpsel', 1],
    service: 'function/salesdata',
    request: { FuncName: 'GetCPinfo' },
  },
  {
    ...product,
    opener: legacy.opentgcpxz,
    given: ['tgcp', 1],
    service: 'WebAPI/api/Common/HDChanpList',
    request: {},
  },
  {
    opener: second.openmCtr019,
    given: [false, '', ''],
    required: '请选择产品！',
    row: '儿科用药',
    data: { cpmc: '儿科用药', cpid: '儿科用药' },
  },
  {
    opener: second.openmCtr020,
    set: 'views_wf2',
    given: [false, '', ''],
    required: '请选择产品！',
    row: '社区医院',
    data: { value: '社区医院', khdwlx: '社区医院' },
  },
])

test('products of one short name are chosen together, also while the filter hides them', async () => {
  const it = await phone()
  it.backend.tables.insert('xs_cp', 'cp_id', { cp_jc: '板蓝根颗粒', cp_gg: '5g*30袋' })
  const heard = openOver(it, 'views', second.opentgcpxz, ['cpsel', 1])
  for (const name of ['六味地黄丸', '板蓝根颗粒']) await screen.getByText(name).first().click()
  await control('cp_jc').fill('感冒')
  await expect.element(screen.getByText('六味地黄丸')).not.toBeInTheDocument()
  await control('done').click()
  const packs = ['200丸', '10g*20袋', '5g*30袋'].map((cp_gg) => expect.objectContaining({ cp_gg }))
  expect(heard).toEqual([{ selectnum: 'cpsel', data: packs }])
})

const marked = () =>
  [...document.querySelectorAll('label:has(:checked) small')].map((note) => note.textContent)

test('a single selection marks every product that it returns', async () => {
  const it = await phone()
  it.backend.tables.insert('xs_cp', 'cp_id', { cp_jc: '板蓝根颗粒', cp_gg: '5g*30袋' })
  const heard = openOver(it, 'views', second.opentgcpxz, ['cpsel', 0])
  await screen.getByText('5g*30袋').click()
  await screen.getByText('200丸').click()
  expect(marked()).toEqual(['200丸'])
  await screen.getByText('5g*30袋').click()
  expect(marked()).toEqual(['10g*20袋', '5g*30袋'])
  await control('done').click()
  expect(heard).toMatchObject([{ data: [{ cp_gg: '10g*20袋' }, { cp_gg: '5g*30袋' }] }])
})

test('a long list shows the first rows that match the filter, which gives up no choice', async () => {
  const it = await phone()
  const executedModel = Array.from({ length: 300 }, (_, at) => ({
    unit_id: at,
    unit_name: `药店${at}号`,
    memo: "'\\\n",
  }))
  it.setResponse('function/salesdata', () => Response.json({ isSucceed: true, executedModel }))
  const heard = openOver(it, 'views', second.openmCtr008, terminal.given)
  for (const number of [49, 99]) {
    await expect.element(screen.getByText(`药店${number}号`)).toBeInTheDocument()
    screen.getByText(`药店${number}号`).element().scrollIntoView()
  }
  await control('unit_name').fill('0号')
  await expect.element(screen.getByText('药店0号')).toBeInViewport()
  await screen.getByText('药店10号').click()
  // Here a choice outlasts the filter that hides it.
  await control('unit_name').fill('诊所')
  await control('done').click()
  expect(heard).toEqual([{ selectnum: 'zdmc', data: [executedModel[10]] }])
})
