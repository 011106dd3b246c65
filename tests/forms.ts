import { describe, expect, test } from 'vitest'
import { flow_attach_savetype } from '../backend/server/workflow/versions'
import { waiting } from '../backend/server/workflow/instance'
import { stack, type Extras } from '../src/pages/pages'
import { viewOf } from '../src/registry'
import { asArrived, isWrite, resolved, updated } from './expectedRequests'
import * as user from './userActions'
import { phone, type Phone, type Sent } from './harness'
import { flowOf, toDoExtras } from './requests'
import { quiet } from './waiting'

/** Helpers for form tests. See `src/forms/attendance/saves.test.ts` for examples. */
export * from './expectedRequests'
export * from './userActions'
export { here, sensors } from './sensors'
export { quiet } from './waiting'

/** One save, of the record or under a tab. */
interface SaveStep {
  /** Fill every field, each with a value of its own: one that stays empty can be lost unnoticed. */
  fills: user.Values
  /** The name or label of the button, where it isn't the usual one. */
  button?: string
  /** All expected write requests, in order. */
  arrives: Sent | Sent[]
  /** Overrides or adds to the values that the approver must see; false skips one. */
  sees?: Record<string, string | false>
}

/** A row that is added (`adds: tab`), one that is changed (`edits: [tab, its text]`), or fields under a `tab` of their own. */
type Later = SaveStep & ({ adds: string } | { edits: readonly [tab: string, row: string] } | { tab: string })

type Action = (it: Phone) => unknown

export interface Entry extends SaveStep {
  /** Who fills in the form, where it isn't the first demo account. */
  account?: string
  /** Sets up the demo server before the page opens. */
  given?: Action
  /** Page extras in addition to those of its flow. */
  extras?: Extras
  /** What a second save writes. A record that started a flow is expected to update its table; false leaves that out. */
  again?: Sent | Sent[] | false
  /** What the user does after the first save. */
  later?: readonly (Later | Action)[]
  /** Submits the request, by default with 下一步 to the first person offered; false if saving submits it. */
  sends?: Action | false
  /** For a record without a flow: the page and extras that reopen it. */
  reopens?: readonly [page: string, extras: Extras]
}

/** Opens a form for a new request of its flow. */
export async function openNew(it: Phone, path: string, extras: Extras = {}) {
  const flow = flowOf(it.backend, path)
  const start = flow && !flow.isLegacy && { flow_versionid: flow.version.id, flow_attach_savetype }
  const page = it.open(path, { ...start, ...extras })
  await quiet()
  return page
}

/** Opens the newest request of a form as its current handler, by default on the page for approvers. */
export async function openAsHandler(it: Phone, path: string, page?: string) {
  const { flows, version, approves } = flowOf(it.backend, path)!
  const instance = flows.instances.findLast((instance) => instance.version.folder === version.folder)!
  await it.signIn(waiting(instance)[0]!.person.employee_no)
  stack.splice(0)
  it.open(`${path.split('/')[0]}/${page ?? approves}`, toDoExtras(it.backend, instance))
  await quiet()
  return instance
}

/** Runs an action and compares all write requests that it sends. */
export async function expectWrites(it: Phone, arrives: Sent | Sent[], action: () => Promise<unknown>) {
  const scene = { it, set: stack.at(-1)?.set ?? '' }
  const expected = resolved([arrives].flat(), 'before', scene)
  const from = it.sent.length
  await action()
  const others = new Set(expected.filter((sent) => !isWrite(sent)).map(({ service }) => service))
  const counts = (sent: Sent) => isWrite(sent) || others.has(sent.service)
  expect(it.sent.slice(from).filter(counts).map(asArrived)).toEqual(resolved(expected, 'after', scene))
}

async function saveLater(later: Later) {
  if ('adds' in later) return user.addRow(later.adds, later.fills, later.button)
  if ('edits' in later) return user.editRow(...later.edits, later.fills)
  await user.openTab(later.tab)
  await user.saveNew(later.fills, later.button)
}

function expectedTexts({ fills, sees }: SaveStep): [name: string, text: string][] {
  return Object.entries({ ...fills, ...sees }).flatMap(([name, value]) => {
    const text = typeof value === 'function' ? (value as { text?: string }).text : value
    return text ? [[name, text]] : []
  })
}

const polled = { interval: 5, timeout: 10_000 }

async function expectFields(step: SaveStep) {
  const wanted = expectedTexts(step)
  await expect
    .poll(() => Object.fromEntries(wanted.map(([name]) => [name, user.valueShown(name)])), polled)
    .toEqual(Object.fromEntries(wanted.map(([name, text]) => [name, expect.stringContaining(text)])))
}

async function expectLater(later: Later) {
  await user.openTab('adds' in later ? later.adds : 'edits' in later ? later.edits[0] : later.tab)
  if ('tab' in later) return expectFields(later)
  for (const [, text] of expectedTexts(later)) await expect.poll(user.screenText, polled).toContain(text)
}

async function walk(path: string, entry: Entry) {
  const { account, given, extras, fills, button, arrives, later = [], sends, reopens } = entry
  const it = await phone({ account })
  const scene = { it, set: path.split('/')[0]! }
  await given?.(it)
  const flow = flowOf(it.backend, path)
  await openNew(it, path, resolved(extras, 'after', scene))
  await expectWrites(it, arrives, () => user.saveNew(fills, button))

  const { record } = [arrives].flat()[0]!.body as { record?: Record<string, unknown> }
  const again = entry.again ?? (flow && record && updated([flow.version.table, flow.version.key], record))
  if (again) await expectWrites(it, again, () => user.save(button))
  for (const next of later) {
    await (typeof next === 'function' ? next(it) : expectWrites(it, next.arrives, () => saveLater(next)))
  }

  if (reopens) {
    stack.splice(0)
    it.open(`${scene.set}/${reopens[0]}`, resolved(reopens[1], 'after', scene))
  } else if (flow) {
    if (sends !== false) await (sends ? sends(it) : user.sendOn())
    await openAsHandler(it, path)
  } else return expect(it.bodies('flow/start'), 'a flow that names no page').toEqual([])
  await expectFields(entry)
  for (const next of later) if (typeof next !== 'function') await expectLater(next)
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
