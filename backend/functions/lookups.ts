import { refuse } from '../answer'
import type { Row, Tables } from '../tables'
import { serverFunction, type ServerFunction } from './function'

export function classesOf(tables: Tables, flag: string): Row[] {
  const classes = tables.rows('pub_class').filter((entry) => entry.flag === flag)
  return classes.length ? classes : refuse(`没有分类“${flag}”`)
}

/** Short lists that forms choose from, and the search for posts. */
export const lookups: Record<string, ServerFunction> = {
  getarchinfo: serverFunction({}, (_, { tables }) => tables.rows('oa_arch')),
  getclassinfo: serverFunction({ in_flag: 'varchar' }, ({ in_flag }, { tables }) =>
    classesOf(tables, in_flag),
  ),
  getdepstationselect1: serverFunction(
    {
      in_dep_id: 'int',
      in_zj_flag: 'int',
      in_zj: 'varchar',
      in_dep_lx: 'varchar',
      in_station_lx: 'varchar',
      in_select_depstationid: 'varchar',
      in_num: 'int',
    },
    ({ in_dep_id, in_zj, in_dep_lx, in_station_lx }, { people }) =>
      people
        .filter(({ dep_id }) => !in_dep_id || dep_id === in_dep_id)
        .filter(({ dep_lx }) => !in_dep_lx || dep_lx === in_dep_lx)
        .filter(({ station_lx }) => !in_station_lx || station_lx === in_station_lx)
        .map(({ station_id, station_name, employee_name, dep_id, dep_name }) => ({
          dep_station_id: station_id,
          dep_station_memo: `${dep_name} ${station_name}(${employee_name})`,
          dep_id,
          dep_name,
        }))
        .filter(({ dep_station_memo }) => dep_station_memo.includes(in_zj)),
  ),
  getqueryinfo2022: serverFunction({}, (_, { tables }) => tables.rows('pub_query')),
  GetCurPeriodInfoByClass: serverFunction({ in_flag: 'varchar' }, ({ in_flag }, { tables }) =>
    tables.rows('pub_period').filter(({ period_class }) => period_class === in_flag),
  ),
  gethrupclasscurinfo: serverFunction({}, (_, { tables }) => tables.rows('hr_up_class')),
  gethyjvperiodinfo: serverFunction({}, (_, { tables }) =>
    tables.rows('pub_period').filter(({ period_class }) => period_class === '月'),
  ),
  getcurmbperiodinfo1: serverFunction({ in_flag: 'varchar' }, ({ in_flag }, { tables }) =>
    tables.rows('pub_period').filter(({ period_class }) => !in_flag || period_class === in_flag),
  ),
}

/** The functions of the sales-data endpoint, which serves no others. */
export const salesLookups: Record<string, ServerFunction> = {
  getcpbydepstationid_xs: serverFunction({ in_dep_station_id: 'varchar' }, (_, { tables }) =>
    tables.rows('xs_cp'),
  ),
}
