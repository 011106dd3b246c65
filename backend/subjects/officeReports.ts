/*
 * Gathers what the office home page shows from several sources: notices as plain text, the user's
 * own requests, plan items, insurance contacts and links to reports. Requests are read from the
 * running workflows, and plans and contacts are built by functions under views; only the report
 * links are inserted as rows.
 */
import { serverFunction } from '../server/functions/function'
import { tableRows } from '../server/functions/tables'
import type { LegacyCall } from '../server/legacy/call'
import { object } from '../server/schema'
import { service, type Firm } from '../server/service'
import type { Subject } from '../server/subject'
import { noticesOf } from './notices/store'
import { filedPlanItems } from './performance/plans'

/**
 * Name, place and service provider, in the order in which the view takes them apart.
 */
const specialists = [
  ['林晓燕', '杭州', '安和人力资源服务有限公司'],
  ['徐国庆', '宁波', '安和人力资源服务有限公司'],
  ['马丽娟', '南京', '金桥社保代理有限公司'],
  ['黄志明', '苏州', '金桥社保代理有限公司'],
] as const

/**
 * Handed out in turn by position, so the fourth person gets the first item again.
 */
const planned = ['完成重点连锁的陈列检查', '核对上期的费用和票据', '整理客户档案并补全联系人']

/** Everybody has a plan for the current week and one for the month; a few were withdrawn. */
const plans = ({ tables, people }: Firm) =>
  ['周', '月'].flatMap((kind) => {
    // One period is fetched for each kind, and its end date becomes the date of all plans of that
    // kind.
    const { period_id, period_name, write_end_date } = tables.get('pub_period', 'period_class', kind)
    // The status is 0 where the position leaves 3 when divided by 5, that is for the 4th, 9th and
    // 14th person, and 1 for the others. The same people are picked for the week and the month.
    return people.map(({ employee_name, dep_name }, at) => ({
      employee_name,
      employee_deptname: dep_name,
      plan_period_id: Number(period_id),
      period_name: String(period_name),
      plan_lx: `${kind}绩效检查表`,
      item_name: planned[at % planned.length] ?? '',
      plan_rq: String(write_end_date),
      status: Number(at % 5 !== 3),
    }))
  })

/** Reports that no menu has, and that the home page offers. */
const reportSets = {
  年度收入: 'qelreport/myyearsalary',
  我的协访记录: 'qelreport/khxf',
  商业流向采集: 'qelreport/sylxcj',
}

/** Notices, requests, plans and whom to ask about social insurance. */
export default {
  functions: {
    GetMyOAGGL: serverFunction({ in_dep_id: 'varchar' }, (_, { tables, user }) =>
      noticesOf(tables, user)
        .filter(({ add_pdf_watermarker }) => !add_pdf_watermarker)
        .map(({ msg_title, msg_content, make_man, make_date }) => ({
          title: msg_title,
          content: String(msg_content).replaceAll(/<table>.*<\/table>|<.+?>/g, ''),
          make_man,
          make_date,
        })),
    ),
    gettesbozyinfo: tableRows(
      'hr_sbzy',
      { in_service_provider: 'varchar', in_Social_address: 'varchar', in_name: 'varchar' },
      {
        in_service_provider: ['service_provider', 'contains'],
        in_Social_address: ['social_address', 'contains'],
        in_name: ['name', 'contains'],
      },
    ),
  },
  legacyServices: {
    'mybf/GetMyOASQInfo': service(object({}), (_, { flows, user }: LegacyCall) =>
      flows.instances
        .filter(({ creator }) => creator.employee_id === user.employee_id)
        .map(({ flow_title, version, status, creationtime }) => ({
          flow_title,
          flow_name: version.name,
          status,
          make_date: creationtime,
        }))
        .toReversed(),
    ),
  },
  views: {
    // Generated plans come first, then the items of plans that were filed, in one list; both parts
    // need the same columns.
    oa_plan_2021_v: (firm) => [...plans(firm), ...filedPlanItems(firm)],
    // The position supplies the last digit of the phone number, which keeps the numbers at equal
    // length for up to ten people.
    hr_sbzy: () =>
      specialists.map(([name, social_address, service_provider], at) => ({
        name,
        social_address,
        service_provider,
        phone: `1390000100${at}`,
      })),
  },
  demo({ tables }) {
    // The key is the name shown and the value the page it opens; links are inserted in the order
    // written above.
    for (const [oa_report_set_name, mobile_name] of Object.entries(reportSets))
      tables.insert('oa_report_set', 'oa_report_set_id', { oa_report_set_name, mobile_name })
  },
} satisfies Subject
