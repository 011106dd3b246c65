import { commonOpeners, newcommonOpeners } from '../../../core/pickeropeners'
import type { RowList } from '../../../rows/rowlist'
import { area, choice, group, kept, keptKey, recordActions, rowList, terminal, text } from '../../engine'

/** A customer who is a person, as the three files know him. Each leaves out the fields that its table hasn't. */

const grade = (...rows: string[]) => choice('客户类型', { rows, control: 'grxxpicker' })

const fieldsOf = (first: boolean) => ({
  /** The user's own post, whose units the picker lists; in the first generation all his posts. */
  in_dep_station_id: keptKey(0, { saved: false }),
  dep_station_id: keptKey(0),
  makeman_name: kept(''),
  client_name: text('客户姓名'),
  ...terminal(
    '所在单位',
    { unit_name: 'unit_name', unit_id: 'unit_id' },
    { first, control: 'zdmc', post: ({ record }) => record.in_dep_station_id },
  ),
  sex: text('性别'),
  borth_date: text('出生日期', { hint: '如 1980-05-20' }),
  client_kind: text('客户类别'),
  client_level: first ? grade('A级', 'B级') : grade('A级', 'B级', 'C级'),
  ...group('职务与学历', {
    client_dep: text('部门科室'),
    client_station: text('职务'),
    edu_level: text('学历'),
    school: text('毕业院校'),
    specialty: text('专业'),
    tech_kind: text('技术职称'),
  }),
  ...group('联系与拜访', {
    mobile: text('移动电话', { keys: 'tel' }),
    xqah: text('兴趣爱好'),
    borth_area: text('出生地'),
    work_memo: area('工作情况'),
    work_tel: text('工作电话', { keys: 'tel' }),
    time_area: text('方便时段'),
  }),
  ...group('家庭与个人', {
    home_family: area('家庭情况'),
    home_address: text('家庭住址'),
    home_tel: text('家庭电话', { keys: 'tel' }),
    email: text('电子邮箱', { keys: 'email' }),
    qq: text('QQ', { keys: 'numeric' }),
    msn: text('MSN', { keys: 'email' }),
  }),
  ...group('其他', {
    lastupdateman: text('最后更新人'),
    lastyearsales: text('去年销量'),
    hq_address: text('连锁总部地址'),
    car_msg: text('车辆及号牌'),
    society_client_station: text('社会职务'),
    bz: area('备注'),
  }),
})

export const named = [
  ['unit_name', '请选择客户所在单位名称！'],
  ['client_name', '请填写客户姓名！'],
  ['client_level', '请填写客户类型!'],
] as const

type Store = RowList['store']

export const personFile = ({
  first = false,
  family,
  work,
}: {
  first?: boolean
  family: Store
  work: Store
}) => ({
  key: 'client_id',
  fields: fieldsOf(first),
  lists: {
    familylist: rowList({
      title: '家庭成员',
      table: 'pub_client_family',
      key: 'client_family_id',
      store: family,
      fields: {
        family_relation: choice('关系', {
          rows: ['爱人', '子女', '父亲', '母亲', '其他'],
          control: 'gxpicker',
        }),
        name1: text('姓名'),
        work_unit: text('工作单位'),
        memo: text('备注'),
        borth_date: text('出生日期', { hint: '如 1980-05-20' }),
      },
    }),
    worklist: rowList({
      title: '工作经历',
      table: 'pub_client_work',
      key: 'client_work_id',
      store: work,
      controls: ['addwork', 'workconcel', 'worksave'],
      fields: { work_date: text('起止时间'), work_unit: text('工作单位'), work_memo: area('工作情况') },
    }),
  },
  actions: recordActions({
    what: '客户',
    finds: {
      opener: (first ? commonOpeners : newcommonOpeners).openmMyKH,
      control: 'khmc',
      key: 'client_id',
    },
    deletes: '您确定是否要删除当前客户信息，如果确认，数据将清除并不可恢复，请确认！',
    keeps: ['in_dep_station_id'],
  }),
})
