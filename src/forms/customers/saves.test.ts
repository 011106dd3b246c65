import { added, member, mine, newest, stored, testSaves, updated, type Entry } from '../../../tests/forms'

const unit_name = '杭州市第一人民医院'
const unit_id = stored('xs_unit', 'unit_id', { unit_name })

const person = {
  client_name: '欧阳明月',
  unit_name,
  sex: '女',
  borth_date: '1980-05-20',
  client_kind: '处方医生',
  client_level: 'B级',
  client_dep: '儿科',
  client_station: '副主任',
  edu_level: '博士',
  school: '浙江大学',
  specialty: '临床医学',
  tech_kind: '副主任医师',
  mobile: '13800000520',
  xqah: '书法',
  work_memo: '每周三出诊',
  work_tel: '0571-8700001',
  time_area: '下午四点以后',
  home_family: '三口之家',
  home_address: '文三路 1 号',
  home_tel: '0571-8700002',
  email: 'ouyang@example.com',
  qq: '10001',
  msn: 'ouyang@example.org',
}
const born = { ...person, borth_area: '绍兴' }
const chain = { lastyearsales: '12万', hq_address: '解放路 2 号', car_msg: '浙A·00520', bz: '老客户' }
const relative = {
  family_relation: '子女',
  name1: '欧阳小雨',
  work_unit: '学军小学',
  memo: '三年级',
  borth_date: '2017-01-09',
}
const job = { work_date: '2006至2012', work_unit: '省儿童医院', work_memo: '住院医师' }

const [family, work] = [
  ['pub_client_family', 'client_family_id'],
  ['pub_client_work', 'client_work_id'],
] as const
const anonymous = { NotSaveUserInfo: true }
const owned = { dep_station_id: mine('station_id'), unit_id }

function file(table: string, fills: Record<string, string>, besides = {}): Entry {
  const client_id = newest(table, 'client_id')
  const record = { ...owned, ...fills, ...besides }
  return {
    fills,
    arrives: added([table, 'client_id'], { client_id: 0, ...record }, anonymous),
    again: updated([table, 'client_id'], { client_id, ...record }),
    later: [
      {
        adds: '家庭成员',
        fills: relative,
        arrives: added(family, { client_family_id: 0, client_id, ...relative }, anonymous),
      },
      {
        adds: '工作经历',
        fills: job,
        arrives: added(work, { client_work_id: 0, client_id, ...job }, anonymous),
      },
      {
        edits: ['工作经历', '省儿童医院'],
        fills: { work_memo: '主治医师' },
        arrives: updated(work, { client_work_id: newest(...work), client_id, ...job, work_memo: '主治医师' }),
      },
    ],
  }
}

const client_id = newest('pub_client', 'client_id')
const profile = { ...person, ...owned }

testSaves({
  'qelkhzl/Apply': (set) =>
    set === 'views'
      ? file(
          'pub_client',
          { ...born, ...chain, society_client_station: '学会委员' },
          { makeman_name: mine('station_name') },
        )
      : file('pub_client', born),
  'qelvipkhzl/Apply': file('pub_client_vip', { ...born, ...chain, lastupdateman: '陈晓雯' }),
  'person/Apply': {
    fills: person,
    arrives: member('khzl/addMainInfo', { client_id: 0, ...profile, isNew: true }),
    again: member('khzl/updateMainInfo', { client_id, ...profile, isNew: false }),
    later: [
      {
        adds: '家庭成员',
        fills: relative,
        arrives: member('khzl/addSubInfo', { client_family_id: 0, client_id, ...relative }),
      },
      {
        adds: '工作经历',
        fills: job,
        arrives: member('khzl/addWorkInfo', { client_work_id: 0, client_id, ...job }),
      },
      {
        edits: ['家庭成员', '欧阳小雨'],
        fills: { memo: '四年级' },
        arrives: member('khzl/updateSubInfo', {
          client_family_id: newest(...family),
          client_id,
          ...relative,
          memo: '四年级',
        }),
      },
    ],
  },
})
