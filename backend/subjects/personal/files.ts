/*
 * Keeps one personnel file per employee, along with rows for family, work and study that point to
 * it by the file's key. Reads find the file by the caller's employee_id, while changes name a key
 * and pass through ownRow. A page first adds the main record, then updates it or adds rows to it,
 * and finally submits it, which sets its status and date. The demo data fills a file for each
 * person and links relatives already in the table.
 */
import { dayText } from '../../server/dates'
import { serverFunction, type Functions } from '../../server/functions/function'
import { modelService, type LegacyCall, type LegacyService } from '../../server/legacy/call'
import type { Person } from '../../server/people'
import { refuse } from '../../server/responses'
import { id, object, row } from '../../server/schema'
import type { Firm } from '../../server/service'
import type { Row, Value } from '../../server/tables'
import { studyOf } from '../organisation/personnel'
import { ownRow } from './owned'

/**
 * The tables of family, work and study rows use the same column name to refer to their file.
 */
const [table, key] = ['oa_employee_arch', 'employee_arch_id']

const identityOf = ({ employee_id, employee_no, employee_name }: Person) => ({
  employee_id,
  employee_no,
  employee_name,
})
/**
 * Yields nothing while the employee has no file; callers then fall back to an empty list or to the
 * bare identity.
 */
const fileOf = ({ tables, user }: LegacyCall) => tables.find(table, 'employee_id', user.employee_id)
const ownFile = (call: LegacyCall, fileId: Value | undefined) => ownRow(call, table, key, fileId)

/**
 * Takes isNew out of the values so that it is not stored, and refuses when it is set, as there is
 * no saved file to change yet. It returns the stored row itself, which main_submit passes on to
 * submit.
 */
function update({ isNew, ...values }: Row, call: LegacyCall) {
  if (isNew) refuse('请先保存基本信息！')
  return Object.assign(ownFile(call, values[key]), values)
}

function submit(file: Row, arch_status: number) {
  Object.assign(file, { arch_status, subit_rq: dayText(new Date()) })
  return {}
}

/**
 * Wrapping and flattening turns a file into a list of one and a missing file into an empty list,
 * so the reply is a list either way.
 */
export const fileFunctions: Functions = {
  GetOAEmployeeArchByUserID: serverFunction({ in_employee_no: 'varchar' }, ({ in_employee_no }, call) =>
    in_employee_no === call.user.employee_no ? [fileOf(call) ?? []].flat() : refuse('只能查询本人的档案'),
  ),
  pro_oa_employee_arch_yes: serverFunction({ in_employee_arch_id: 'int', in_status: 'int' }, (values, call) =>
    submit(ownFile(call, values.in_employee_arch_id), values.in_status),
  ),
  getareaadmininfobyid: serverFunction({ in_level: 'int', 'in_id ': 'int' }, (values, { tables }) =>
    tables
      .rows('pub_area_admin')
      .filter((area) => area.area_admin_level === values.in_level && area.parent_id === values['in_id ']),
  ),
}

/**
 * Builds the three services of one kind of row. The name employee_work, for example, gives the
 * table oa_employee_work and the key employee_work_id; the other arguments are the service names
 * under myarch.
 */
function rowServices(name: string, list: string, add: string, update: string): Record<string, LegacyService> {
  const [rows, rowKey] = [`oa_${name}`, `${name}_id`]
  return {
    [`myarch/${list}`]: modelService(object({ employee_arch_id: id }), ({ employee_arch_id }, call) => {
      const file = ownFile(call, employee_arch_id)
      return call.tables.rows(rows).filter((one) => one[key] === file[key])
    }),
    [`myarch/${add}`]: modelService(row, (values, call) => {
      // Only the refusal matters here: it keeps a row from being added to another employee's file.
      ownFile(call, values[key])
      return { [rowKey]: call.tables.insert(rows, rowKey, values)[rowKey] }
    }),
    [`myarch/${update}`]: modelService(row, (values, call) => {
      // This checks the row's own employee_id or user_id, not the owner of the file it points to.
      Object.assign(ownRow(call, rows, rowKey, values[rowKey]), values)
    }),
  }
}

/**
 * Takes the last photo in the list of that kind, or 0 when there is none.
 */
const newestPhoto = (kind: string) =>
  modelService(object({}), (_, { files, user }) => ({
    file_id: files.of(String(user.employee_id), kind).at(-1)?.file_id ?? 0,
  }))

export const fileServices: Record<string, LegacyService> = {
  'myarch/getdetail': modelService(object({}), (_, call) => fileOf(call) ?? identityOf(call.user)),
  'myarch/addMainInfo': modelService(row, ({ isNew, ...values }, call) => {
    // Both conditions are needed to keep one file per employee: the page must say the record is
    // new, and none may exist yet.
    if (!isNew || fileOf(call)) refuse('档案已经存在，不能再次新增')
    const { employee_id } = call.user
    // The caller's employee_id comes after the sent values and so overrides any id among them.
    return { employee_id, [key]: call.tables.insert(table, key, { ...values, employee_id })[key] }
  }),
  'myarch/updateMainInfo': modelService(row, (values, call) => void update(values, call)),
  'myarch/main_submit': modelService(row, (values, call) => submit(update(values, call), 1)),
  'myarch/GetMyPhoto': newestPhoto('人员档案证照'),
  'myarch/GetMyLivePhoto': newestPhoto('人员档案生活照'),
  ...rowServices('employee_family', 'GetFamilyList', 'addSubInfo', 'updateSubInfo'),
  ...rowServices('employee_work', 'GetWorkList', 'addWorkInfo', 'updateWorkInfo'),
  ...rowServices('employee_study', 'GetStudyList', 'addStudyInfo', 'updateStudyInfo'),
}

/** Writes a file for every employee, and puts the known relatives into it. */
export function addFiles({ tables, people }: Firm) {
  const street =
    tables.get('pub_area_admin', 'area_all_name', '浙江省杭州市西湖区城东街道').area_admin_id ?? 0
  // The prefix makes the column names: hj gives hj_province, hj_city and so on. Both addresses
  // share one street id.
  const address = (of: string) => ({
    [`${of}_province`]: '浙江省',
    [`${of}_city`]: '杭州市',
    [`${of}_q`]: '西湖区',
    [`${of}_jd`]: '城东街道',
    [`${of}_area_id`]: street,
  })
  for (const person of people) {
    const study = studyOf(person)
    // Other fields derive from this text: 1985-03-12 puts 19850312 into id_card and makes
    // grad_date 2007-06-30.
    const born = String(study.borth_date)
    const file = tables.insert(table, key, {
      ...identityOf(person),
      ...study,
      ...address('hj'),
      ...address('home'),
      sex: person.employee_id % 2 ? '女性' : '男性',
      embrace: '群众',
      nation: '汉族',
      borth_area: '浙江杭州',
      id_card: `330106${born.replaceAll('-', '')}002X`,
      id_card_xq: '2036-05-20',
      hj_xz: '城镇',
      hj_area: '杭州市西湖区',
      home_address: '文三路 88 号 3 幢 502 室',
      mobile_phone: person.mobile_phone,
      email: `${person.employee_no.toLowerCase()}@example.com`,
      grad_date: `${Number(born.slice(0, 4)) + 22}-06-30`,
      bank_name: '中国建设银行杭州滨江支行',
      sb_pay: `621700154001234${person.employee_id}`,
      arch_status: 0,
      subit_rq: null,
      sp_rq: null,
    })
    // Relatives have to be in the table before this runs, since it only sets the file key on rows
    // it finds.
    for (const relative of tables.rows('oa_employee_family')) {
      if (relative.employee_id === person.employee_id) relative[key] = file[key] ?? 0
    }
  }
}
