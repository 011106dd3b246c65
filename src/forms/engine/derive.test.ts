/*
 * Follows a total derived from a list's rows through saving, reopening and sending on, against a
 * backend that can lose answers or hold an unreadable amount. In both of those cases the stored
 * total must survive.
 */
import { expect, test } from 'vitest'
import * as user from '../../../tests/forms'
import { phone } from '../../../tests/harness'
import { toDoExtras } from '../../../tests/requests'
import { sumOf } from '../../core/utils/money'
import { setPageSource, stack } from '../../pages/pages'
import { viewOf } from '../../registry'
import { display, number, recordRows, requestForm, rowList } from '.'

const lines = rowList({
  title: '明细',
  table: 'probe',
  fields: { je: number('金额') },
  store: recordRows({ parent: 'oa_hr_out_id' }),
})
const form = requestForm({
  title: '试验',
  table: 'oa_hr_out',
  fields: { sum_je: display('合计', { initial: 0 }) },
  lists: { lines },
  // The check on the name limits the sum to changes of the rows; a change to another field leaves
  // the total alone.
  derive({ record, lists }, name) {
    if (name === 'lines') record.sum_je = sumOf(...lists.lines.items.value.map(({ je }) => je))
  },
  pages: { Apply: {} },
})

test('a total follows its rows, and is saved before the next step', async () => {
  const it = await phone()
  const total = () => it.backend.tables.rows('oa_hr_out').at(-1)!.sum_je
  // Only the probe path is redirected; other pages still come from the registry.
  setPageSource(async (path) => (path === 'views/probe/Apply' ? form['views/*/Apply'] : viewOf(path)))
  it.open('views/probe/Apply', { flow_versionid: 101 })
  await user.save()
  // The save of the record stores the open row, too.
  await user.openTab('明细')
  await user.press('新增')
  await user.fill({ je: '0.1' })
  await user.openTab('基本信息')
  await user.save()
  expect(total()).toBe(0.1)

  // While the rows are unknown, the total stays as it is.
  it.setResponse('record/list', 'lose')
  // Emptying the stack makes the request open afresh, so its rows are requested while their answer
  // gets lost.
  stack.splice(0)
  it.open('views/probe/Apply', toDoExtras(it.backend, it.backend.flows.views.instances.at(-1)!))
  await user.settled()
  expect(user.valueShown('sum_je')).toBe('0.1')
  it.setResponse('record/list', 'answer')
  await user.addRow('明细', { je: '0.2' })
  await user.sendOn()
  // Plain addition of 0.1 and 0.2 gives 0.30000000000000004, so this also checks that sumOf adds
  // decimals exactly.
  expect(total()).toBe(0.3)

  // So it does while a row can't be read.
  it.backend.tables.rows('probe')[0]!.je = '约2元'
  await user.openAsHandler(it, 'views/qelwcsq/Apply', 'probe/Apply')
  expect(user.valueShown('sum_je')).toBe('0.3')
})
