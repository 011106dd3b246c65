import { expect, test } from 'vitest'
import { fill, press, reply, screenText, visibleElements } from '../../../tests/userActions'
import { phone } from '../../../tests/harness'
import { tick } from '../../../tests/sheets'
import { stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'

async function open(picker: string, extras = {}) {
  const it = await phone()
  const heard: unknown[] = []
  const opener = it.open('jqviews/somewhere')
  opener.answers.hears = (text) => heard.push(JSON.parse(text))
  opener.open(`../jqselector/${picker}`, { title: '标题', initSearchFunc: 'hears', ...extras })
  return { it, heard }
}

test.each([
  ['kaw_zdxz_ntrc_selector', 'getsalesmanterminalinfobyzj'],
  ['kaw_zdxz_selector', 'getsalesmanterminalinfobyzj1'],
])('%s returns the whole row on the first tap', async (picker, FuncName) => {
  const { it, heard } = await open(picker)
  await fill({ unit_name: '武林' })
  expect(visibleElements('label:has([type=radio])')).toHaveLength(1)
  await tick('武林')
  expect(heard).toEqual([it.backend.tables.find('xs_unit', 'unit_name', '百姓缘大药房武林店')])
  expect(stack).toHaveLength(1)
  expect(it.bodies('function/salesdata')).toEqual([
    {
      FuncName,
      FucParms: [
        { FieldName: 'in_salesman_id', DBType: 'int', FieldValue: it.backend.people[0]?.station_id },
        { FieldName: 'in_py', DBType: 'varchar', FieldValue: '' },
        { FieldName: 'in_flag', DBType: 'int', FieldValue: 1 },
      ],
    },
  ])
})

test('several terminals are returned in list order', async () => {
  const { heard } = await open('kaw_zdxz_ntrc_selector', { muliCheck: true })
  await tick('同春药店')
  await tick('滨江区人民医院')
  await press('确定')
  expect(heard).toMatchObject([[{ unit_name: '滨江区人民医院' }, { unit_name: '同春药店' }]])
})

test('employees load eight at a time, are sorted and searched by the server, and one must be chosen', async () => {
  const { it, heard } = await open('kaw_emp_selector')
  await press('加载更多')
  expect(it.bodies('grid/read').at(-1)).toMatchObject({
    tableName: 'pub_employee_view',
    start: '8',
    length: '8',
  })
  expect(visibleElements('[type=radio]')).toHaveLength(16)
  await tick('陈晓雯')
  it.setResponse('grid/read', 'lose')
  await press('工号')
  await reply('错误')
  expect(visibleElements(':checked')).toHaveLength(1)
  it.setResponse('grid/read', 'answer')
  await press('工号')
  expect(screenText()).not.toContain('A001')
  await press('选择')
  expect(shown.toast).toBe('请选择一行数据')

  await fill({ employee_name: '李静' })
  await press('查询')
  await tick('A007')
  await press('选择')
  expect(heard).toEqual([it.backend.people[6]])
})
