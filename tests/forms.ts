import { describe, expect, test } from 'vitest'
import { flow_attach_savetype } from '../backend/server/workflow/versions'
import { waiting } from '../backend/server/workflow/instance'
import { stack, type Extras } from '../src/pages/pages'
import { viewOf } from '../src/registry'
import { asReceived, isWrite, resolved, updated } from './expectedRequests'
import * as user from './userActions'
import { phone, type Phone, type Sent } from './harness'
import { flowOf, toDoExtras } from './requests'
import { settled } from './waiting'

/** Helpers for form tests. See `src/forms/attendance/saves.test.ts` for examples. */
export * from './expectedRequests'
export * from './userActions'
export { here, sensors } from './sensors'
export { settled } from './waiting'

/** One save, of the record or under a tab. */
interface SaveStep {
  /** Fill every field, each with a value of its own: one that stays empty can be lost unnoticed. */
  input: user.Values
  /** The name or label of the button, where it isn't the usual one. */
  button?: string
  /** All expected write requests, in order. */
  expected: Sent | Sent[]
  /** Overrides or adds to the values that the approver must see; false skips one. */
  expectedText?: Record<string, string | false>
}

/** A row that is added (`addRow: tab`), one that is changed (`editRow: [tab, its text]`), or fields under a `tab` of their own. */
type TabStep = SaveStep &
  ({ addRow: string } | { editRow: readonly [tab: string, row: string] } | { tab: string })

type Action = (it: Phone) => unknown

export interface Entry extends SaveStep {
  /** Who fills in the form, where it isn't the first demo account. */
  account?: string
  /** Sets up the demo server before the page opens. */
  given?: Action
  /** Page extras in addition to those of its flow. */
  extras?: Extras
  /** What a second save writes. A record that started a flow is expected to update its table; false leaves that out. */
  secondSave?: Sent | Sent[] | false
  /** What the user does after the first save. */
  steps?: readonly (TabStep | Action)[]
  /** Submits the request, by default with 下一步 to the first person offered; false if saving submits it. */
  submit?: Action | false
  /** For a record without a flow: the page and extras that reopen it. */
  reopen?: readonly [page: string, extras: Extras]
}

/** Opens a form for a new request of its flow. */
export async function openNew(it: Phone, path: string, extras: Extras = {}) {
  const flow = flowOf(it.backend, path)
  const start = flow && !flow.isLegacy && { flow_versionid: flow.version.id, flow_attach_savetype }
  const page = it.open(path, { ...start, ...extras })
  await settled()
  return page
}

/** Opens the newest request of a form as its current handler, by default on the page for approvers. */
export async function openAsHandler(it: Phone, path: string, page?: string) {
  const { flows, version, approves } = flowOf(it.backend, path)!
  const instance = flows.instances.findLast((instance) => instance.version.folder === version.folder)!
  await it.signIn(waiting(instance)[0]!.person.employee_no)
  stack.splice(0)
  it.open(`${path.split('/')[0]}/${page ?? approves}`, toDoExtras(it.backend, instance))
  await settled()
  return instance
}

/** Runs an action and compares all write requests that it sends. */
export async function expectWrites(it: Phone, expected: Sent | Sent[], action: () => Promise<unknown>) {
  const scene = { it, set: stack.at(-1)?.set ?? '' }
  const writes = resolved([expected].flat(), 'before', scene)
  const from = it.sent.length
  await action()
  const others = new Set(writes.filter((sent) => !isWrite(sent)).map(({ service }) => service))
  const counts = (sent: Sent) => isWrite(sent) || others.has(sent.service)
  expect(it.sent.slice(from).filter(counts).map(asReceived)).toEqual(resolved(writes, 'after', scene))
}

async function saveInTab(step: TabStep) {
  if ('addRow' in step) return user.addRow(step.addRow, step.input, step.button)
  if ('editRow' in step) return user.editRow(...step.editRow, step.input)
  await user.openTab(step.tab)
  await user.saveNew(step.input, step.button)
}

function expectedTexts({ input, expectedText }: SaveStep): [name: string, text: string][] {
  return Object.entries({ ...input, ...expectedText }).flatMap(([name, value]) => {
    const text = typeof value === 'function' ? (value as { text?: string }).text : value
    return text ? [[name, text]] : []
  })
}

const polled = { interval: 5 }

async function expectFields(step: SaveStep) {
  const wanted = expectedTexts(step)
  await expect
    .poll(() => Object.fromEntries(wanted.map(([name]) => [name, user.valueShown(name)])), polled)
    .toEqual(Object.fromEntries(wanted.map(([name, text]) => [name, expect.stringContaining(text)])))
}

async function expectInTab(step: TabStep) {
  await user.openTab('addRow' in step ? step.addRow : 'editRow' in step ? step.editRow[0] : step.tab)
  if ('tab' in step) return expectFields(step)
  for (const [, text] of expectedTexts(step)) await expect.poll(user.screenText, polled).toContain(text)
}

async function walk(path: string, entry: Entry) {
  const { account, given, extras, input, button, expected, steps = [], submit, reopen } = entry
  const it = await phone({ account })
  const scene = { it, set: path.split('/')[0]! }
  await given?.(it)
  const flow = flowOf(it.backend, path)
  await openNew(it, path, resolved(extras, 'after', scene))
  await expectWrites(it, expected, () => user.saveNew(input, button))

  const { record } = [expected].flat()[0]!.body as { record?: Record<string, unknown> }
  const secondSave =
    entry.secondSave ?? (flow && record && updated([flow.version.table, flow.version.key], record))
  if (secondSave) await expectWrites(it, secondSave, () => user.save(button))
  for (const next of steps) {
    await (typeof next === 'function' ? next(it) : expectWrites(it, next.expected, () => saveInTab(next)))
  }

  if (reopen) {
    stack.splice(0)
    it.open(`${scene.set}/${reopen[0]}`, resolved(reopen[1], 'after', scene))
  } else if (flow) {
    if (submit !== false) await (submit ? submit(it) : user.sendOn())
    await openAsHandler(it, path)
  } else return expect(it.bodies('flow/start'), 'a flow that names no page').toEqual([])
  await expectFields(entry)
  for (const next of steps) if (typeof next !== 'function') await expectInTab(next)
}

/**
 * Each form is filled in, saved, sent on and read by its approver, in every page set that has its page.
 * An entry that differs between the sets is a function of the set.
 */
export function testSaves(entries: Record<string, Entry | ((set: string) => Entry)>) {
  for (const [page, entry] of Object.entries(entries)) {
    describe(page, async () => {
      for (const set of ['views', 'views_wf2', 'jqviews']) {
        if (!(await viewOf(`${set}/${page}`))) continue
        test(`saves all that was filled in, and shows it again, in ${set}`, () =>
          walk(`${set}/${page}`, typeof entry === 'function' ? entry(set) : entry))
      }
    })
  }
}
