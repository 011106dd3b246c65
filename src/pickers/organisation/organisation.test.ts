/*
 * Opens the pickers through the same opener functions that pages use, then checks the request that
 * is sent and the data that comes back. Constants and small builders hold the parts that several
 * cases share; the table passed to testChoices spreads them and overrides what differs. The
 * separate tests below cover what the table does not: failed and empty searches, a very long
 * department list, the initial legacy filter and a read-only page.
 */
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { createBackend } from '../../../backend'
import { answer, button, control, phone } from '../../../tests/harness'
import { call, openOver, query, testChoices, type Parameter } from '../../../tests/pickers'
import {
  commonOpeners as legacy,
  newcommonOpeners as second,
  type Opener,
} from '../../core/navigation/pickerOpeners'

const anything = expect.anything()

/**
 * Only the request depends on FuncName; the typed surname and the expected person stay the same
 * for each function.
 */
const employees = (FuncName: string) => ({
  typed: { in_employee_name: '周' },
  service: 'function/list',
  request: call(FuncName, [['in_zj', 'varchar', '周']]),
  required: '请选择人员！',
  row: '周敏 A003',
  data: { employee_name: '周敏', dep_name: '浙江省区', dep_station_name: '浙江省区经理' },
})

/**
 * The id is read from the sample data instead of being written out here. The default object keeps
 * the destructuring from throwing if the list of people is empty.
 */
const [{ employee_id } = { employee_id: 0 }] = createBackend().people
/**
 * The same id appears twice on purpose: it is given to the opener and must come back as the filter
 * of the record query.
 */
const relatives = {
  given: ['znmc', 0, employee_id],
  service: 'record/list',
  request: query('oa_employee_family', ['employee_id', '=', employee_id, 'int']),
  required: '请选择人员！',
  row: '张子涵 子女',
  data: { name: '张子涵', man_gj: '中国', jl_id_card: anything, borth_date: anything },
}

/**
 * Holds what the post pickers have in common. Opener, service and request are left to the cases,
 * because the pickers send the same choices in different forms.
 */
const managers = {
  types: { depttype: '销售部门', zhiwuType: '大区经理' },
  typed: { in_zj: '杭州' },
  required: '请选择岗位！',
  row: '杭州大区经理(王建国)',
  data: { dep_station_memo: '浙江省区 杭州大区经理(王建国)', dep_station_id: anything },
}
/**
 * Builds the parameters in the order the request must have. The type names are arguments because
 * pickers differ: mCtr003 declares integer and varchar, mCtr004 int and varchar, and bkhrgw marks
 * every parameter as text. The department type differs too: XS for the first two, but the name
 * 销售部门 for bkhrgw.
 */
const managersBy = (number: string, text: string, departmentType: string): Parameter[] => [
  ['in_dep_id', number, '0'],
  ['in_zj_flag', number, 1],
  ['in_zj', text, '杭州'],
  ['in_dep_lx', text, departmentType],
  ['in_station_lx', text, '大区经理'],
  ['in_select_depstationid', text, ''],
  ['in_num', number, '5'],
]
/**
 * The legacy service takes a plain object instead of typed parameters, and the department type by
 * name. The case for openmbzdGwInfo extends this request with ZWTypeNo, which only that page adds.
 */
const legacyManagers = {
  ...managers,
  service: 'WebAPI/api/Common/GetDepStationSelect1',
  request: { in_dep_lx: '销售部门', in_dep_id: anything, in_station_lx: '大区经理', in_zj: '杭州' },
}

/**
 * Gives the defaults of the period pickers. Cases with another prompt, row or argument spread the
 * result and replace those keys.
 */
const periods = (opener: Opener, service: string, FuncName: string) => ({
  opener,
  given: ['period_xzbtn'],
  service,
  request: call(FuncName),
  required: '请选择考核周期！',
  row: '季度',
  data: { period_id: anything, period_name: anything, period_lx: anything },
})

// In a case that spreads a constant, later keys win, so overrides must follow the spread. The
// legacy Queryemployee case, for example, can pass an empty function name because its own request
// replaces the one built from it.
testChoices([
  { ...employees('getleaveemployeeselectinfo'), opener: second.Queryemployee, given: ['ryxm'] },
  {
    ...employees('getleaveemployeeselectinfo'),
    opener: second.Queryemployee1,
    set: 'views_wf2',
    given: ['ryxm1'],
  },
  { ...employees('getryselectnew'), opener: second.Queryemployeenew, given: ['ryxm'] },
  {
    ...employees(''),
    opener: legacy.Queryemployee,
    given: ['ryxm'],
    service: 'WebAPI/api/Common/Getemployee',
    request: { in_employee_name: '周' },
  },
  {
    opener: legacy.openmMSPG,
    given: ['mspg', 0],
    typed: { name: '林', phone: '139' },
    service: 'WebAPI/api/Common/GetMSPGList',
    request: { employee_name: '林', mobile_phone: '139' },
    required: '请选择面试评估！',
    row: '林晓彤',
    data: { employee_name: '林晓彤', pub_employee_recuit_id: anything },
  },
  {
    opener: legacy.openmMSRY,
    set: 'views_wf2',
    given: ['msry', 0],
    service: 'WebAPI/api/Common/GetMSRYList',
    request: { employee_name: '', mobile_phone: '' },
    required: '请选择人员！',
    row: '徐志远',
    data: { employee_name: '徐志远', pub_employee_recuit_id: anything },
  },
  { ...relatives, opener: second.openmfamilysel },
  { ...relatives, opener: second.openmfamilysel2, set: 'views_wf2' },
  {
    opener: second.openmDept,
    given: ['', '', false],
    typed: { in_dep_name: '省区' },
    service: 'function/list2',
    request: call('GetDepSelectByZJ', [['in_dep_name', 'varchar', '省区']]),
    required: '请选择部门！',
    row: '江苏省区',
    data: { dep_name: '江苏省区', dep_id: anything },
  },
  {
    opener: legacy.openmDept,
    given: ['', 'depselect', 0],
    service: 'WebAPI/api/Common/GetDepSelectByZJ',
    request: { in_dep_name: '' },
    required: '请选择部门！',
    row: '财务部',
    data: { dep_name: '财务部', dep_id: anything },
  },
  {
    opener: second.opensbjnd,
    given: ['', '', false],
    typed: { qy: '华东', cs: '宁波市' },
    service: 'record/list',
    request: query('oa_social', ['sq', 'in', '华东', 'varchar'], ['city', 'in', '宁波市', 'varchar']),
    required: '请选择部门！',
    row: '浙江省 宁波市',
    data: { province: '浙江省', city: '宁波市' },
  },
  {
    opener: legacy.openmLYGW,
    given: ['lygw', 0],
    typed: { dep_station_memo: '会计' },
    service: 'WebAPI/api/Common/GetLYGWList',
    request: { dep_station_memo: '会计' },
    required: '请选择岗位！',
    row: '财务部 会计(杨帆)',
    data: { dep_station_memo: '财务部 会计(杨帆)', dep_station_id: anything },
  },
  {
    ...managers,
    opener: second.openmCtr003,
    given: ['bkhr_gwbtn'],
    service: 'function/list2',
    request: call('GetDepStationSelect3', [
      ...managersBy('integer', 'varchar', 'XS'),
      ['in_dep_name', 'text', ''],
    ]),
    data: { ...managers.data, dep_name: '浙江省区', dep_id: anything },
  },
  {
    ...managers,
    opener: second.openmCtr004,
    set: 'views_wf2',
    given: ['bxfrbtn'],
    service: 'function/list2',
    request: call('getdepstationselect1', managersBy('int', 'varchar', 'XS'), 'getclassinfo'),
  },
  {
    ...managers,
    opener: second.openmbzdGwInfo,
    given: ['bkhr_gwbtn'],
    service: 'function/list2',
    request: call('getdepstationselect1', managersBy('text', 'text', '销售部门'), 'getclassinfo'),
  },
  { ...legacyManagers, opener: legacy.openmCtr004, given: ['swdb'] },
  {
    ...legacyManagers,
    opener: legacy.openmbzdGwInfo,
    given: ['bkhr_gwbtn'],
    request: { ...legacyManagers.request, ZWTypeNo: anything },
  },
  {
    opener: second.openmCtr005,
    given: ['month', 0],
    service: 'function/salesdata',
    request: call('getcursellmonth', [['in_flag', 'integer', 14]]),
    required: '请选择销售月份！',
    row: `${new Date().getFullYear()}年`,
    data: { month_text: anything, month_date: anything },
  },
  {
    ...periods(second.openCurPeriodInfo, 'function/list2', 'GetCurPubPeriodInfo'),
    required: '请选择工作期间！',
  },
  {
    ...periods(second.openCurPeriodInfo1, 'function/list2', 'GetCurPubPeriodInfo1'),
    required: '请选择工作期间！',
    row: '月绩效检查表',
  },
  periods(second.openkhPeriodInfo, 'function/list', 'getcurkhperiodinfo'),
  {
    ...periods(second.openmbjhPeriodInfo, 'function/list2', 'GetCurPubPeriodInfo2'),
    given: ['A001', 'period_xzbtn'],
  },
  periods(second.openmbzdPeriodInfo, 'function/list', 'getcurmbzlperiodinfo'),
  { ...periods(second.openmbzdPeriodInfo, 'function/list', 'getcurmbzlperiodinfo'), set: 'views_wf2' },
  {
    ...periods(second.openmbpgPeriodInfo, 'function/list2', ''),
    given: ['A001', 'period_xzbtn'],
    request: call('getmykhbyemployeeno', [['in_employee_no', 'varchar', 'A001']]),
    data: { oa_hr_mbzl_id: anything, plan_period_id: anything, kh_man: '王建国', mb_class: anything },
  },
  {
    opener: second.openmpgxInfo,
    given: ['bkhr_gwbtn'],
    service: 'record/list',
    request: query('pub_kh_item_2022'),
    required: '请选择考核指标！',
    row: '回款率',
    data: { kh_item_name: '回款率', kh_item_2022_id: anything, item_qz: 20, kh_dw: '%', item_code: anything },
  },
])

// Runs once with a request that the server refuses and once with one that is lost, since the page
// reports the two differently.
test.each(['refuse', 'lose'] as const)(
  'a failed search (%s) keeps the previous results and their selection',
  async (failure) => {
    const it = await phone()
    const heard = openOver(it, 'views', second.Queryemployee, ['ryxm'])
    await expect.element(control('in_employee_name')).toHaveFocus()
    await control('seach').click()
    await expect.element(screen.getByText('请输入姓名后搜索')).toBeVisible()
    // The search with empty text must show the hint without sending anything. This has to be
    // checked before 周 is submitted, because that search calls the same service.
    expect(it.bodies('function/list')).toEqual([])
    await control('in_employee_name').fill('周')
    await control('seach').click()
    await screen.getByText('周敏').click()
    // The failure is set only now, so that the first search succeeds and leaves a selected row
    // that the second could wrongly clear.
    it.setResponse('function/list', failure)
    await control('in_employee_name').fill('吴')
    await control('seach').click()
    // A refusal shows a message that has to be answered before the test goes on; a lost request
    // shows a status element instead.
    if (failure === 'refuse') await answer('服务器拒绝')
    else await expect.element(screen.getByRole('status')).toBeVisible()
    // The input now reads 吴, yet the row found with 周 must still be listed and checked.
    await expect.element(screen.getByLabelText('周敏')).toBeChecked()
    await control('done').click()
    // Confirming after the failure must hand the opener the selection made before it.
    expect(heard).toMatchObject([{ data: [{ employee_name: '周敏' }] }])
  },
)

// The name matches nobody, so the page must say that the search found nothing.
test('a search without a match does not say that there is nothing to choose', async () => {
  openOver(await phone(), 'views', second.Queryemployee, ['ry'])
  await control('in_employee_name').fill('无此人')
  await control('seach').click()
  await expect.element(screen.getByText('没有找到')).toBeVisible()
})

// The departments load normally and only the request for people is refused.
test('a rejected request for employees is not shown as an empty department', async () => {
  const it = await phone()
  openOver(it, 'views', second.openNewEemployeeSel, ['fffwbtn'])
  it.setResponse('organisation/employees', 'refuse')
  await screen.getByText('财务部').click()
  // This click is the actual check: it fails if the page offers no retry button.
  await button('重试').click()
})

// The ids run from 0 to 5999, so opening the last tab must request the people of department 5999.
test('the last of thousands of departments can be opened', async () => {
  const it = await phone()
  const executedModel = Array.from({ length: 6000 }, (_, dep_id) => ({ dep_id, dep_name: `部门${dep_id}` }))
  it.setResponse('organisation/departments', () => Response.json({ isSucceed: true, executedModel }))
  openOver(it, 'views', second.openNewEemployeeSel, ['fffwbtn'])
  await screen.getByCSS('[role=tab]:last-child').click()
  // The request follows the click asynchronously, hence the polling. Comparing the whole list also
  // proves that no other department's people were requested.
  await expect.poll(() => it.bodies('organisation/employees')).toEqual([{ dep_id: 5999 }])
})

// Nothing is typed or chosen here: the post type in the request comes from the picker's startsWith
// option, while the other criteria keep their initial values.
test("the legacy post picker starts with the firm's representatives", async () => {
  const it = await phone()
  openOver(it, 'views', legacy.openmCtr004, ['swdb'])
  await expect.element(screen.getByText('商务部 华东商务代表(姜海燕)')).toBeVisible()
  // Exactly one request is expected, so an unfiltered fetch before the filtered one would fail the
  // test.
  expect(it.bodies('WebAPI/api/Common/GetDepStationSelect1')).toEqual([
    { in_dep_lx: '', in_dep_id: '0', in_station_lx: '商务代表', in_zj: '' },
  ])
})

// Covers both page sets: views with a candidate taken from the backend's own table, and views_wf2
// with id 1, for which the server must report that no record exists.
test("a candidate's file is shown read-only", async () => {
  const it = await phone()
  const [candidate] = it.backend.tables.rows('pub_employee_recuit')
  const { pub_employee_recuit_id } = candidate!
  it.open('views/select/hr_docinfo', { pub_employee_recuit_id })
  await expect.element(screen.getByText('浙江绍兴')).toBeVisible()
  expect(it.bodies('WebAPI/api/Common/GetEmployeeRecuitInfo')).toEqual([{ pub_employee_recuit_id }])
  it.open('views_wf2/select/hr_docinfo', { pub_employee_recuit_id: 1 })
  await answer('没有 pub_employee_recuit_id 为 1 的记录')
})
