import { serverFunction } from '../../server/functions/function'
import { withTypeAliases, optionalParameter } from '../../server/functions/parameters'
import { nothing } from '../../server/schema'
import { service } from '../../server/service'
import type { Subject } from '../../server/subject'
import { periods } from './figures'
import { salesRankings } from './sales'
import { targets } from './targets'

/** The reports that the home page offers: name, page and kind of period. They are numbered from 1. */
const reportSets = [
  ['月度销售进度', 'myxsjdmonth', '月度'],
  ['季度销售进度', 'myxsjdseason', '季度'],
  ['销售额统计', 'myxsje', '月度'],
  ['同比净增长', 'myxsjdtbzz', '季度'],
  ['月度进度排名表', 'myxsjdmonthgrid', '月度'],
  ['季度进度排名表', 'myxsjdseasongrid', '季度'],
  ['销售额排名表', 'myxsjegrid', '月度'],
  ['净增长排名表', 'myxsjdtbzzgrid', '季度'],
  ['绩效进度', 'myxsmbkhjdgrid', '月度'],
  ['销售PK', 'myxspk', '月度'],
  ['终端履约报表', 'myzdlygrid', '季度'],
] as const

/** The details of an assessment have a set of their own, which no list offers. */
const details = 12

/** Sales rankings, assessments and contests. A report requested without a level ranks the representatives. */
export default {
  functions: {
    getcurmbperiodinfo1: serverFunction({ in_flag: optionalParameter('varchar') }, ({ in_flag }) =>
      periods().filter(({ kind }) => !in_flag || in_flag.includes(kind)),
    ),
    getoachartreprotdefaultinfo: serverFunction(
      {
        in_oa_report_set_id: withTypeAliases('int', 'integer ', 'int '),
        in_dep_id: 'int',
        in_dep_station_id: 'varchar',
        in_employee_id: 'varchar',
      },
      ({ in_oa_report_set_id: set, in_dep_station_id }, { people }) => {
        const kind = set === details ? '月度' : reportSets[set - 1]?.[2]
        const period = periods().find((period) => period.kind === kind)
        const post = people.find(({ station_id }) => String(station_id) === in_dep_station_id)
        const standing =
          post?.station_lx === '销售代表'
            ? { station_lx: '代表', dep_lx: 'otc分销' }
            : { station_lx: '省区', dep_lx: '' }
        return period ? [{ ...period, ...standing }] : []
      },
    ),
    ...salesRankings,
    ...targets,
  },
  services: {
    /** The home page of `views` shows the reports only where its server names them, as the type 0. */
    'notice/hometypes': service(nothing, (_, { tables }) => [
      ...tables.rows('portal_msg_maintype'),
      { maintype_id: 0, maintype_name: '图表报表' },
    ]),
  },
  demo({ tables }) {
    reportSets.forEach(([oa_report_set_name, page], at) =>
      tables
        .rows('oa_report_set')
        .push({ oa_report_set_id: at + 1, oa_report_set_name, mobile_name: `qelreport/${page}` }),
    )
  },
} satisfies Subject
