/*
 * Holds the firm's departments with their staff and turns them into table rows and the list of
 * people. A department gets its key from its insert, while employees and posts draw theirs from
 * counters. One pass builds the people, and the employee and post tables are filled from them
 * afterwards.
 */
import type { Person } from '../../server/people'
import type { Tables } from '../../server/tables'

interface Department {
  name: string
  /** Code of the department's type. */
  type: string
  /** Name, post and type of post; the type is left out where it equals the post's name. */
  staff: [string, string, string?][]
}

/**
 * The order matters: employee numbers run on through the whole list, so someone added in the
 * middle renumbers all who follow. Other code also takes the first person as its sample employee.
 */
const departments: Department[] = [
  {
    name: '浙江省区',
    type: 'XS',
    staff: [
      ['陈晓雯', '杭州销售代表', '销售代表'],
      ['王建国', '杭州大区经理', '大区经理'],
      ['周敏', '浙江省区经理', '省区经理'],
      ['吴俊杰', '宁波销售代表', '销售代表'],
      ['郑雅琴', '温州销售代表', '销售代表'],
      ['孙立群', '宁波大区经理', '大区经理'],
    ],
  },
  {
    name: '人事行政部',
    type: 'ZN',
    staff: [
      ['李静', '人事专员'],
      ['何文斌', '人事专员'],
      ['高秀兰', '行政主管', '主管'],
      ['罗天宇', '行政专员'],
    ],
  },
  {
    name: '江苏省区',
    type: 'XS',
    staff: [
      ['赵海峰', '江苏省区经理', '省区经理'],
      ['钱伟', '南京大区经理', '大区经理'],
      ['冯雪梅', '南京销售代表', '销售代表'],
      ['蒋志强', '苏州销售代表', '销售代表'],
      ['沈佳怡', '无锡销售代表', '销售代表'],
    ],
  },
  {
    name: '财务部',
    type: 'ZN',
    staff: [
      ['韩丽华', '财务主管', '主管'],
      ['杨帆', '会计'],
      ['朱明月', '出纳', '会计'],
      ['秦浩', '会计'],
    ],
  },
  {
    name: '市场部',
    type: 'ZN',
    staff: [
      ['许文婷', '市场主管', '主管'],
      ['曹磊', '产品经理'],
      ['彭思远', '产品经理'],
      ['邓可欣', '市场专员'],
      ['董一鸣', '市场专员'],
    ],
  },
  {
    name: '商务部',
    type: 'XS',
    staff: [
      ['魏建平', '商务主管', '主管'],
      ['姜海燕', '华东商务代表', '商务代表'],
      ['韦国栋', '华南商务代表', '商务代表'],
    ],
  },
  // Its stores are awarded for less growth than the others.
  { name: '浙江二区', type: 'XS', staff: [['陆佳明', '绍兴销售代表', '销售代表']] },
]

/** Fills the tables of departments and employees; the employees' rows are the people of the firm. */
export function addStaff(tables: Tables): Person[] {
  const people: Person[] = []
  for (const { name: dep_name, type: dep_lx, staff } of departments) {
    // The department is inserted before its staff because each person carries the key that the
    // insert returns.
    const dep_id = Number(tables.insert('pub_dep', 'dep_id', { dep_name, dep_lx }).dep_id)
    // A post without a type takes its own name as type, so '会计' is both.
    for (const [employee_name, station_name, station_lx = station_name] of staff) {
      // Counts across departments and starts at 1. The twelfth person becomes A012 with the phone
      // number 13800000012; the padding keeps both at a fixed length.
      const number = people.length + 1
      people.push({
        employee_id: tables.nextKey('employee_id'),
        employee_no: `A${String(number).padStart(3, '0')}`,
        employee_name,
        mobile_phone: `1380000${String(number).padStart(4, '0')}`,
        dep_id,
        dep_name,
        dep_lx,
        station_id: tables.nextKey('station_id'),
        station_name,
        station_lx,
      })
    }
  }
  // The rows already have their keys, so they are pushed without an insert. Both pushes and the
  // returned array hold the same objects, so a change to a person made in place is not confined to
  // one of them.
  tables.rows('pub_employee').push(...people)
  tables.rows('pub_employee_view').push(...people)
  // One post per person, with station_id renamed to the key that the posts' table uses.
  const posts = people.map(({ station_id, station_lx }) => ({ dep_station_id: station_id, station_lx }))
  tables.rows('pub_dep_station').push(...posts)
  return people
}
