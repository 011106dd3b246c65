/*
 * Opens each row of a form's updatable lists in its editor, saves it, and expects the columns left
 * alone to keep their meaning. The rows come from `openStored`, which makes the lists return one
 * row of unusual values per round.
 */
import { expect, test } from 'vitest'
import { createBackend } from '../../backend'
import { phone } from '../harness'
import { settle } from '../sweep/sweep'
import { allForms, changesIn, openStored, unintended, type FormPage } from './untouched'

const backend = createBackend()
const hasRows = ({ view }: FormPage) => Object.keys(view.props.definition.lists).length > 0
const forms = (await allForms()).filter(([, pages]) => pages.some(hasRows))

// Vitest fails a file without tests, which a narrow `SWEEP` would otherwise cause here.
if (!forms.length) test.skip('No form with rows matches.')

test.for(forms)('%s saves rows as they were stored', async ([path, pages], { skip }) => {
  const it = await phone({ backend })
  const form = (await openStored(it, pages))?.form
  // Without an opened form this is empty, and the test is skipped below.
  const lists = Object.entries(form?.lists ?? {}).filter(([, list]) => list.can('update'))
  if (!form || !lists.length) return skip('No page changes a stored row.')
  // Rows are also changed that this request, as it stands now, doesn't let its user change.
  form.isStillOpen = undefined

  const changes = new Set<string>()
  for (const [name, list] of lists) {
    form.showList(name)
    await settle()
    for (const stored of list.items.value) {
      list.edit(stored)
      await settle()
      const { formState } = list.editing.value!
      const { fields } = list.definition
      // The list's name goes in front, as in 'chanplist.hdrq', because `unintended` compares by
      // prefix.
      for (const change of await changesIn(it, { fields, formState, stored, save: list.save }))
        changes.add(`${name}.${change}`)
      list.cancel()
    }
  }
  expect(unintended(path, [...changes])).toEqual([])
})
