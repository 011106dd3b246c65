import { expect, test } from 'vitest'
import {
  addRow,
  choose,
  fill,
  press,
  reply,
  visibleElements,
  submitRow,
  typeInto,
  valueShown,
} from '../../../tests/userActions'
import { phone } from '../../../tests/harness'
import { newest, saveSheet } from '../../../tests/sheets'
import { settled } from '../../../tests/waiting'
import { dismissDialog, shown } from '../../platform/dialogs'
import * as engine from '.'
import { listIn } from './select'
import { parent, probe, probeGrid } from './testing'

const { select } = engine
const answers = (executedModel: object[]) => () => Response.json({ isSucceed: true, executedModel })

/** The texts that a drop-down offers. */
async function offered(name: string) {
  await press(name)
  const [list] = shown.dialogs
  dismissDialog()
  await settled()
  return list?.kind === 'choice' ? list.rows.map(({ text }) => text) : undefined
}

const rows = [
  {
    class_id: 1,
    class_name: '甲',
    employee_id: 7,
    employee_name: '张三',
    pycode: 'zs',
    station_id: 9,
    station_name: '主管',
  },
  {
    class_id: 2,
    class_name: '',
    employee_id: 8,
    employee_name: '李四',
    station_id: 10,
    station_name: '会计',
  },
  {
    class_id: 3,
    class_name: '甲',
    employee_id: 9,
    employee_name: '王五',
    station_id: 11,
    station_name: '司机',
  },
]
const everybody = { StationName: '外部联系人', OP: '<>', MoreInfo: true }
const kind = { class_kind: 'K' }
const where = [{ FieldName: 'a', OP: '=', Value: 1 }]
const of = (source: engine.Source) => select('x', '选项', source)

test.each([
  ['CreateDicDLL', of(engine.CreateDicDLL('K')), 'dictionary/kind', kind, '全部|甲||甲', '3'],
  [
    'CreateDicDLLWithChangeByCKParm',
    of(engine.CreateDicDLLWithChangeByCKParm({ a: 1 })),
    'dictionary/query',
    { a: 1 },
    '全部|甲||甲',
    '甲',
  ],
  ['qel_select2_dic', of(engine.qel_select2_dic('K', true)), 'dictionary/kind', kind, '请选择|甲||甲', '甲'],
  [
    'qel_select2',
    of(engine.qel_select2('t', where, (row) => `第${row.class_id}`, 'class_id', [])),
    'record/list',
    { tablename: 't', SQLQueryFields: where, OrderFields: [] },
    '请选择|第1|第2|第3',
    '3',
  ],
  [
    'create_cuiselect_listquery',
    of(engine.create_cuiselect_listquery({ tablename: 't', display: 'class_name', value: 'class_id' })),
    'record/list',
    { tablename: 't' },
    '请选择|甲|甲',
    '3',
  ],
  [
    'qel_select2_singleField',
    of(engine.qel_select2_singleField('t', where, 'class_name')),
    'record/distinct',
    { tablename: 't', SQLQueryFields: where, DistinctSelectFieldName: 'class_name' },
    '全部|甲|甲',
    '甲',
  ],
  [
    'qel_select2_employee_multiple',
    of(engine.qel_select2_employee_multiple),
    'organisation/names',
    everybody,
    '全部|张三(主管)|李四(会计)|王五(司机)',
    '11',
  ],
  [
    'qel_select2_employee_return_empid',
    of(engine.qel_select2_employee_return_empid),
    'organisation/names',
    everybody,
    '请选择|张三|李四|王五',
    '9',
  ],
  [
    'qel_autocmp_employee',
    engine.qel_autocmp_employee('x', '选项'),
    'organisation/names',
    everybody,
    '请选择|张三zs|李四|王五',
    '9',
  ],
  [
    'qel_buztable_select',
    engine.qel_buztable_select('x', '选项', {
      tableName: 't',
      SQLQueryFields: () => where,
      display: 'class_name',
      value: 'class_id',
    }),
    'record/list',
    { tablename: 't', SQLQueryFields: where },
    '请选择|甲|',
    '2',
  ],
])(
  '%s requests its entries, and the last one is saved with its text',
  async (_, fields, service, request, texts, x) => {
    const it = await phone()
    it.setResponse(service, answers(rows))
    await probe({ fields }, it)
    expect((await offered('x'))?.join('|')).toBe(texts)
    expect(it.bodies(service)).toEqual([request])

    await press('x')
    const [list] = shown.dialogs
    if (list?.kind === 'choice') list.answer(list.rows.length - 1)
    await saveSheet()
    expect(it.backend.tables.rows('oa_plan_ejdkh').at(-1)).toMatchObject({ x, x_mc: texts.split('|').at(-1) })
  },
)

test('a drop-down whose entries were refused shows the error, and retries when it is tapped', async () => {
  const it = await phone()
  it.setResponse('dictionary/kind', 'refuse')
  await probe({ fields: engine.qeldic_select('x', '结算', 'CK|JS') }, it)
  await reply('qeldic_select加载数据错误,服务器拒绝')
  it.setResponse('dictionary/kind', 'answer')
  expect(await offered('x')).toEqual(['请选择', '银行转账', '承兑汇票', '现金'])
})

test('请选择 clears a choice, and a grid sends it as "none"', async () => {
  const it = await probeGrid(engine.qeldic_select('x', '结算', 'CK|JS'))
  await addRow('明细', { x: '现金' })
  await press('修改')
  await choose('x', '请选择')
  expect(valueShown('x')).toBe('')
  await submitRow()
  expect(it.backend.tables.rows('probe')).toMatchObject([{ x: 'none', x_mc: '请选择' }])
})

test('a stored sheet can offer just the entries that it was saved with', async () => {
  const entries = ['甲', '乙', '丙'].map((text, value) => ({ text, value }))
  const fields = select('x', '选项', entries, { multiple: true, load_data_byctrid: true })
  const it = await probe({ fields })
  for (const text of ['丙', '甲']) await choose('x', text)
  await saveSheet()
  await probe({ fields }, it, { ins: newest(it).instanceid })
  await choose('x', '丙')
  expect([valueShown('x'), await offered('x')]).toEqual(['甲', ['丙', '甲']])
})

test('hours and the filter options of a grid need no request', async () => {
  const panes = { options: { a: [{ value: 1, label: '甲' }] } }
  await probe({
    fields: {
      ...of(engine.CreateHoursCtr),
      ...select('y', '范围', engine.datatable_search_select_init('a', panes)),
    },
  })
  expect(await offered('x')).toContain('09:00')
  expect(await offered('y')).toEqual(['全部', '甲'])
})

test('each level of a cascade offers what belongs to the choices above it', async () => {
  const it = await phone()
  const dictionary = [
    '省 1 浙江',
    '省 2 江苏',
    '市 3 杭州 1',
    '市 4 宁波 1',
    '市 5 南京 2',
    '区 6 海曙 4 1',
    '区 7 别处 4 2',
  ]
  const columns = ['class_kind', 'class_id', 'class_name', 'attch_vle1', 'attch_vle2']
  const rowOf = (line: string) => Object.fromEntries(line.split(' ').map((value, at) => [columns[at], value]))
  it.setResponse('dictionary/query', answers(dictionary.map(rowOf)))
  await probe(
    { fields: engine.qel_dicselect_on_select({ a: ['省', '省'], b: ['市', '市'], c: ['区', '区'] }) },
    it,
  )
  expect([await offered('a'), await offered('b')]).toEqual([['全部', '浙江', '江苏'], []])
  await fill({ a: '浙江', b: '宁波' })
  expect([await offered('b'), await offered('c')]).toEqual([['杭州', '宁波'], ['海曙']])
  await fill({ a: '浙江' })
  expect(valueShown('b')).toBe('宁波')
  await fill({ a: '江苏' })
  expect(['b', 'c'].map(valueShown)).toEqual(['南京', ''])
  expect(it.bodies('dictionary/query')).toEqual([{ class_kinds: ['省', '市', '区'] }])
})

const withSecondThoughts = async (name: string) => {
  for (const text of ['现金', '银行转账', '承兑汇票', '银行转账']) await choose(name, text)
}

test('multiple choices are sent as a list with their texts, and a file that a row has is not offered again', async () => {
  const it = await phone()
  const used_not_show = () => it.backend.tables.rows('probe')
  const fields = {
    ...engine.qeldic_select_multi('js', '结算', 'CK|JS'),
    ...engine.qel_fileinfo_select('fj', '附件', { form_type: '合同', used_not_show }),
    note: engine.qel_json_editor('说明'),
  }
  await probeGrid(fields, {}, it)
  const owner = { form_id: String(newest(it).buzpkid), form_type: '合同', file_clienttype: 2 }
  const [file] = ['甲.pdf', '乙.pdf'].map((name) => it.backend.files.keep(new Blob(), name, owner))
  await addRow('明细', { js: withSecondThoughts, fj: '甲.pdf', note: 'a"b' })
  expect(it.bodies('grid/write')).toMatchObject([
    {
      'data[0][js][1]': String(it.backend.tables.find('pub_class', 'class_name', '承兑汇票')?.class_id),
      'data[0][fj][0]': String(file?.file_id),
      'data[0][note]': '"a\\"b"',
      'additionFields[0][fieldValue]': '现金,承兑汇票',
      'additionFields[1][fieldValue]': '甲.pdf',
    },
  ])
  await press('新增')
  expect(await offered('fj')).toEqual(['乙.pdf'])
})

test('a chosen file replaces the word for none, and one whose name holds a comma can be deselected', async () => {
  const it = await phone()
  await probeGrid(
    { ...engine.qel_fileinfo_select('fj', '附件', { form_type: '合同' }), bz: engine.text('备注') },
    {},
    it,
  )
  const owner = { form_id: String(newest(it).buzpkid), form_type: '合同', file_clienttype: 2 }
  const [, file] = ['甲,一.pdf', '乙.pdf'].map((name) => it.backend.files.keep(new Blob(), name, owner))
  await addRow('明细', { bz: '甲' })
  const [stored] = it.backend.tables.rows('probe')
  Object.assign(stored!, { fj: '无', fj_mc: '' })
  await press('刷新')
  await press('修改')
  await fill({ bz: '乙' })
  await submitRow()
  expect(stored).toMatchObject({ bz: '乙', fj: '无' })

  await press('修改')
  for (const text of ['甲,一.pdf', '乙.pdf', '甲,一.pdf']) await choose('fj', text)
  await submitRow()
  expect(stored).toMatchObject({ fj: `["${file!.file_id}"]`, fj_mc: '乙.pdf' })
})

test.each(['[3, 5]', '["3","5"]', '3,5,'])('%s holds the choices 3 and 5', (stored) => {
  expect(listIn(stored)).toEqual(['3', '5'])
})

test('a long list is narrowed by what is typed', async () => {
  await probe({ fields: of(engine.qel_select2_employee_return_empid) })
  await press('x')
  typeInto(visibleElements('[role=dialog] input')[0] as HTMLInputElement, '王建')
  await settled()
  expect(visibleElements('[role=dialog] button').map(({ innerText }) => innerText)).toEqual([
    '王建国',
    '取消',
  ])
  await press('王建国')
  expect(valueShown('x')).toBe('王建国')
})

test('the value of a plain drop-down is sent without its text', async () => {
  const it = await phone()
  it.setResponse('dictionary/kind', answers(rows))
  await probeGrid({ x: engine.updateEdiotrField('选项', 'K') }, {}, it)
  await addRow('明细', { x: '甲' })
  expect(it.backend.tables.rows('probe')).toEqual([
    { x: '1', probe_id: expect.any(Number), [parent]: newest(it).buzpkid },
  ])
})
