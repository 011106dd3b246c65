/*
 * Declares the approval flows for leaving the firm and for changes of post, each group with its
 * own chain of approvers. Resignation and dismissal share a table but not a chain: the first
 * includes an interview, the second ends at the personnel office. Two functions support the forms:
 * one derives a work history from a person's joining date, the other tells the holders of a post
 * about a transfer.
 */
import { serverFunction } from '../server/functions/function'
import type { Person } from '../server/people'
import { refuse } from '../server/responses'
import type { Subject } from '../server/subject'
import {
  approval,
  departments,
  manager,
  provinceManager,
  usualChain,
} from '../server/workflow/approvalChains'
import { flowsOf } from '../server/workflow/versions'
import { Messages } from './messages/store'
import { joinDate } from './organisation/personnel'

const staffOffice = approval('人事审批', '人事专员')
/**
 * Copies an approval by the same post as staffOffice and adds the page on which this step is
 * handled.
 */
const interview = { ...approval('离职访谈', '人事专员'), page: 'ExamineZw' }
/**
 * Names three posts for one step, since the superior in the new position may hold a different rank
 * from case to case.
 */
const newSuperior = approval('转入岗位上级领导', '大区经理', '省区经理', '主管')

/** Everybody was a trainee in their first year, and has held their post since. */
function workHistory(person: Person) {
  const { employee_no, employee_name, dep_name, station_name } = person
  const joined = joinDate(person)
  // Only the leading digits, the year, are raised by one: 2019-03-01 becomes 2020-03-01. That date
  // ends the first period and begins the second.
  const promoted = joined.replace(/^\d+/, (year) => String(Number(year) + 1))
  return [
    { employee_no, employee_name, period: `${joined} 至 ${promoted}`, dep_name, station_name: '见习生' },
    { employee_no, employee_name, period: `${promoted} 至今`, dep_name, station_name },
  ]
}

/** Changes of post, and leaving the firm. */
export default {
  flows: [
    ...flowsOf(
      '人事相关',
      [[manager], [interview], [provinceManager]],
      [{ id: 2101, name: '离职申请', table: 'oa_hr_leave', folder: 'qelhrleave', onlyIn: 'views' }],
    ),
    ...flowsOf(
      '人事相关',
      [[manager], [departments], [staffOffice]],
      [{ id: 2102, name: '辞退申请', table: 'oa_hr_leave', folder: 'qelhrctsq' }],
    ),
    ...flowsOf('人事相关', usualChain, [
      { id: 2103, name: '主管任命', table: 'oa_hr_transsuper', folder: 'qelzgrm', onlyIn: 'views' },
      { id: 2104, name: '托管申请', table: 'oa_hr_host', folder: 'qelhrhost' },
      { id: 2105, name: '取消托管申请', table: 'oa_hr_host', folder: 'qelhrqxhost' },
      { id: 2106, name: '干部选拔提名', table: 'oa_hr_nomination', folder: 'qelgbxb' },
      { id: 2107, name: '转正申请', table: 'oa_hr_zz', folder: 'qelhrzz', onlyIn: 'views' },
    ]),
    ...flowsOf(
      '人事相关',
      [[manager], [newSuperior], [staffOffice]],
      [{ id: 2108, name: '转岗申请', table: 'oa_hr_transstation', folder: 'qeltransstation' }],
    ),
  ],
  functions: {
    getrygzjl: serverFunction({ in_zj: 'varchar' }, ({ in_zj }, { people }) =>
      people.filter(({ employee_name }) => employee_name === in_zj).flatMap(workHistory),
    ),
    pro_oa_hr_changestation_message_send: serverFunction(
      { in_dep_station_id: 'int', in_title: 'varchar', in_zgsq_id: 'int' },
      ({ in_dep_station_id, in_title, in_zgsq_id }, { tables, people, user }) => {
        // The request's own row supplies the name of the new post, while the receivers are found
        // by the station id sent along.
        const { station_name } = tables.get('oa_hr_transstation', 'oa_hr_transstation_id', in_zgsq_id)
        const receivers = people.filter(({ station_id }) => station_id === in_dep_station_id)
        // Refusing before the send means that no message is stored without receivers.
        if (!receivers.length) refuse(`没有编号为 ${in_dep_station_id} 的岗位`)
        // The title and the new post are joined, so 转岗申请 and 杭州销售代表 read 转岗申请：转入杭州销售代表.
        new Messages(tables, 'oa_chat').send(user, { content: `${in_title}：转入${station_name}`, receivers })
        return { out_result: 1 }
      },
    ),
  },
} satisfies Subject
