import { dayText, inDays } from '../server/dates'
import { serverFunction } from '../server/functions/function'
import { tableRows } from '../server/functions/tables'
import type { Subject } from '../server/subject'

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
  demo({ tables, people: [person] }) {
    const companies = [
      ['浙江康宁医药有限公司', '沈丽', 0],
      ['杭州仁泽堂医药批发有限公司', '何志强', 9],
    ] as const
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
  },
} satisfies Subject
