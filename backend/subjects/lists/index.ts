/*
 * Serves figures that have no approval flow: stock, bonus, the chains of a station, and the
 * collection of flow data from distributors. `log` ties the last part together by updating the
 * distributor's row and adding to `trade_dtsp_log`, which the log query then filters by name. The
 * start date ignores its parameters and is always seven days back. The demo adds two sales periods
 * with figures for the later one, and then two distributors with their events.
 */
import { dayText, inDays, timeText } from '../../server/dates'
import { serverFunction } from '../../server/functions/function'
import { tableRows } from '../../server/functions/tables'
import type { Subject } from '../../server/subject'
import { select, type Row, type Tables } from '../../server/tables'
import { unitsOf } from '../sales'
import { getcalcuebonus1 } from './bonus'
import { stockFunctions } from './stock'

/** Logs an event of a distributor's data collection; the status 1 means that it has ended. */
function log(tables: Tables, collection: Row, when: Date, log_memo: string, status: number) {
  // Changes the distributor's row in place, then takes the id and name from that same object for
  // the entry below.
  const { unit_id = 0, dtsp_unit_name = '' } = Object.assign(collection, {
    last_time: timeText(when),
    status,
  })
  // The newest entry stands first, so `slice(0, 50)` in the log query returns the latest 50 of a
  // distributor.
  tables
    .rows('trade_dtsp_log')
    .unshift({ unit_id, dtsp_unit_name, log_time: timeText(when), log_memo, status })
}

/** Figures that are entered as plain rows, without a flow. */
export default {
  functions: {
    ...stockFunctions,
    getcalcuebonus1,
    getoastartdateinfo: serverFunction({ in_flag: 'varchar', in_dep_id: 'int' }, () => ({
      rq: dayText(inDays(-7)),
    })),
    getunitbystation: serverFunction(
      { in_station_id: 'int', in_flag: 'varchar' },
      ({ in_station_id }, firm) =>
        select(
          unitsOf(firm, String(in_station_id)).filter(({ cur_level }) => cur_level === '连锁'),
          'unit_id unit_name',
        ),
    ),
  },
  salesFunctions: {
    gettradenoopeninfobystationid: tableRows('trade_dtsp', { in_dep_station_id: 'int' }),
    gettradedtsplog50info: serverFunction({ in_dtsp_unit_name: 'varchar' }, (sent, { tables }) =>
      tables
        .rows('trade_dtsp_log')
        .filter(({ dtsp_unit_name }) => dtsp_unit_name === sent.in_dtsp_unit_name)
        .slice(0, 50),
    ),
    pro_trade_dtsp_again_set: serverFunction({ in_trade_id: 'int' }, ({ in_trade_id }, { tables }) => {
      // `in_trade_id` holds a `unit_id`. Status 0 marks the collection as not ended, and
      // `last_time` becomes the time of the request.
      log(tables, tables.get('trade_dtsp', 'unit_id', in_trade_id), new Date(), '已申请补采', 0)
      return { out_result: 1 }
    }),
  },
  fieldTypes: { oa_xs_vwcfmx: ['vachar'], oa_xs_lsdxsyhd: ['vachar'] },
  demo({ tables, people }) {
    // If nobody has this employee number, the periods and distributors are stored under station 0.
    const station_id = people.find(({ employee_no }) => employee_no === 'A001')?.station_id ?? 0
    const units = (level: string) => tables.rows('xs_unit').filter(({ cur_level }) => cur_level === level)

    const addPeriod = (zq: string, from: number, to: number) =>
      tables.insert('oa_xs_jxcsz', 'oa_xs_jxcsz_id', {
        zq,
        kssj: dayText(inDays(from)),
        jssj: dayText(inDays(to)),
        station_id,
      })
    // The first period ends 21 days ago and the next begins 20 days ago, so the two adjoin without
    // sharing a day. Only the second one's key is kept, so the figures below belong to the current
    // period.
    addPeriod('上一档期', -60, -21)
    const { oa_xs_jxcsz_id = 0 } = addPeriod('本档期', -20, 40)
    // The outer default covers a table without any chain: the rows are then still inserted, with
    // an empty name and the id 0.
    const [{ unit_name: lsmc = '', unit_id: lsmc_id = 0 } = {}] = units('连锁')
    for (const { cp_id = 0, cp_jc: cp_name = '' } of tables.rows('xs_cp').slice(0, 2)) {
      const figures = { sykc: '240', bydxlmb: '600', hdljjg: '150' }
      const row = { oa_xs_jxcsz_id, lsmc, lsmc_id, cp_id, cp_name, ...figures }
      tables.insert('oa_xs_jxcsz_dtl', 'oa_xs_jxcsz_dtl_id', row)
    }

    for (const [at, { unit_id = 0, unit_name = '' }] of units('经销商').slice(0, 2).entries()) {
      const collection = { unit_id, dtsp_unit_name: unit_name, dep_station_id: station_id }
      tables.rows('trade_dtsp').push(collection)
      log(tables, collection, inDays(-2), '采集到 128 条流向', 1)
      // Skipped for the first distributor, whose `at` is 0. The second is logged oldest event
      // first, so its row ends with the timeout and status 0, and the timeout also heads its log.
      if (at) log(tables, collection, inDays(-1), '连接商业公司的数据库超时', 0)
    }
  },
} satisfies Subject
