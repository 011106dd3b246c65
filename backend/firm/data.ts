/*
 * Fills the demo firm's tables with lookup lists, periods, leave balances and punches, and calls
 * neighbouring modules for the rest, such as budgets, sales and customers. furnish is the entry
 * and runs the helpers one after the other; those defined here return nothing and leave their
 * results in the Tables object they are given. They reckon dates from the current day and leave
 * days from a person's place in the list, so nothing here is random.
 */
import { dayText, inDays, timeText } from '../dates'
import type { Row, Tables } from '../tables'
import { addAreas } from './areas'
import { addBudgets } from './budgets'
import { addCustomers } from './customers'
import { addGoals } from './goals'
import { addPayAccounts } from './payaccounts'
import type { Person } from './people'
import { addPersonnel } from './personnel'
import { addSales } from './sales'

/** The entries of each class list, by the flag under which forms ask for it. */
const classes: Record<string, string[]> = {
  'OA|RESTLX': ['年假', '无薪事假', '病假', '婚假', '产假', '流产假', '产检假', '丧假', '陪产假'],
  'XS|CLWZ': ['陈列架', '宣传单页', '海报', '礼品', '样品'],
  'XS|KHLX': ['连锁', '单店', '一级医院', '二级医院', '三级医院', '社区医院', '经销商', '分销商'],
  'XS|YWLX': ['自营', '代理', '直供'],
  'XS|HKFS': ['30天', '60天', '90天', '现款'],
  'CLIENT|BFJG': ['已达成', '部分达成', '未达成', '客户不在'],
  'CK|JS': ['银行转账', '承兑汇票', '现金'],
  'OA|FXHD': ['买赠', '满减', '陈列奖励'],
  'FEE|FT': ['差旅费', '招待费', '会议费', '办公费'],
  'UNIT|LX': ['商业公司', '连锁药店', '单体药店', '医院'],
  'STATION|FL': [
    '销售代表',
    '大区经理',
    '省区经理',
    '主管',
    '人事专员',
    '行政专员',
    '会计',
    '产品经理',
    '市场专员',
    '商务代表',
  ],
}

const departmentTypes = { XS: '销售部门', ZN: '职能部门' }

/**
 * The place in this list makes the code, DA01 to DA04. The demo requests write DA04 with 人事档案室 in
 * their headers, so a change of order would part the two.
 */
const archiveRooms = ['公司档案室', '浙江档案室', '江苏档案室', '人事档案室']

function addClasses(tables: Tables): void {
  const add = (flag: string, class_name: string, class_code: string) =>
    tables.insert('pub_class', 'class_id', { flag, class_name, class_code })
  for (const [flag, names] of Object.entries(classes)) {
    // Codes count from 1 and have two digits: the first name gets 01, the tenth 10.
    names.forEach((name, at) => add(flag, name, String(at + 1).padStart(2, '0')))
  }
  // Here the key itself is the code, XS or ZN, not a running number.
  for (const [code, name] of Object.entries(departmentTypes)) add('DEP|LX', name, code)
}

/** This and the next period of each kind, with their first and last day. */
function addPeriods(tables: Tables): void {
  const today = new Date()
  const [year, month] = [today.getFullYear(), today.getMonth()]
  // Offset from today back to Monday, with getDay counting Sunday as 0. On a Wednesday (3 + 6) % 7
  // gives 2, so -2; on a Sunday it gives 6, so the week still ends on that Sunday.
  const monday = -((today.getDay() + 6) % 7)
  const add = (period_class: string, period_name: string, start: Date, end: Date) =>
    tables.insert('pub_period', 'period_id', {
      period_class,
      period_name,
      write_start_date: dayText(start),
      write_end_date: dayText(end),
    })
  for (const next of [0, 1]) {
    const [start, end] = [inDays(monday + 7 * next), inDays(monday + 7 * next + 6)]
    add('周', `${dayText(start)}至${dayText(end)}`, start, end)
    // Date carries an overflowing month into the next year: in December, month + 1 is 12 and
    // becomes January.
    const first = new Date(year, month + next, 1)
    // Day 0 of a month is the last day of the month before, so no month lengths are needed. The
    // longer periods below end the same way.
    add('月', `${first.getFullYear()}年${first.getMonth() + 1}月`, first, new Date(year, month + next + 1, 0))
    // Steps back to the quarter's first month. In November month is 10, and 10 - 1 = 9 is October;
    // adding 3 gives 12, January of the following year, which is why the name takes its year from
    // this date.
    const quarter = new Date(year, month - (month % 3) + 3 * next, 1)
    const quarterName = `${quarter.getFullYear()}年第${quarter.getMonth() / 3 + 1}季度`
    add('季度', quarterName, quarter, new Date(quarter.getFullYear(), quarter.getMonth() + 3, 0))
    add('半年度', `${year + next}年上半年`, new Date(year + next, 0, 1), new Date(year + next, 6, 0))
    add('年度', `${year + next}年`, new Date(year + next, 0, 1), new Date(year + next, 12, 0))
  }
}

function addLeave(tables: Tables, people: Person[]): void {
  const year = new Date().getFullYear()
  people.forEach(({ employee_id }, at) => {
    for (const year_num of [year - 1, year]) {
      // Last year counts 5 days used and this year 0 to 3, while the entitlement is 5, 10 or 15,
      // so use never exceeds it. The sixth person (at = 5) has 15 days and has used 1 this year.
      const use_num = year_num === year ? at % 4 : 5
      const balance = { year_num, employee_id, year_rest_num: 5 + (at % 3) * 5, use_num }
      tables.insert('pub_employee_year_rest_dtl', 'pub_employee_year_rest_dtl_id', balance)
    }
  })
}

/** A punch of each working day of the last month; on some days the employee came late or forgot to sign out. */
function addPunches(tables: Tables, { employee_id, station_id }: Person): void {
  for (let day = -30; day < 0; day++) {
    const date = inDays(day)
    // getDay gives 0 on Sunday and 6 on Saturday, and both leave no remainder.
    if (date.getDay() % 6 === 0) continue
    // Days -9, -18 and -27 are late, and -11 and -22 lack the sign-out, unless they fell on a
    // weekend.
    const isLate = day % 9 === 0
    const isForgotten = day % 11 === 0
    const punch: Row = {
      employee_id,
      employee_stationid: station_id,
      work_date: dayText(date),
      in_work_time: timeText(isLate ? inDays(day, 9, 21) : inDays(day, 8, 52)),
      in_work_addr: '浙江省杭州市滨江区江南大道588号',
      in_flag: isLate ? '迟到' : '正常',
      out_work_time: isForgotten ? '' : timeText(inDays(day, 17, 36)),
      out_work_addr: isForgotten ? '' : '浙江省杭州市西湖区文三路90号',
      out_flag: isForgotten ? '未签退' : '正常',
      report_makedate: '',
      report_memo: '',
      isworkflowapproved: 0,
    }
    tables.insert('oa_work_inout', 'oa_work_inout_id', punch)
  }
}

/** Fills the tables that the forms and their pickers read. */
export function furnish(tables: Tables, people: Person[]): void {
  addClasses(tables)
  addPeriods(tables)
  addLeave(tables, people)
  addBudgets(tables, people)
  addGoals(tables, people)
  addPersonnel(tables, people)
  addPayAccounts(tables, people)
  addSales(tables, people)
  addCustomers(tables, people)
  addAreas(tables)
  // The first person in the list alone gets punches; an empty list gives none.
  const [representative] = people
  if (representative) addPunches(tables, representative)
  archiveRooms.forEach((arch_name, at) => {
    tables.insert('oa_arch', 'arch_id', { arch_code: `DA0${at + 1}`, arch_name })
  })
  for (const query_name of ['全部产品', '重点产品', '新品']) {
    tables.insert('pub_query', 'query_id', { query_name })
  }
  for (const hr_up_class_name of ['劳动合同', '学历证明', '体检报告']) {
    tables.insert('hr_up_class', 'hr_up_class_id', { hr_up_class_name })
  }
}
