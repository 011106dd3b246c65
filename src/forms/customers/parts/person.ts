/*
 * Builds the common part of a customer profile form: its fields, the family and work lists, and
 * the search and delete actions. The caller supplies the store of each list and spreads the result
 * into its own form. The tables and the key given here also matter outside the page, because the
 * deletion of a customer's rows in file.ts is built from them.
 */
import { commonOpeners, newcommonOpeners } from '../../../core/navigation/pickerOpeners'
import type { RowList } from '../../../rows/rowList'
import {
  textarea,
  choice,
  group,
  hidden,
  hiddenKey,
  recordActions,
  rowList,
  terminal,
  text,
} from '../../engine'

/** The person fields shared by the three customer profile forms. Each omits those that its table lacks. */

const grade = (...items: string[]) => choice('客户类型', { items, control: 'grxxpicker' })

/**
 * The groups are spread into one flat object, so a field name may occur only once; a later one
 * would silently replace the earlier. The legacy form offers grades A and B, the other also C.
 */
const fieldsOf = (legacy: boolean) => ({
  /** The user's post, whose units the picker lists; in the legacy form, all their posts. */
  in_dep_station_id: hiddenKey(0, { saved: false }),
  dep_station_id: hiddenKey(0),
  makeman_name: hidden(''),
  client_name: text('客户姓名'),
  ...terminal(
    '所在单位',
    { unit_name: 'unit_name', unit_id: 'unit_id' },
    { legacy, control: 'zdmc', post: ({ record }) => record.in_dep_station_id },
  ),
  sex: text('性别'),
  borth_date: text('出生日期', { placeholder: '如 1980-05-20' }),
  client_kind: text('客户类别'),
  client_level: legacy ? grade('A级', 'B级') : grade('A级', 'B级', 'C级'),
  ...group('职务与学历', {
    client_dep: text('部门科室'),
    client_station: text('职务'),
    edu_level: text('学历'),
    school: text('毕业院校'),
    specialty: text('专业'),
    tech_kind: text('技术职称'),
  }),
  ...group('联系与拜访', {
    mobile: text('移动电话', { keyboard: 'tel' }),
    xqah: text('兴趣爱好'),
    borth_area: text('出生地'),
    work_memo: textarea('工作情况'),
    work_tel: text('工作电话', { keyboard: 'tel' }),
    time_area: text('方便时段'),
  }),
  ...group('家庭与个人', {
    home_family: textarea('家庭情况'),
    home_address: text('家庭住址'),
    home_tel: text('家庭电话', { keyboard: 'tel' }),
    email: text('电子邮箱', { keyboard: 'email' }),
    qq: text('QQ', { keyboard: 'numeric' }),
    msn: text('MSN', { keyboard: 'email' }),
  }),
  ...group('其他', {
    lastupdateman: text('最后更新人'),
    lastyearsales: text('去年销量'),
    hq_address: text('连锁总部地址'),
    car_msg: text('车辆及号牌'),
    society_client_station: text('社会职务'),
    bz: textarea('备注'),
  }),
})

/**
 * Pairs of a field and the message for it. file.ts puts them ahead of its own birthday check.
 */
export const identityChecks = [
  ['unit_name', '请选择客户所在单位名称！'],
  ['client_name', '请填写客户姓名！'],
  ['client_level', '请填写客户类型!'],
] as const

type Store = RowList['store']

/**
 * Each call creates new fields and lists. With legacy left out, the newer picker openers and the
 * three grades apply. in_dep_station_id is carried over to the next new customer, because the unit
 * picker reads the post from it and it is not a saved column.
 */
export const personFile = ({
  legacy = false,
  family,
  work,
}: {
  legacy?: boolean
  family: Store
  work: Store
}) => ({
  key: 'client_id',
  fields: fieldsOf(legacy),
  lists: {
    familylist: rowList({
      title: '家庭成员',
      table: 'pub_client_family',
      key: 'client_family_id',
      store: family,
      fields: {
        family_relation: choice('关系', {
          items: ['爱人', '子女', '父亲', '母亲', '其他'],
          control: 'gxpicker',
        }),
        name1: text('姓名'),
        work_unit: text('工作单位'),
        memo: text('备注'),
        borth_date: text('出生日期', { placeholder: '如 1980-05-20' }),
      },
    }),
    worklist: rowList({
      title: '工作经历',
      table: 'pub_client_work',
      key: 'client_work_id',
      store: work,
      controls: ['addwork', 'workconcel', 'worksave'],
      fields: { work_date: text('起止时间'), work_unit: text('工作单位'), work_memo: textarea('工作情况') },
    }),
  },
  actions: recordActions({
    noun: '客户',
    search: {
      opener: (legacy ? commonOpeners : newcommonOpeners).openmMyKH,
      control: 'khmc',
      key: 'client_id',
    },
    confirmDelete: '您确定是否要删除当前客户信息，如果确认，数据将清除并不可恢复，请确认！',
    carryOver: ['in_dep_station_id'],
  }),
})
