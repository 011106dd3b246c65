import type { Row } from '../../core/api/answers'
import { textOf } from '../../core/utils/values'
import { textarea, choice, type FormState } from '../../fields'
import type { GridField } from './binding'
import { listIn, select, type SelectOptions } from './select'
import {
  conditionsOf,
  dictionary,
  employees,
  entriesOf,
  perPage,
  placeholder,
  rowsAt,
  withPlaceholder,
  type Binding,
  type Conditions,
  type Source,
} from './sources'

/** Field types for grid editors, in addition to those in `src/fields`. */

// The editor's types `qel_text` and `qel_mask` are plain `text` fields: no mask is ever applied.
export { number as qel_number } from '../../fields'

/** A text that is sent as a JSON string. */
export const qel_json_editor = (label: string): GridField<string> => ({
  ...textarea(label),
  serialize: (value) => JSON.stringify(textOf(value)),
})

/** A single-choice drop-down in an editor starts at 请选择, which is sent as "none". */
const editorSelect = <Name extends string>(
  name: Name,
  label: string,
  source: Source,
  options?: SelectOptions,
) => select(name, label, withPlaceholder(source), { initial: placeholder, emptyValue: 'none', ...options })

export const qeldic_select = <Name extends string>(name: Name, label: string, kind: string) =>
  editorSelect(name, label, () => dictionary(kind, 'qeldic_select加载数据错误,'))

export const qeldic_select_multi = <Name extends string>(name: Name, label: string, kind: string) =>
  select(name, label, () => dictionary(kind, 'qeldic_select_multi加载数据错误,'), { multiple: true })

/** A dictionary drop-down that sends only its value, without the text. */
export const updateEdiotrField = (label: string, classkind: string): GridField<string> => ({
  ...choice(label, { items: () => dictionary(classkind, '') }),
  serialize: textOf,
})

const yes = { text: '是', value: '1' }

export const qel_yesno_select = <Name extends string>(name: Name, label: string, options?: SelectOptions) =>
  select(name, label, [yes, { text: '否', value: '0' }], { initial: yes, ...options })

const cached_allemployee = perPage(async () =>
  entriesOf(await employees(''), (row) => textOf(row.employee_name) + textOf(row.pycode), 'employee_id'),
)

export const qel_autocmp_employee = <Name extends string>(name: Name, label: string) =>
  editorSelect(name, label, cached_allemployee)

/** Reloads the entries for each row that is opened. */
const refilled = { dependsOn: ({ record }: FormState) => record }

export type BuzTableSelectConfig = { value: string; display: Binding } & (
  | { dataSource: (formState: FormState) => Promise<Row[]> }
  | { tableName: string; SQLQueryFields?: Conditions }
)

/** Offers the rows of a table or a custom source, without duplicate texts. */
export function qel_buztable_select<Name extends string>(
  name: Name,
  label: string,
  config: BuzTableSelectConfig,
  options?: SelectOptions,
) {
  function rows(formState: FormState) {
    if ('dataSource' in config) return config.dataSource(formState)
    const request = {
      tablename: config.tableName,
      SQLQueryFields: conditionsOf(config.SQLQueryFields, formState) ?? [],
    }
    return rowsAt('listquery_url', request, 'qeldic_buztable_select加载数据错误,')
  }
  async function source(formState: FormState) {
    const texts = new Set<string>()
    const entries = entriesOf(await rows(formState), config.display, config.value)
    return entries.filter(({ text }) => !texts.has(text) && texts.add(text))
  }
  return editorSelect(name, label, source, { ...refilled, ...options })
}

export interface FileInfoSelectConfig {
  form_type: string
  /** The rows whose files are not offered again. */
  used_not_show?(formState: FormState): readonly Row[]
}

/** A multi-select of the sheet's attachments. */
export function qel_fileinfo_select<Name extends string>(
  name: Name,
  label: string,
  { form_type, used_not_show }: FileInfoSelectConfig,
) {
  async function source(formState: FormState) {
    const files = await rowsAt('get_filelist_url', { form_id: formState.owner.buzPKID, form_type })
    const used = new Set(used_not_show?.(formState).flatMap((row) => listIn(row[name])))
    // The row's own files stay listed so that they can be deselected.
    for (const own of listIn(formState.record[name])) used.delete(own)
    return entriesOf(files, 'file_realname', 'file_id').filter(({ value }) => !used.has(String(value)))
  }
  return select(name, label, source, { ...refilled, multiple: true })
}
