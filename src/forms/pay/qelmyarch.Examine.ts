/*
 * Edits the signed-in employee's tax deductions, where the chosen year decides which record is
 * open. `loadInitial` looks up the record for that employee and year, and `onChange` opens another
 * one instead of altering the year in place. Saving goes through one stored procedure and
 * submitting through a second, which needs the key of a saved record.
 */
import { outParameters, type Row } from '../../core/api/answers'
import { signedInUser } from '../../core/api/baseInfo'
import { runProcedure, callProcedure, tableQuery } from '../../core/api/queries'
import { alert } from '../../platform/dialogs'
import { choice, group, inTable, hiddenKey, number, recordForm, display, type Form } from '../engine'
import { optionalRows } from '../parts/lookup'
import { deductions } from './parts/deductions'

const table = 'oa_employee_tax_info'
/**
 * Employee and year together identify a record. `recordApi` starts from these calls and replaces
 * the write, the search and the reading of the new key.
 */
const declarations = inTable(table, { identifyBy: { employee_id: 'integer', info_year: 'integer' } })

/**
 * In 2026 this offers 2025, 2026 and 2027. The values are numbers, worked out on each call.
 */
const years = async () =>
  [-1, 0, 1]
    .map((offset) => new Date().getFullYear() + offset)
    .map((value) => ({ text: String(value), value }))

const hasYear = (record: Row) => !!record.info_year

/**
 * Runs as a `next` step, so `key()` belongs to a saved record by then: an unsaved one stops at
 * `unsavedMessage`. The success message depends on the procedure's result.
 */
async function submit({ api, record, key }: Pick<Form, 'api' | 'record' | 'key'>) {
  const isDone = await runProcedure(api, 'pro_oa_employee_tax_info_yes', [
    ['in_oa_employee_tax_info_id', 'int', key()],
    ['in_status', 'int', 1],
    ['in_makeman', 'varchar', record.employee_name],
  ])
  if (isDone) await alert('送审成功！')
}

/** 专项附加扣除: the user's income tax deductions, one record a year. Not an approval page, despite its name. */
export default recordForm({
  title: '专项附加扣除',
  key: 'oa_employee_tax_info_id',
  recordApi: (context, key) => ({
    ...declarations(context, key),
    // `id` is 0 for a new record and the stored key on later saves. The procedure calls the year
    // `in_year`, unlike the table's `info_year`.
    write(id) {
      const { employee_id, info_year, is_only, ft_fs, ft_je } = context.values()
      return callProcedure(context.api, 'pro_oa_employee_tax_info_edit', [
        ['in_oa_employee_tax_info_id', 'integer', id],
        ['in_employee_id', 'integer', employee_id],
        ['in_year', 'integer', info_year],
        ['in_is_only', 'integer', is_only],
        ['in_ft_fs', 'varchar', ft_fs],
        ['in_ft_je', 'integer', ft_je],
      ])
    },
    // Without a year the query could match any year's record.
    findSimilar: async (sent) =>
      hasYear(sent) ? declarations(context, key).findSimilar(sent) : { is: 'accepted', answer: {} },
    newKey: (answer) => outParameters(answer).out_oa_employee_tax_info_id,
  }),
  mayExist: true,
  // The employee fields come after the stored ones so that they win. `openedYear` remembers which
  // year the loaded values belong to, for `onChange` to compare with.
  async loadInitial({ api, record: { info_year } }) {
    const user = await signedInUser(api)
    if (!user) return
    const query = tableQuery(table, [
      ['employee_id', '=', user.employeeID, 'integer'],
      ['info_year', '=', info_year, 'integer'],
    ])
    // Without a year nothing is queried and the form starts blank. An empty result gives a new
    // record, while a falsy one is returned as it is, so a failed lookup can't pass for a year
    // without a record.
    const stored = info_year ? optionalRows(await api.newauth('listquery_url', query)) : []
    return (
      stored && {
        ...stored[0],
        employee_id: user.employeeID,
        employee_name: user.employeeName,
        openedYear: info_year,
      }
    )
  },
  fields: {
    employee_id: hiddenKey(0),
    employee_name: display('姓名', { saved: false }),
    info_year: choice('申报年度', { items: years }),
    openedYear: hiddenKey('', { saved: false }),
    ...group('赡养老人', {
      is_only: choice('是否独生子女', {
        items: [
          { text: '是', value: 1 },
          { text: '否', value: 0 },
        ],
        // This is an item's value, not its position: 0 means 否, the second item.
        preselected: () => 0,
        visible: hasYear,
      }),
      ft_fs: choice('分摊方式', {
        items: ['赡养人平均分摊', '赡养人约定分摊', '被赡养人指定分摊'],
        visible: hasYear,
      }),
      ft_je: number('分摊金额', { integer: true, visible: hasYear }),
    }),
  },
  /** A record's year never changes: choosing another year opens that year's record. */
  onChange({ record, showRecord }, field) {
    if (field !== 'info_year') return
    const { info_year, openedYear } = record
    // The old year goes back before the other record is opened, so a user who declines to leave
    // unsaved input still has the matching year. With 2026 open, choosing 2025 restores 2026 and
    // then asks for 2025; choosing 2026 again opens nothing.
    Object.assign(record, { info_year: openedYear })
    if (info_year !== openedYear) return showRecord({ values: { info_year } })
  },
  onSaved({ lists }, wasNew) {
    // The first save gives the record the key its rows hang on, so the lists load then. The save
    // does not wait for them.
    if (!wasNew) for (const list of Object.values(lists)) void list.load()
  },
  refused: '保存主单数据失败,',
  lists: deductions,
  unsavedMessage: '请先保存后再审核。',
  actions: (form) => [
    { id: 'overbtn', label: '送审', run: () => form.runStep({ kind: 'next', run: () => submit(form) }) },
  ],
  pages: { Examine: {} },
})
