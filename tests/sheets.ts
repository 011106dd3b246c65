import { expect, vi } from 'vitest'
import { waiting } from '../backend/server/workflow/instance'
import { queryRow, todoRow } from '../backend/server/workflow/views'
import { stack } from '../src/pages/pages'
import { shown } from '../src/platform/dialogs'
import { openFlow } from '../src/shell/openFlow'
import { press, reply, visibleElements } from './userActions'
import { phone, type Phone } from './harness'
import { settled, until } from './waiting'

/** User actions on grid sheets. */

export const newest = ({ backend }: Phone) => backend.flows.views.instances.at(-1)!

/** A page from which flows are opened. */
function list(it: Phone) {
  stack.splice(0)
  return it.open('jqviews/somewhere')
}

/** Opens a new sheet as the start menu does. */
export async function begin(page: string, given?: Phone) {
  const it = given ?? (await phone())
  const { id } = it.backend.versions.find(({ mobile_start_viewname }) => mobile_start_viewname === page)!
  await openFlow(list(it), { flow_versionid: id, mobile_start_viewname: page }, 'startMenu')
  await ready()
  return it
}

const ready = async () => {
  await until(
    () => visibleElements('[role=tab]').length,
    () => 'The sheet has not opened',
  )
  await settled()
}

/** Opens the newest sheet from its current handler's to-do list, or from the query list of `account`. */
export async function reopen(it: Phone, account?: string) {
  const sheet = newest(it)
  const [task] = waiting(sheet)
  await it.signIn(account ?? task!.person.employee_no)
  await openFlow(list(it), account ? queryRow(sheet) : todoRow(sheet, task!), 'handle')
  await ready()
}

/** Taps the row of a list that holds a text. */
export async function tick(text: string) {
  const row = await until(
    () => visibleElements('label').find((label) => label.textContent.includes(text)),
    () => `There is no row ${text}`,
  )
  if (!row.querySelector(':checked')) row.click()
  await settled()
}

/** A value for `fill` that is picked on a grid picker. */
export const terminal = (text: string) => async (name: string) => {
  await press(`ctr_${name}_search`)
  await tick(text)
}

export async function saveSheet() {
  shown.toast = ''
  await press('btnStartFlow')
  await expect.poll(() => shown.toast).toContain('成功')
}

export async function confirmStep() {
  await press(
    visibleElements('#flowProcess_rollback_ok').length ? 'flowProcess_rollback_ok' : 'flowProcess_ok',
  )
  await reply('您确定执行此操作吗?', '是')
}

/** Takes a step, after which the sheet and the step page are closed. */
export async function step(button: string, ...people: string[]) {
  await press(button)
  for (const name of people) await tick(name)
  await confirmStep()
  await expect.poll(() => stack.length).toBe(1)
}

/** Sets the files that the next file dialog returns. */
export function willPick(...files: File[]) {
  const click = vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (
    this: HTMLInputElement,
  ) {
    const picked = new DataTransfer()
    for (const file of files) picked.items.add(file)
    this.files = picked.files
    this.dispatchEvent(new Event('change'))
    click.mockRestore()
  })
}

/** The validation errors shown, by field. */
export const marks = () =>
  Object.fromEntries(
    visibleElements('[data-field] [role=alert]').map((mark) => [
      mark.closest<HTMLElement>('[data-field]')?.dataset.field,
      mark.textContent,
    ]),
  )
