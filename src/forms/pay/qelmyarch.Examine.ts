import { outParameters, type Row } from '../../core/answers'
import { signedInUser } from '../../core/baseinfo'
import { accepted } from '../../core/office'
import { functionCall } from '../../core/procedures'
import { rowsWhere } from '../../core/queries'
import { alert } from '../../platform/dialogs'
import { choice, group, inTable, keptKey, number, recordForm, shown, type Form } from '../engine'
import { deductions } from './parts/deductions'

const table = 'oa_employee_tax_info'
const declarations = inTable(table, { knownBy: { employee_id: 'integer', info_year: 'integer' } })

const years = async () =>
  [-1, 0, 1]
    .map((offset) => new Date().getFullYear() + offset)
    .map((value) => ({ text: String(value), value }))

const hasYear = (record: Row) => !!record.info_year

async function submit({ office, record, key }: Pick<Form, 'office' | 'record' | 'key'>) {
  const request = functionCall('pro_oa_employee_tax_info_yes', [
    ['in_oa_employee_tax_info_id', 'int', key()],
    ['in_status', 'int', 1],
    ['in_makeman', 'varchar', record.employee_name],
  ])
  if (await accepted(await office.newauth('funcnonequery_url', request), { first: 'errorMsgTxt' }))
    await alert('送审成功！')
}

/** The user's special deductions from the income tax, one record a year. Despite its name the page is no approval. */
export default recordForm({
  title: '专项附加扣除',
  key: 'oa_employee_tax_info_id',
  sending: (basis, key) => ({
    ...declarations(basis, key),
    write(id) {
      const { employee_id, info_year, is_only, ft_fs, ft_je } = basis.values()
      return basis.office.newauth(
        'funcnonequery_url',
        functionCall('pro_oa_employee_tax_info_edit', [
          ['in_oa_employee_tax_info_id', 'integer', id],
          ['in_employee_id', 'integer', employee_id],
          ['in_year', 'integer', info_year],
          ['in_is_only', 'integer', is_only],
          ['in_ft_fs', 'varchar', ft_fs],
          ['in_ft_je', 'integer', ft_je],
        ]),
      )
    },
    // Without a year the query might find the record of any.
    similar: async (sent) => (hasYear(sent) ? declarations(basis, key).similar(sent) : []),
    newKey: (answer) => outParameters(answer).out_oa_employee_tax_info_id,
  }),
  mayExist: true,
  async begins({ office, record: { info_year } }) {
    const user = await signedInUser(office)
    if (!user) return
    const stored = info_year
      ? await rowsWhere(office, table, [
          ['employee_id', '=', user.employeeID, 'integer'],
          ['info_year', '=', info_year, 'integer'],
        ])
      : []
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
    employee_id: keptKey(0),
    employee_name: shown('姓名', { saved: false }),
    info_year: choice('申报年度', { rows: years }),
    openedYear: keptKey('', { saved: false }),
    ...group('赡养老人', {
      is_only: choice('是否独生子女', {
        rows: [
          { text: '是', value: 1 },
          { text: '否', value: 0 },
        ],
        preselected: () => 0,
        when: hasYear,
      }),
      ft_fs: choice('分摊方式', {
        rows: ['赡养人平均分摊', '赡养人约定分摊', '被赡养人指定分摊'],
        when: hasYear,
      }),
      ft_je: number('分摊金额', { integer: true, when: hasYear }),
    }),
  },
  /** A record keeps its year: the chosen one opens a record of its own. */
  changed({ record, turnTo }, field) {
    if (field !== 'info_year') return
    const { info_year, openedYear } = record
    Object.assign(record, { info_year: openedYear })
    if (info_year !== openedYear) return turnTo({ values: { info_year } })
  },
  saved({ lists }, wasNew) {
    if (!wasNew) for (const list of Object.values(lists)) void list.load()
  },
  refused: '保存主单数据失败,',
  lists: deductions,
  unsaved: '请先保存后再审核。',
  actions: (form) => [
    { id: 'overbtn', label: '送审', run: () => form.take({ way: 'next', run: () => submit(form) }) },
  ],
  pages: { Examine: {} },
})
