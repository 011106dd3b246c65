import type { Row } from '../../core/api/answers'
import {
  textarea,
  choice,
  datetime,
  group,
  listForm,
  rowList,
  text,
  type Control,
  type RowStore,
} from '../engine'

const key = 'oa_job_apply_xxdtl_id'

/** A row store that lasts only as long as the page. */
function inMemory(): RowStore {
  const rows = new Map<unknown, Row>()
  let lastKey = 0
  const put = async (row: Row) => rows.set(row[key], row).get(row[key])
  return {
    list: async () => [...rows.values()],
    add: (row) => put({ ...row, [key]: ++lastKey }),
    update: put,
    remove: async (row) => rows.delete(row[key]),
  }
}

const studyDate = datetime('时间')

const xxjlList = rowList({
  title: '学习经历',
  table: 'oa_job_apply_xxdtl',
  fields: {
    school: text('学校'),
    study_date: {
      ...studyDate,
      // The control has one name in a new row and another in an edited one.
      render: ({ field, ...rest }: Control) =>
        studyDate.render?.({
          ...rest,
          field: { ...field, control: rest.formState.record[key] ? 'xxsj1' : 'xxsj' },
        }),
    },
    study_memo: textarea('备注'),
    witness: text('证明人'),
  },
  controls: ['addxuexi', 'concel', 'save'],
  store: inMemory,
})

/** A job application. Nothing is sent to a server. */
export default listForm({
  title: '求职申请',
  fields: {
    qzgw: text('求职岗位'),
    ...group('个人信息', {
      employee_name: text('姓名'),
      sex: choice('性别', { control: 'sexpicker', items: ['男', '女'] }),
      borth_date: datetime('出生年月', { control: 'csny' }),
      borth_area: text('出生地'),
      id_card: text('身份证号'),
      mobile_phone: text('手机号码', { keyboard: 'tel' }),
      email: text('电子邮箱', { keyboard: 'email' }),
      qq: text('QQ号码', { keyboard: 'numeric' }),
      edu_level: text('教育程度'),
    }),
  },
  lists: { xxjlList },
  onePage: true,
  lock: 'never',
  loadInitial: async () => ({}),
  pages: { qzsq: {} },
})
