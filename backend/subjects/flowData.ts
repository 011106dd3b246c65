/*
 * Serves two groups of functions on flow data: editing the companies in `trade_cj`, and following
 * or repeating the collection from the distributors in `trade_dtsp`. Each logged event goes
 * through `log`, which updates the distributor's own row and adds an entry to `trade_dtsp_log`, so
 * that the row shows the latest event and the log keeps the earlier ones. The two are linked by
 * the distributor's name, which is what the log query filters on.
 */
import { dayText, inDays, timeText } from '../server/dates'
import { serverFunction } from '../server/functions/function'
import { tableRows } from '../server/functions/tables'
import type { Subject } from '../server/subject'
import type { Row, Tables } from '../server/tables'

/** Logs an event of a distributor's data collection; the status 1 means that it has ended. */
function log(tables: Tables, collection: Row, when: Date, log_memo: string, status: number) {
  // `Object.assign` returns `collection` itself, so this one statement both updates the
  // distributor's row and reads the id and name for the log entry.
  const { unit_id = 0, dtsp_unit_name = '' } = Object.assign(collection, {
    last_time: timeText(when),
    status,
  })
  // Entries go to the front because the log query takes the first 50 matches; appending them would
  // make it return the oldest ones instead.
  tables
    .rows('trade_dtsp_log')
    .unshift({ unit_id, dtsp_unit_name, log_time: timeText(when), log_memo, status })
}

/** The distributors whose flow data are collected. */
export default {
  functions: {
    gettradcjinfobydepstationid: tableRows('trade_cj', { in_dep_station_id: 'int' }),
    pro_trade_cj_update: serverFunction(
      { in_comp_id: 'int', in_beizhu: 'varchar', in_is_complete: 'varchar' },
      ({ in_comp_id, in_beizhu: beizhu, in_is_complete: is_complete }, { tables }) => {
        Object.assign(tables.get('trade_cj', 'comp_id', in_comp_id), { beizhu, is_complete })
        return { out_result: 1 }
      },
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
      // The id sent as `in_trade_id` is looked up as a `unit_id`. The row drops to status 0 until
      // a later event is logged with 1.
      log(tables, tables.get('trade_dtsp', 'unit_id', in_trade_id), new Date(), '已申请补采', 0)
      return { out_result: 1 }
    }),
  },
  demo({ tables, people: [person] }) {
    const companies = [
      ['浙江康宁医药有限公司', '沈丽', 0],
      ['杭州仁泽堂医药批发有限公司', '何志强', 9],
    ] as const
    // `noupday` drives several columns: with 9, the company gets the code F9 and both dates lie
    // nine days back; with 0, they are today's.
    for (const [comp_name, lxr_comp, noupday] of companies) {
      tables.insert('trade_cj', 'comp_id', {
        dep_station_id: person?.station_id ?? 0,
        employee_name: person?.employee_name ?? '',
        comp_name,
        sq: '浙江',
        fcompid: `F${noupday}`,
        lxr_comp,
        tel_comp: '0571-8800123' + noupday,
        last_sales_date: dayText(inDays(-noupday)),
        last_start_date: dayText(inDays(-noupday)),
        noupday,
        beizhu: '',
        is_complete: '0',
      })
    }

    const distributors = tables.rows('xs_unit').filter(({ cur_level }) => cur_level === '经销商')
    for (const [at, { unit_id = 0, unit_name = '' }] of distributors.slice(0, 2).entries()) {
      const collection = { unit_id, dtsp_unit_name: unit_name, dep_station_id: person?.station_id ?? 0 }
      tables.rows('trade_dtsp').push(collection)
      log(tables, collection, inDays(-2), '采集到 128 条流向', 1)
      // `at` is 0 for the first distributor, so only the second gets this failure. It is logged
      // last because each call overwrites `last_time` and `status`: the second distributor ends
      // with yesterday's time and status 0.
      if (at) log(tables, collection, inDays(-1), '连接商业公司的数据库超时', 0)
    }
  },
} satisfies Subject
