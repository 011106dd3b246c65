/*
 * Checks the budget pickers of both server generations. `testChoices` runs a table of cases, each
 * naming an opener, its arguments, the request it should send and the row it should hand back. The
 * later tests go through longer dialogues with `openOver`, whose returned list collects what the
 * opening page hears. The expected ids are read from a backend created here, so they fit only
 * while the app under test is served the same rows.
 */
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { createBackend } from '../../../backend'
import { answer, button, control, phone } from '../../../tests/harness'
import { call, openOver, query, testChoices } from '../../../tests/pickers'
import { commonOpeners as legacy, newcommonOpeners as second } from '../../core/navigation/pickerOpeners'

const anyId = expect.any(Number)
const { tables } = createBackend()
const [period] = tables.rows('cw_period')
const [budget] = tables.rows('getbudgetdepts')
const sales = tables.find('getbudgetdepts', 'budget_dep_name', '浙江省区')
const cw_period_id = period?.cw_period_id
const cw_budget_id = budget?.cw_budget_id

const department = {
  required: '请选择部门！',
  row: '财务部',
  data: { cw_budget_id: anyId, budget_dep_name: '财务部', budgetAmount: anyId },
}
/**
 * The two page sets send the same query and differ only in the name of the number type, 'integer'
 * or 'int'.
 */
const departmentsIn = (set: string, type: string) => ({
  ...department,
  opener: second.openfeeDept,
  set,
  given: ['depselect', cw_period_id],
  service: 'record/list',
  request: query(
    'getbudgetdepts',
    ['cw_period_id', '=', cw_period_id, type],
    ['budget_status', '=', 1, type],
  ),
})
/**
 * The amounts belong together: 4800 less 4320 used and 480 applied for leaves 0 to apply for.
 * Changed sample rows should keep that sum.
 */
const line = {
  typed: { km_name: '招待' },
  required: '请选择科目！',
  row: '招待费',
  data: {
    cw_budget_dtl_id: anyId,
    km_name: '招待费',
    km_je: 4800,
    fact_use_je: 4320,
    apply_no_use_je: 480,
    can_apply_je: 0,
  },
}

// The travel flag is given as 1 in the `views` case but is missing from its request, while
// `views_wf2` sends its 0 as `travel_flag`. In the account case the number is left empty and still
// goes out as a condition.
testChoices([
  departmentsIn('views', 'integer'),
  departmentsIn('views_wf2', 'int'),
  {
    ...department,
    opener: legacy.openmFYDept,
    given: [cw_period_id, 'fybm', 0],
    typed: { budget_dep_name: '财务' },
    service: 'WebAPI/api/Common/GetCWBM',
    request: { budget_dep_name: '财务', cw_period_id },
  },
  {
    ...line,
    opener: second.openfeeKMMX,
    given: ['kmmxselect', cw_budget_id, 1],
    service: 'function/list',
    request: call('getcwbudgetdtlcanuseinfo', [
      ['in_cw_budget_id', 'int', cw_budget_id],
      ['in_km_name', 'varchar', '招待'],
    ]),
  },
  {
    ...line,
    opener: second.openfeeKMMX,
    set: 'views_wf2',
    given: ['kmmxselect', cw_budget_id, 0],
    service: 'record/list',
    request: query(
      'cw_budget_dtl',
      ['cw_budget_id', '=', cw_budget_id, 'int'],
      ['travel_flag', '=', 0, 'int'],
      ['km_name', 'Contains', '招待', 'varchar'],
    ),
  },
  {
    ...line,
    opener: legacy.openmFYKMMX,
    given: [cw_budget_id, 'edit', 0],
    service: 'WebAPI/api/feeCommon/GetKMMX',
    request: { budget_dep_name: '招待', cw_budget_id },
  },
  {
    opener: second.openkhyhsel,
    given: [0, 1],
    typed: { bank_kh_name: '陈晓雯' },
    service: 'record/list',
    request: query(
      'pub_employee_pay',
      ['bank_kh_name', 'Contains', '陈晓雯', 'varchar'],
      ['bank_kh_no', 'Contains', '', 'varchar'],
    ),
    required: '请选择人员！',
    row: '中国工商银行杭州高新支行',
    data: { bank_kh_name: '陈晓雯', bank_name: '中国工商银行杭州高新支行', bank_kh_no: expect.any(String) },
  },
])

/**
 * Opens the department list from the budget line page and marks a row. The choice counts only once
 * the caller taps `done`; 返回 drops it.
 */
async function tapDepartment(name: string) {
  await control('depselect').click()
  await screen.getByText(name).click()
}

test('a budget line is found by a period and a department that are chosen with it', async () => {
  const it = await phone()
  const heard = openOver(it, 'views', second.openfeeKMMX2, [false, '', ''])
  await control('seach').click()
  await answer('请选择周期')
  await control('cwpicker').click()
  await button(String(period?.period_name)).click()
  await control('seach').click()
  await answer('请选择部门')
  // Just one list request has gone out by now, although search was tapped twice.
  expect(it.bodies('record/list')).toHaveLength(1)

  // Confirming a department loads its lines without another tap on search.
  await tapDepartment('浙江省区')
  await control('done').click()
  await screen.getByText('陈列费').click()
  await tapDepartment('财务部')
  await button('返回').click()
  // Leaving the department list without confirming keeps both the lines and the line chosen among
  // them.
  await expect.element(screen.getByRole('radio', { name: '陈列费' })).toBeChecked()

  // The first `done` confirms the new department, which clears the chosen line. The second one
  // belongs to the page itself and is therefore refused.
  await tapDepartment('财务部')
  await control('done').click()
  await control('done').click()
  await answer('请选择科目！')
  await screen.getByText('培训费').click()
  await control('done').click()
  const finance = tables.find('getbudgetdepts', 'budget_dep_name', '财务部')
  const data = [expect.objectContaining({ km_name: '培训费' })]
  expect(heard).toEqual([{ cw_budget_id: finance?.cw_budget_id, cw_budget_name: '财务部', data }])
})

// Both halves choose 陈列费 and then filter by 会议, which hides it. With a single choice, `done` then
// finds nothing selected; with several, the hidden line is handed back beside the visible one.
test('a single choice that the filter hides is given up; several stay', async () => {
  const it = await phone()
  const one = openOver(it, 'views', second.openfeeKMMX, [false, sales?.cw_budget_id])
  await screen.getByText('陈列费').click()
  await control('km_name').fill('会议')
  await control('done').click()
  await answer('请选择科目！')
  await screen.getByText('会议费').click()
  await control('done').click()
  expect(one).toMatchObject([{ data: [{ km_name: '会议费' }] }])

  const several = openOver(it, 'views', second.openfeeKMMX, [true, sales?.cw_budget_id])
  await screen.getByText('陈列费').click()
  await control('km_name').fill('会议')
  await screen.getByText('会议费').click()
  await control('done').click()
  expect(several).toMatchObject([{ data: [{ km_name: '陈列费' }, { km_name: '会议费' }] }])
})

// Typing filters the loaded rows as long as the new text contains the last searched one. After a
// search for 招待, the text 招待会 can be judged from those rows, but 会议 could match lines that the
// server left out, so the page asks for a new search. The second text covers a search that finds
// no line.
test.each(['招待', '没有的科目'])(
  'after a search for %s, a text that it left out asks for another search',
  async (text) => {
    openOver(await phone(), 'views', second.openfeeKMMX, [false, sales?.cw_budget_id])
    await control('km_name').fill('没有')
    await expect.element(screen.getByText('没有找到')).toBeVisible()
    await control('km_name').fill(text)
    await control('seach').click()
    await control('km_name').fill(`${text}会`)
    await expect.element(screen.getByText('没有找到')).toBeVisible()
    await control('km_name').fill('会议')
    await expect.element(screen.getByText('请先搜索')).toBeVisible()
    await control('seach').click()
    await expect.element(screen.getByText('会议费')).toBeVisible()
  },
)
