/*
 * Checks that mistakes in form definitions come to light, either in the type check or as errors
 * when a form is defined, opened or saved. Small builders vary one base form, and errorsOf opens
 * each variant and collects what it reports. The remaining tests cover writing a row without a
 * parent key, resets and pickers that name unknown fields or columns, and the precedence of page
 * overrides.
 */
import { expect, test } from 'vitest'
import { inReach, press } from '../../../tests/forms'
import { phone, takeErrors } from '../../../tests/harness'
import { settled } from '../../../tests/waiting'
import { newcommonOpeners } from '../../core/navigation/pickerOpeners'
import { sumOf } from '../../core/utils/money'
import { resetValues } from '../../fields/choice'
import { loadedViews } from '../../pages/pages'
import type { PageFamily } from '../../pages/family'
import type { RowList } from '../../rows/rowList'
import {
  byProcedure,
  choice,
  controllerRows,
  inTable,
  listForm,
  number,
  person,
  picker,
  procedureRows,
  recordForm,
  recordRows,
  requestForm,
  requireRows,
  rowList,
  text,
} from '.'
import type { PageDefinition } from './definition'
import type { RecordOptions } from './record'

const form = { title: '申请', table: 'oa_test', pages: { Apply: {} } }
const list = { title: '明细', table: 'oa_test_dtl', store: recordRows({ parent: 'oa_test_id' }) }
const opener = newcommonOpeners.openmCtr004
const lines = rowList({ ...list, fields: { memo: text('备注') } })

/** Type tests: the type check fails if one of these mistakes compiles. */
export const mistakes = () => [
  // prettier-ignore
  // @ts-expect-error A picker sets a field that the form doesn't have.
  requestForm({ ...form, fields: { post: picker('岗位', { opener, toValues: ([row]) => ({ psot: row.post }) }) } }),
  // @ts-expect-error So does a choice, in a row.
  rowList({ ...list, fields: { kind: choice('类型', { items: [], toValues: () => ({ kind_id: 1 }) }) } }),
  // @ts-expect-error The opener takes one argument.
  picker('岗位', { opener, args: () => ['post', 0], toValues: () => ({}) }),
  // prettier-ignore
  // @ts-expect-error A guard names a list that isn't there.
  requestForm({ ...form, fields: {}, lists: { lines }, before: { next: requireRows('liens', '请填写明细') } }),
  // @ts-expect-error A guard says whether all is well, not what is wrong.
  requestForm({ ...form, fields: { memo: text('备注') }, before: { next: ({ record }) => !!record.memo } }),
  // @ts-expect-error A check names a field that isn't there.
  requestForm({ ...form, fields: { memo: text('备注') }, checks: [['meno', '请填写备注']] }),
]

/**
 * Registers the form's Apply page under a probe path and opens it there, so a form passed in must
 * have that page in the set views.
 */
async function opened(form: PageFamily) {
  const it = await phone()
  loadedViews.set('views/probe/Apply', form['views/*/Apply']!)
  const page = it.open('views/probe/Apply', { flow_versionid: 101 })
  await settled()
  return page
}

/**
 * Takes a function rather than a finished form because some definitions throw while they are being
 * built, and that has to happen inside the try. Errors thrown and errors collected by the harness
 * both come back for the same comparison.
 */
async function errorsOf(define: () => PageFamily) {
  try {
    await opened(define())
    // Some mistakes may show only on saving, but not every form needs to have the button within
    // reach.
    if (inReach('saveinfobtn')) await press('saveinfobtn')
    return takeErrors()
  } catch (error) {
    return [error]
  }
}

const fields = { memo: text('备注') }
/**
 * Lacks memo, so a save limited to these columns would drop what the user types there.
 */
const columns = { oa_test_id: 'int' } as const
const save = 'pro_test'
/**
 * The options are spread last and so replace whole entries: a case with its own fields no longer
 * has memo. The result is a function, which delays the definition until errorsOf calls it.
 */
const request = (options: object) => () => requestForm({ ...form, fields, ...options })
const record = (recordApi: RecordOptions['recordApi']) => () =>
  recordForm({ ...form, fields, key: 'oa_test_id', loadInitial: async () => ({}), recordApi })
const rows = (store: RowList['store']) => () =>
  requestForm({ ...form, fields: {}, lists: { lines: rowList({ ...list, fields, store }) } })

// Each case pairs a part of the expected message with a definition. In most, memo can be typed but
// the save leaves it out; the others name a column, page set or source field that doesn't exist,
// or a list that isn't limited to a parent.
test.each([
  ['No save sends memo', request({ columns: [] })],
  ['No save sends memo', request({ procedure: { name: save, columns } })],
  ['No save sends memo', record(byProcedure('oa_test', { save, columns }))],
  ['No save sends memo', rows(procedureRows({ save, columns }))],
  ['No save sends memo', rows(controllerRows('test', { update: ['edit', ['oa_test_id']] }))],
  ['There is no page set view', request({ pages: { 'view/Apply': {} } })],
  ['There is no sum', request({ procedure: { name: save, columns: { memo: 'text', sum: 'int' } } })],
  ['There is no meno', record(inTable('oa_test', { identifyBy: { meno: 'text' } }))],
  [
    'computed from meno',
    request({ fields: { sum: number('合计', { computed: { from: ['meno'], value: sumOf } }) } }),
  ],
  ['memo can be typed', request({ fields: { memo: text('备注', { saved: false }) } })],
  [
    'All rows of oa_test_dtl',
    () =>
      listForm({
        ...form,
        fields: {},
        lists: { lines: rowList({ ...list, store: recordRows({}), fields }) },
      }),
  ],
])('a definition that would lose input is refused: %s', async (message, define) => {
  expect(String(await errorsOf(define))).toContain(message)
})

test('a row is not written without its record', async () => {
  // The key is empty, as before a first save, and the api has no members, so the rejection has to
  // come from the check that names the parent column.
  const store = recordRows({ parent: 'oa_test_id' })({ key: () => '', api: {} } as never, lines)
  await expect(store.add({ memo: '盘点' })).rejects.toThrow('oa_test_id')
})

test('a choice cannot reset a field that is not there', () => {
  // The record has place but the reset returns plase, and the error must name the unknown field.
  expect(() => resetValues({ place: '仓库' }, () => ({ plase: '' }))).toThrow('plase')
})

test('a chosen row without the column that a field takes is an error', async () => {
  // The chosen row below has employee_id, while owner_id is taken from emplyee_id. Without an
  // error the name would be filled in and the id silently lost.
  const owner = person(
    '归属人',
    { owner_name: 'employee_name', owner_id: 'emplyee_id' },
    { control: 'owner' },
  )
  const page = await opened(requestForm({ ...form, fields: owner }))
  await press('owner')
  const answer = JSON.stringify({ data: [{ employee_name: '吴俊杰', employee_id: 5 }] })
  // The callback is called inside the arrow function because it throws at once, not through a
  // promise.
  expect(() => page.answers.ryxzCallBack!(answer)).toThrow('emplyee_id')
})

test('a definition registers its pages per page set, and the most specific override wins', () => {
  // Overrides apply in the order form, page, views_wf2, then the key with a page set. For Examine
  // in views_wf2 the heading thus goes from form to page to set to both.
  const pages = requestForm({
    ...form,
    fields: {},
    heading: 'form',
    views_wf2: { heading: 'set' },
    pages: {
      Apply: {},
      Examine: { heading: 'page' },
      'views_wf2/Examine': { heading: 'both' },
      'views/view': {},
    },
  })
  const headings = Object.entries(pages).map(([path, { props }]) => [
    path,
    (props!.definition as PageDefinition).heading,
  ])
  // Names without a slash appear in both sets, while views/view appears only in views. Examine in
  // views_wf2 comes up twice, from the plain name and from its own key, but ends as a single
  // entry.
  expect(Object.fromEntries(headings)).toEqual({
    'views/*/Apply': 'form',
    'views/*/Examine': 'page',
    'views/*/view': 'form',
    'views_wf2/*/Apply': 'set',
    'views_wf2/*/Examine': 'both',
  })
})
