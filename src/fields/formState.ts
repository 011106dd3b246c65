import { reactive } from 'vue'
import type { Row } from '../core/api/answers'
import { day } from '../core/utils/dates'
import type { ApiClient } from '../core/api/apiClient'
import { stack, type Page } from '../pages/pages'
import { alert, during } from '../platform/dialogs'

/** The state of a record being edited: a form's record, one of its rows, or a report's criteria. */
export interface FormState {
  page: Page
  api: ApiClient
  record: Row
  /** For a row, its parent record; otherwise `record` itself. */
  owner: Row
  /** Error messages by field name, and the field to focus. */
  validation: { errors: Record<string, string>; focused: string }
  /** Waits for the initial data, such as the applicant. Returns false if it failed to load or the page was left. */
  ready(): Promise<boolean>
  /** Whether the record has yet to be saved. What the page itself fills in there isn't the user's input. */
  isNew(): boolean
  /** Whether a field has changed since it was loaded. Only then can its format be wrong. */
  isChanged(name: string): boolean
  /** The end dates that lie before the start of their period since the user has changed one of the two. */
  reversedEnds(): string[]
  /** Applies a user's edit, with any `others` that it sets: clears their errors and calls `onChange`. */
  setValue(name: string, value: unknown, others?: Row): void
}

/** A date range: the names of two date fields, of which the second must not be before the first. */
export type Period<Name = string> = readonly [from: Name, to: Name]

export const reversedPeriod = '结束日期不能小于开始日期！'

interface StateOptions {
  owner?: Row
  periods?: readonly Period[]
  /** For fields that are shown before their record has loaded: resolves to whether loading succeeded. */
  loaded?(): Promise<boolean>
  isNew?(): boolean
  isChanged?(name: string): boolean
  /** Updates the values that follow from the changed fields, and returns their names. */
  recalculate?(changed: readonly string[]): readonly string[]
  /** Runs after the user has chosen or typed a value, with the other fields that the choice has set. */
  onChange?(name: string, others: string[]): void
}

export function createFormState(
  { page, api }: Pick<FormState, 'page' | 'api'>,
  record: Row,
  {
    owner = record,
    periods = [],
    loaded,
    isNew = () => false,
    isChanged = () => true,
    recalculate = () => [],
    onChange,
  }: StateOptions = {},
): FormState {
  const validation = reactive({ errors: {} as Record<string, string>, focused: '' })
  const isReversed = ([from, to]: Period) => day(record[to]) && day(record[to]) < day(record[from])
  return {
    page,
    api,
    record,
    owner,
    validation,
    ready: async () => !loaded || ((await during('', loaded)) && stack.at(-1) === page),
    isNew,
    isChanged,
    reversedEnds: () =>
      periods.flatMap((period) => (period.some(isChanged) && isReversed(period) ? period[1] : [])),
    setValue(name, value, others = {}) {
      Object.assign(record, { [name]: value }, others)
      const changed = [name, ...Object.keys(others)]
      const isRejected = periods.some((period) => period.includes(name) && isReversed(period))
      if (isRejected) {
        record[name] = ''
        void alert(reversedPeriod)
      }
      // What was calculated with the former date stays until another one is chosen.
      const results = isRejected ? [] : recalculate(changed)
      for (const set of [...changed, ...results]) delete validation.errors[set]
      if (isRejected) validation.errors[name] = reversedPeriod
      onChange?.(name, Object.keys(others))
    },
  }
}
