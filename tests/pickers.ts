import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { openPicker, type Opener } from '../src/core/navigation/pickerOpeners'
import { answer, button, control, phone, type Phone } from './harness'

export type Parameter = readonly [name: string, type: string, value: unknown]

/** The request of a server function. */
export const call = (FuncName: string, parameters: readonly Parameter[] = [], nameKey = 'FieldName') => ({
  FuncName,
  FucParms: parameters.map(([name, DBType, FieldValue]) => ({ [nameKey]: name, DBType, FieldValue })),
})

type Condition = readonly [column: string, comparison: string, value: unknown, type: string]

/** The request of a table's rows. */
export const query = (TableName: string, ...conditions: Condition[]) => ({
  TableName,
  SQLQueryFields: conditions.map(([FieldName, OP, Value, FieldType]) => ({
    FieldName,
    OP,
    Value,
    FieldType,
  })),
})

/** Opens a picker over a stub form; returns the list that collects its results. */
export function openOver({ open }: Phone, set: string, opener: Opener, given: readonly unknown[]) {
  const results: unknown[] = []
  const onPick = (text: string) => results.push(JSON.parse(text))
  openPicker(open(`${set}/somewhere/form`), opener, given, onPick, { multiple: true })
  return results
}

export interface Choice {
  opener: Opener
  set?: string
  given: readonly unknown[]
  /** Types to search by, in the two lists of the post pickers, which return one row instead of a list. */
  types?: Record<string, string>
  typed?: Record<string, string>
  /** The expected last search request; none for a picker with a static list. */
  service?: string
  request?: unknown
  required: string
  /** A part of the chosen row's text, and of the row. */
  row: string
  data: Record<string, unknown>
}

/** Each picker opens, loads its rows, requires a choice and returns it to the form. */
export const testChoices = (choices: Choice[]) =>
  test.each(choices.map((choice) => ({ set: 'views', ...choice })))(
    '$set $opener.0 returns the chosen row',
    async (picker) => {
      const it = await phone()
      const { set, opener, given, types = {}, typed = {}, required, row, data } = picker
      const results = openOver(it, set, opener, given)
      for (const [name, type] of Object.entries(types)) {
        await control(name).click()
        await button(type).click()
      }
      for (const [name, text] of Object.entries(typed)) await control(name).fill(text)
      if (picker.typed && control('seach').query()) await control('seach').click()
      const found = screen.getByText(row).first()
      await expect.element(found).toBeVisible()
      if (picker.service) expect(it.bodies(picker.service).at(-1)).toEqual(picker.request)
      await control('done').click()
      await answer(required)
      await found.click()
      await control('done').click()
      const selectnum = given[opener[1].split(' ').indexOf('selectnum')]
      const chosen = expect.objectContaining(data)
      expect(results).toEqual([{ selectnum, data: picker.types ? chosen : [chosen] }])
      await expect.element(control('done')).not.toBeInTheDocument()
    },
  )
