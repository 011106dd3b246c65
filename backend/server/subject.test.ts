/*
 * Gives the server one more business subject, `notes`, and calls its functions and its flow over
 * the endpoints as a signed-in employee. The small builders turn triples of name, type and value
 * into request bodies, so that a test can spoil one part of a call and look at the refusal. `firm`
 * makes a new backend for each test that calls it, so written rows don't leak from one test to
 * another. The demo data puts three notes in the table, which is why the tests look for their own
 * rows from index 3 on.
 */
import { expect, test } from 'vitest'
import { createBackend } from '../index'
import { employee } from '../testing'
import { withTypeAliases } from './functions/parameters'
import { tableProcedure, tableRows } from './functions/tables'
import { add } from './legacy/module'
import type { Subject } from './subject'
import type { Row } from './tables'
import { usualChain } from './workflow/approvalChains'
import { flowsOf } from './workflow/versions'

const note = { in_note_id: 'int', in_employee_id: 'int', in_memo: 'varchar' } as const
const save = tableProcedure('note', note, { afterWrite: ({ memo }) => ({ out_length: String(memo).length }) })
const form = { name: '便条', table: 'note', folder: 'note' }

/**
 * `note_edit` has two parameter lists under one name, the second with `in_day`. The name 'notes '
 * ends in a space, and a call without that space finds no function.
 */
const notes: Subject = {
  flows: flowsOf('测试', usualChain, [{ ...form, id: 9001, save }]),
  functions: {
    note_edit: [save, tableProcedure('note', { ...note, in_day: 'date' })],
    note_put: tableProcedure('note', note, { isKeyDrawn: true }),
    'notes ': tableRows(
      'note',
      {
        in_employee_id: withTypeAliases('int', 'interger', undefined),
        in_part: withTypeAliases('varchar', 'text'),
      },
      { in_part: ['memo', 'contains'] },
    ),
  },
  // The third note has the memo of the first but another employee. A filter that left out the
  // employee would therefore give 早会 twice.
  demo({ tables }) {
    tables.insert('note', 'note_id', { employee_id: 7, memo: '早会' })
    tables.insert('note', 'note_id', { employee_id: 7, memo: '拜访' })
    tables.insert('note', 'note_id', { employee_id: 8, memo: '早会' })
  },
}

type Parameter = [name: string, type: string | undefined, value: unknown]

const typed = (parameters: Parameter[]) =>
  parameters.map(([FieldName, DBType, FieldValue]) => ({ FieldName, DBType, FieldValue }))

const noteOf = (key: unknown, memo: string): Parameter[] => [
  ['in_note_id', 'int', key],
  ['in_employee_id', 'int', 0],
  ['in_memo', 'varchar', memo],
]

const write = (FuncName: string, parameters: Parameter[]) => ({ FuncName, FucParms: typed(parameters) })

const asked = (int: string | undefined, text: string | undefined, part = '', FuncName = 'notes ') => ({
  FuncName,
  FucParms: typed([
    ['in_employee_id', int, 7],
    ['in_part', text, part],
  ]),
})

const start = (parameters: Parameter[], flow_versionid = 9001) => ({
  flow_versionid,
  UseOAuthAsUserInfo: true,
  FuncExecData: [{ ClientKeyName: 'newadd', fucParms: typed(parameters) }],
})

async function firm() {
  const backend = createBackend(notes)
  return { ...backend, ...(await employee(backend, 'A001', 'views_wf2')) }
}

// Each case defines a name that the server already has, in a different kind of map. `mergeUnique`
// throws on the second definition, so the clash shows when the backend is created and not at the
// first request.
test.each<[string, Subject]>([
  ['function "getarchinfo"', { functions: { getarchinfo: save } }],
  ['flow "101"', { flows: flowsOf('测试', usualChain, [{ ...form, id: 101 }]) }],
  ['service "flow/start"', { services: { 'flow/start': () => null } }],
  [
    'path "wcsq/addMainInfo"',
    {
      modules: [
        { ...form, controller: 'wcsq', title: '', appTID: 'X', key: 'id', actions: { addMainInfo: add } },
      ],
    },
  ],
])('a second %s stops the demo server', (name, subject) => {
  expect(() => createBackend(subject)).toThrow(`The ${name} is defined twice`)
})

test('a further subject shifts no keys', () => {
  // The sequences in `nextKey` are kept per column, and the first key depends on the column's name
  // alone. The rows that `notes` adds must therefore leave the next key of another column as it
  // was.
  const [plain, further] = [createBackend(), createBackend(notes)].map(({ tables }) =>
    tables.nextKey('unused_id'),
  )
  expect(further).toBe(plain)
})

test('a procedure inserts or updates by the key, and keeps the author', async () => {
  const { tables, people, ask, refusal } = await firm()
  // Key 0 makes `note_edit` insert a row, and the answer is JSON text with the new key. The next
  // call brings that key and the extra `in_day`, so it updates the same row under the second
  // parameter list.
  const { out_note_id } = JSON.parse(await ask('function/exec', write('note_edit', noteOf(0, '新'))))
  await ask(
    'function/exec',
    write('note_edit', [...noteOf(out_note_id, '改'), ['in_day', 'date', '2024-05-06']]),
  )
  await ask('function/exec', write('note_put', noteOf(55, '新')))
  await ask('function/exec', write('note_put', noteOf(55, '改')))
  // Both calls send employee 0, yet the row has to keep the id of the person who wrote it. Two
  // rows after four calls also show that the second call of each pair inserted nothing.
  expect(tables.rows('note').slice(3)).toMatchObject([
    { note_id: out_note_id, memo: '改', day: '2024-05-06', employee_id: people[0]!.employee_id },
    { note_id: 55, memo: '改' },
  ])
  // With an unknown key `note_edit` refuses instead of inserting. `note_put` inserts under the key
  // it is given, as with 55 above, and so can't do without one: 0 counts as no value.
  expect(await refusal('function/exec', write('note_edit', noteOf(56, '')))).toContain('没有 note_id 为 56')
  expect(await refusal('function/exec', write('note_put', noteOf(0, '')))).toContain('没有值')
})

test('a row function filters its table, and takes odd names where it declares them', async () => {
  const { ask, refusal } = await firm()
  const memos = async (call: object) => (await ask<Row[]>('function/list', call)).map(({ memo }) => memo)
  expect(await memos(asked('int', 'varchar'))).toEqual(['早会', '拜访'])
  // Employee 7 leaves the first two notes, and the part 早 leaves the first of them.
  expect(await memos(asked('interger', 'text', '早'))).toEqual(['早会'])
  expect(await memos(asked(undefined, 'varchar', '访'))).toEqual(['拜访'])
  // Aliases hold for one parameter and match exactly: 'int ' with a space isn't declared, and a
  // missing type passes for `in_employee_id` but not for `in_part`.
  expect(await refusal('function/list', asked('int ', 'text'))).toContain('“int ”')
  expect(await refusal('function/list', asked('int', undefined))).toBe('参数 in_part 缺少 DBType')
  expect(await refusal('function/list', asked('int', 'text', '', 'notes'))).toContain('没有函数')
})

test('a start is checked like a call of its save function, and answers its out parameters', async () => {
  const { tables, ask, refusal } = await firm()
  const refusals = [
    [start(noteOf(0, '').toReversed()), '参数应依次为'],
    [start(noteOf(0, '').with(2, ['in_memo', 'date', ''])), '类型应为 varchar'],
    [start(noteOf(tables.rows('note')[0]!.note_id, '')), '应为 0'],
    [start(noteOf(0, ''), 101), '没有保存函数'],
  ] as const
  for (const [request, message] of refusals) expect(await refusal('flow/start', request)).toContain(message)
  const started = await ask<Row>('flow/start', start(noteOf(0, '三个字')))
  expect(started.out_length).toBe(3)
  expect(JSON.parse(String(started.buz_exec_result))).toMatchObject({ out_length: 3 })
  // Arrays must agree in length here, so this also shows that none of the four refused starts left
  // a row behind.
  expect(tables.rows('note').slice(3)).toMatchObject([{ note_id: started.buzpkid, approvestatus: 9 }])
})

test('uploads can be queried as a table, and only there may a text be called so', async () => {
  const { files, ask, refusal } = await firm()
  for (const form_id of ['1', '2', '3']) {
    files.keep(new Blob(), `${form_id}.jpg`, { form_id, form_type: '照片', file_clienttype: 2 })
  }
  // The operator `in` splits its operand at the commas, so '1,3' finds the uploads 1 and 3 and
  // leaves out 2.
  const SQLQueryFields = [
    { FieldName: 'form_id', OP: 'in', Value: '1,3', FieldType: 'int' },
    { FieldName: 'form_type', OP: '=', Value: '照片', FieldType: 'text' },
  ]
  expect(await ask('record/list', { TableName: 'file_info', SQLQueryFields })).toMatchObject([
    { file_realname: '1.jpg' },
    { file_realname: '3.jpg' },
  ])
  expect(await refusal('record/list', { TableName: 'note', SQLQueryFields })).toContain('没有类型“text”')
})

test('every district has streets', () => {
  const areas = createBackend().tables.rows('pub_area_admin')
  const level = (number: number) => areas.filter(({ area_admin_level }) => area_admin_level === number)
  // Comparing the sets checks both directions: no area of level 3 lacks children, and no area of
  // level 4 hangs on a parent that isn't of level 3.
  expect(new Set(level(4).map(({ parent_id }) => parent_id))).toEqual(
    new Set(level(3).map(({ area_admin_id }) => area_admin_id)),
  )
})
