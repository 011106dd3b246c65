/*
 * Derives personal details from an employee's key and fills the tables of relatives, social
 * security places and candidates from fixed lists. joinDate and studyOf depend on nothing but
 * employee_id, so repeated requests give the same answer without anything being stored.
 * addPersonnel needs the list of people to find whom the relatives belong to.
 */
import type { Person } from '../../server/people'
import type { Row, Tables } from '../../server/tables'

/** Places where social security is paid, by region and province. */
const socialPlaces: Record<string, Record<string, string[]>> = {
  华东: { 浙江省: ['杭州市', '宁波市', '温州市'], 江苏省: ['南京市', '苏州市'] },
  华南: { 广东省: ['广州市', '深圳市'] },
  华北: { 北京市: ['北京市'] },
}

/** Name, sex, birth, home, phone and education of the people who have applied for a job. */
const candidates = [
  ['林晓彤', '女', '1996-04', '浙江绍兴', '13900010001', '本科'],
  ['徐志远', '男', '1993-11', '浙江金华', '13900010002', '本科'],
  ['马思琪', '女', '1998-07', '江苏常州', '13900010003', '硕士'],
  ['唐浩然', '男', '1995-02', '安徽芜湖', '13900010004', '大专'],
  ['方雅婷', '女', '1994-09', '浙江嘉兴', '13900010005', '本科'],
]

/** Relation, name, birth and work of an employee's relatives. */
const relatives = [
  ['配偶', '张伟明', '1988-03-15', '杭州市第三人民医院'],
  ['子女', '张子涵', '2016-09-02', ''],
  ['父亲', '陈国强', '1958-06-21', '退休'],
]

/**
 * School and specialty, picked by the remainder of the employee's key. Adding a pair changes the
 * divisor and so moves many employees to another school.
 */
const studies = [
  ['浙江中医药大学', '中药学'],
  ['中国药科大学', '药学'],
  ['浙江工商大学', '市场营销'],
  ['南京财经大学', '会计学'],
]

/**
 * Turns any non-negative key into a month from '01' to '12': 14 gives '03' and 12 gives '01'.
 */
const two = (number: number) => String((number % 12) + 1).padStart(2, '0')

/**
 * The years run from 2012 to 2022. Key 14 gives '2015-03-01'.
 */
export const joinDate = ({ employee_id }: Person): string =>
  `${2012 + (employee_id % 11)}-${two(employee_id)}-01`

/** An employee's education. */
export function studyOf({ employee_id }: Person): Row {
  // Key 6 leaves 2 and takes the third pair.
  const [school = '', specialty = ''] = studies[employee_id % studies.length] ?? []
  // Years of birth run from 1980 to 1994, and key 14 gives '1994-03-18'. The month is the same as
  // that of the join date.
  const borth_date = `${1980 + (employee_id % 15)}-${two(employee_id)}-18`
  return { borth_date, edu_level: '本科', specialty, school }
}

/** Fills the tables of relatives, candidates and places. */
export function addPersonnel(tables: Tables, people: Person[]): void {
  // With no people this is undefined, and the relatives are stored under employee 0.
  const [representative] = people
  for (const [family_relation = '', name = '', borth_date = '', work_unit = ''] of relatives) {
    // The card number is filled up to 18 digits: six fixed ones, the birth date without its
    // hyphens, as 19880315, and four zeros.
    tables.insert('oa_employee_family', 'employee_family_id', {
      employee_id: representative?.employee_id ?? 0,
      employee_arch_id: 0,
      family_relation,
      name,
      work_unit,
      memo: '',
      borth_date,
      jl_id_card: `330106${borth_date.replaceAll('-', '')}0000`,
      man_gj: '中国',
      home_address: '浙江省杭州市西湖区',
    })
  }
  // Each city becomes a row of its own that repeats its region and province.
  for (const [sq, provinces] of Object.entries(socialPlaces)) {
    for (const [province, cities] of Object.entries(provinces)) {
      for (const city of cities) tables.insert('oa_social', 'oa_social_id', { sq, province, city })
    }
  }
  candidates.forEach(([employee_name = '', sex = '', born = '', home = '', phone = '', level = ''], at) => {
    // Only year and month of birth are known, so the card number adds 01 as the day: '1996-04'
    // becomes 199604 followed by 010000.
    const candidate = tables.insert('pub_employee_recuit', 'pub_employee_recuit_id', {
      employee_name,
      sex,
      borth_date: born,
      borth_area: home,
      id_card: `330106${born.replace('-', '')}010000`,
      mobile_phone: phone,
      email: `hr${at + 1}@example.com`,
      qq: `1000${at + 1}`,
      edu_level: level,
    })
    // The key given by the insert links the interview row to its candidate.
    const { pub_employee_recuit_id = null } = candidate
    // Candidates at odd positions get no interview row. Positions 0, 2 and 4 do, with the scores
    // 90, 88 and 86.
    if (at % 2) return
    tables.insert('oa_hr_mspg', 'oa_hr_mspg_id', {
      pub_employee_recuit_id,
      employee_name,
      mobile_phone: phone,
      Interview_jg: '1',
      Interview_score: String(90 - at),
    })
  })
}
