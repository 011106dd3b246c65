import type { Person } from '../server/people'
import type { Subject } from '../server/subject'
import type { Tables } from '../server/tables'

const banks = [
  '中国工商银行杭州高新支行',
  '中国建设银行杭州滨江支行',
  '招商银行杭州分行',
  '中国农业银行南京城东支行',
]

const companies = ['杭州众信医药有限公司', '江苏润泽医药有限公司']

/** Writes the bank accounts to which the firm pays: one of each employee, and two of companies. */
function addPayAccounts(tables: Tables, people: Person[]): void {
  const add = (pay_flag: string, bank_kh_name: string, user_id: string, at: number) =>
    tables.insert('pub_employee_pay', 'pub_pay_id', {
      pay_flag,
      bank_name: banks[at % banks.length] ?? '',
      bank_kh_no: `62220212${String(10_370_011 + at * 7919)}`,
      bank_kh_name,
      user_id,
      del_flag: 0,
    })
  people.forEach(({ employee_name, employee_no }, at) => add('个人帐号', employee_name, employee_no, at))
  const [first] = people
  companies.forEach((name, at) => add('对公帐号', name, first?.employee_no ?? '', people.length + at))
}

/** The bank accounts that payment requests choose from. */
export default {
  masterData: ({ tables, people }) => addPayAccounts(tables, people),
} satisfies Subject
