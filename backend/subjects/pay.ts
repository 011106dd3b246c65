/*
 * Calculates monthly pay, its detail lines, yearly totals and promotion fees from an employee and
 * the number of a month, without storing any of it. Totals and detail lines come from the same
 * functions, so they agree. The key of a month's pay carries both employee and month, and the
 * detail requests take it apart again. Requests answer for the signed-in user, while the yearly
 * view covers all people.
 */
import { Big } from 'big.js'
import { serverFunction } from '../server/functions/function'
import { withTypeAliases } from '../server/functions/parameters'
import type { LegacyCall } from '../server/legacy/call'
import type { Person } from '../server/people'
import { refuse } from '../server/responses'
import { object } from '../server/schema'
import { service, type Call } from '../server/service'
import type { Subject } from '../server/subject'

/** Months are counted from January of this year on. */
const firstYear = 2022
/**
 * Month 14 lies in 2023, and nameOf calls it '2023年3月'.
 */
const yearOf = (month: number) => firstYear + Math.floor(month / 12)
const nameOf = (month: number) => `${yearOf(month)}年${(month % 12) + 1}月`

/** The months that have been paid, the last one first. */
function paidMonths(): number[] {
  const today = new Date()
  // The number of the current month equals the count of months before it. In March 2023 it is 14,
  // so the list runs from 13, February, down to 0, and the current month is left out.
  const length = (today.getFullYear() - firstYear) * 12 + today.getMonth()
  return Array.from({ length }, (_, ago) => length - 1 - ago)
}

/**
 * The memo may be missing; linesOf then sends an empty text.
 */
type Line = [item_name: string, je: number, memo?: string]

/**
 * Each kind maps a month to its lines. The amounts depend on the month alone, so they are equal
 * for all employees.
 */
const lines = {
  bonus: (month: number): Line[] => [
    ['销售达成奖', 1800 + ((month * 370) % 2300)],
    ['重点产品奖', 300 + ((month * 90) % 500)],
  ],
  // The remainders 5, 6 and 7 are June, July and August, the months with the extra allowance.
  welfare: (month: number): Line[] => [
    ['交通补贴', 600],
    ['通讯补贴', 200],
    ...([5, 6, 7].includes(month % 12) ? [['高温补贴', 300] as Line] : []),
  ],
  deduction: (month: number): Line[] => [
    ['社会保险', 682.5, '养老、医疗和失业保险的个人部分'],
    ['住房公积金', 780],
    ['个人所得税', 96.3 + (month % 7) * 10],
  ],
}

/**
 * Adds in decimal arithmetic, since binary fractions would leave traces in amounts such as 96.3.
 * An empty list gives 0.
 */
const sum = (amounts: number[]) => amounts.reduce((all, one) => all.plus(one), new Big(0)).toNumber()

function payOf({ employee_id, station_lx }: Person, month: number) {
  const total = (kind: keyof typeof lines) => sum(lines[kind](month).map(([, je]) => je))
  const [bonus, welfare, deduction] = [total('bonus'), total('welfare'), total('deduction')]
  // Managers, told by the ending of their post's type, start from 9000 and others from 5500; each
  // full year since the first adds 300. In month 14 that makes 9300 or 5800.
  const base_pay = (station_lx.endsWith('经理') ? 9000 : 5500) + Math.floor(month / 12) * 300
  const gross_pay = sum([base_pay, bonus, welfare])
  // In month 0 a non-manager has 5500 + 2100 + 800 = 8400 gross, less 1558.8, which leaves 6841.2.
  const figures = { base_pay, bonus, welfare, gross_pay, deduction, net_pay: sum([gross_pay, -deduction]) }
  // Employee 3 in month 14 gets the key 3014. This can be undone as long as months stay below
  // 1000.
  return { pay_detail_id: employee_id * 1000 + month, monthname: nameOf(month), ...figures }
}

const salaryOf = (person: Person) => paidMonths().map((month) => payOf(person, month))

/**
 * The years are taken from the paid months, the latest first, so in January the new year has no
 * row yet.
 */
const yearsOf = (person: Person) =>
  [...new Set(paidMonths().map(yearOf))].map((year) => {
    // Works because the name of a month begins with its four-digit year.
    const months = salaryOf(person).filter(({ monthname }) => monthname.startsWith(String(year)))
    const totals = (['gross_pay', 'deduction', 'net_pay'] as const).map((name) => [
      name,
      sum(months.map((pay) => pay[name])),
    ])
    return { employee_no: person.employee_no, year_name: `${year}年`, ...Object.fromEntries(totals) }
  })

const linesOf = (kind: keyof typeof lines) =>
  serverFunction({ in_pay_detail_id: 'int' }, ({ in_pay_detail_id }, { user }) => {
    // Undoes the key with the user's own number. For employee 3, 3014 gives 14, but 4014 gives
    // 1014, which is no paid month and yields an empty list.
    const month = in_pay_detail_id - user.employee_id * 1000
    if (!paidMonths().includes(month)) return []
    const item_date = `${yearOf(month)}-${String((month % 12) + 1).padStart(2, '0')}-25T00:00:00`
    return lines[kind](month).map(([item_name, je, memo = '']) => ({ item_name, item_date, je, memo }))
  })

/**
 * Returns the user when the number is their own, so callers can go straight on with the result.
 * GetOAHrGZInfo passes its in_dep_id here, which therefore has to hold an employee number.
 */
const oneself = (number: string, { user }: Call) =>
  number === user.employee_no ? user : refuse('只能查询本人的收入')

const fees = serverFunction(
  { in_employee_no: withTypeAliases('varchar', ' text ') },
  ({ in_employee_no }, call) => {
    // The number is checked in either case, but only departments of type XS have products and thus
    // fees.
    const products =
      oneself(in_employee_no, call).dep_lx === 'XS' ? call.tables.rows('xs_cp').slice(0, 3) : []
    return paidMonths()
      .slice(0, 3)
      .flatMap((month) =>
        products.map(({ cp_jc }, at) => {
          // The rates are 0.5, 0.75 and 1. Month 14 and the second product give 400 + 2090 % 900 =
          // 690 pieces and a fee of 517.5.
          const [xs_num, fee_dj] = [400 + ((month * 130 + at * 270) % 900), 0.5 + at / 4]
          return { cp_jc, monthname: nameOf(month), xs_num, fee_dj, fee_je: xs_num * fee_dj }
        }),
      )
  },
)

/** Pay and bonuses, calculated on request. */
export default {
  functions: {
    GetOAHrGZInfo: serverFunction({ in_dep_id: 'varchar' }, ({ in_dep_id }, call) =>
      salaryOf(oneself(in_dep_id, call)),
    ),
    getdeductinfodetailbyBypaydetailid: linesOf('deduction'),
    gethremployeebonusdetailinfobypaydetailid: linesOf('bonus'),
    gethremployeewelfaredetailinfoBypaydetailid: linesOf('welfare'),
    getmyspreadfeedtlinfo: fees,
  },
  legacyServices: { 'mybf/GetOAMyGZInfo': service(object({}), (_, { user }: LegacyCall) => salaryOf(user)) },
  views: { hr_employee_year_pay: ({ people }) => people.flatMap(yearsOf) },
} satisfies Subject
