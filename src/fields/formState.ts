import { reactive } from 'vue'
import type { Row } from '../core/api/answers'
import { day } from '../core/utils/dates'
import type { ApiClient } from '../core/api/apiClient'
import { stack, type Page } from '../pages/pages'
import { alert, during } from '../platform/dialogs'

/** A record that the user fills in: that of a form, a row under it, or the criteria of a report. */
export interface FormState {
  page: Page
  api: ApiClient
  record: Row
  /** The record that a row belongs to; for any other record that one itself. */
  owner: Row
  /** What is wrong with which field, and the one to which the user is being led. */
  validation: { errors: Record<string, string>; focused: string }
  /** Waits for what the record begins with, such as its applicant; tells whether a choice can now be offered. */
  ready(): Promise<boolean>
  /** Takes a value that the user has chosen or typed, with what else his choice sets. */
  setValue(name: string, value: unknown, others?: Row): void
}

/** Two dates of which the second may not lie before the first. */
export type Period<Name = string> = readonly [from: Name, to: Name]

interface StateOptions {
  owner?: Row
  periods?: readonly Period[]
  /** Where the fields are shown before their record is complete: waits for the rest, and tells whether it has come. */
  loaded?(): Promise<boolean>
  /** Runs after the user has chosen or typed a value. */
  onChange?(name: string): void
}

export function createFormState(
  { page, api }: Pick<FormState, 'page' | 'api'>,
  record: Row,
  { owner = record, periods = [], loaded, onChange }: StateOptions = {},
): FormState {
  const marks = reactive({ errors: {} as Record<string, string>, focused: '' })
  const isReversed = ([from, to]: Period) => day(record[to]) && day(record[to]) < day(record[from])
  return {
    page,
    api,
    record,
    owner,
    validation: marks,
    ready: async () => !loaded || ((await during('', loaded)) && stack.at(-1) === page),
    setValue(name, value, others = {}) {
      Object.assign(record, { [name]: value }, others)
      for (const set of [name, ...Object.keys(others)]) delete marks.errors[set]
      if (periods.some((period) => period.includes(name) && isReversed(period))) {
        record[name] = ''
        void alert('结束日期不能小于开始日期！')
      }
      onChange?.(name)
    },
  }
}
