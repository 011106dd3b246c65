/*
 * Fills a stored record with legal but unusual values, reopens it, edits one field where possible
 * and saves. The test fails if another column reaches the server with a different meaning, unless
 * `setByDesign` allows it.
 */
import { expect, test } from 'vitest'
import { createBackend } from '../../backend'
import type { Fields } from '../../src/fields'
import { phone } from '../harness'
import { sensors } from '../sensors'
import { allForms, changesIn, openStored, rounds, unintended, unusualValues } from './untouched'

const backend = createBackend()

test.for(await allForms())('%s saves a record as it was stored', async ([path, pages], { skip }) => {
  // Otherwise a record without a position would get one.
  sensors.position = () => Promise.reject(new Error('没有信号'))
  const it = await phone({ backend })
  const opened = await openStored(it, pages, ({ store, locked }) => !!store.save && !locked.value.record)
  if (!opened) return skip('Nobody may change a stored record.')

  const { definition, record, reopen } = opened
  const { fields, section, key = `${definition.table}_id` } = definition
  const changes = new Set<string>()
  for (const round of rounds) {
    // Each round shifts the values by one: in round 1 the third field, if a date, gets index (2 +
    // 1) % 4 = 3, '2026-03-01'.
    const stored = unusualValues({ ...section?.fields, ...fields }, opened.form.formState, round)
    // Keeps the record's own key, which `changesIn` then doesn't compare.
    delete stored[key]
    // Changed in place, because reopening reads this same object.
    Object.assign(record, stored)
    const form = (await reopen())!
    const edit = async (fields: Fields, save: () => Promise<unknown>) => {
      for (const change of await changesIn(it, { fields, formState: form.formState, stored, save }))
        changes.add(change)
    }
    await edit(fields, form.save)
    if (section) await edit(section.fields, form.saveSection)
  }
  expect(unintended(path, [...changes])).toEqual([])
})
