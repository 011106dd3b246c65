/*
 * Looks up products and buying units for forms, both as server functions and as legacy services.
 * The two kinds of entry differ in how they declare their parameters but lead to the same helpers:
 * unitsOf finds units by post and search text, productsBy finds products by search text. Both rely
 * on matches for the comparison. The tables are filled by addSales through masterData, and unitsOf
 * is also used by the grid sheets.
 */
import { serverFunction } from '../../server/functions/function'
import type { LegacyCall } from '../../server/legacy/call'
import { id, object, text } from '../../server/schema'
import { service, type Firm } from '../../server/service'
import type { Subject } from '../../server/subject'
import type { Row, Tables } from '../../server/tables'
import { addSales } from './demo'

/**
 * What is looked for is trimmed and put into capitals, the stored texts are not: gml finds GMLKL,
 * but lower-case letters in a stored name would not be found. An empty search matches everything.
 */
const matches = (found: string, ...texts: unknown[]) => texts.join(' ').includes(found.trim().toUpperCase())

/** The units that some posts serve: representatives have their own, managers all of their department. */
export function unitsOf(
  { people, tables }: Pick<Firm, 'people' | 'tables'>,
  stations: string,
  found = '',
): Row[] {
  // Posts are compared as text, and the parts are not trimmed: 12,15 names two posts, whereas a
  // space after the comma would keep the second from matching.
  const posts = new Set(stations.split(','))
  // Whoever holds one of the posts without being a sales representative counts as a manager.
  const managers = people.filter(
    ({ station_id, station_lx }) => posts.has(String(station_id)) && station_lx !== '销售代表',
  )
  // Departments are compared by their own key, so a manager does not get the units of departments
  // further down through this set.
  const managed = new Set(managers.map(({ dep_id }) => dep_id))
  // Filtering the units, instead of collecting them post by post, keeps a unit from appearing
  // twice when both its post and its department match.
  return tables
    .rows('xs_unit')
    .filter(({ station_id, dep_id }) => posts.has(String(station_id)) || managed.has(Number(dep_id)))
    .filter(({ unit_name, unit_py }) => matches(found, unit_name, unit_py))
}

/**
 * Finds a product by a part of its name or of its mnemonic, so both 颗粒 and KL lead to the
 * granules.
 */
const productsBy = (tables: Tables, found: string): Row[] =>
  tables.rows('xs_cp').filter(({ cp_mc, cp_zj }) => matches(found, cp_mc, cp_zj))

const unitsOfPosts = serverFunction(
  { in_dep_station_id: 'varchar', in_py: 'varchar', in_flag: 'int' },
  ({ in_dep_station_id, in_py }, firm) => unitsOf(firm, in_dep_station_id, in_py),
)

const units = service(object({ in_dep_station_id: text }), ({ in_dep_station_id }, call: LegacyCall) =>
  unitsOf(call, in_dep_station_id),
)
const products = service(object({}), (_, { tables }: LegacyCall) => tables.rows('xs_cp'))

/** Products and buying units. */
export default {
  salesFunctions: {
    getcpbydepstationid_xs: serverFunction({ in_dep_station_id: 'varchar' }, (_, { tables }) =>
      tables.rows('xs_cp'),
    ),
    getunitbydepstationid_xs: unitsOfPosts,
    getbfunitbydepstationid_xs: unitsOfPosts,
    /** Trade companies belong to no post; they are requested with the post 0. */
    getsalesmanterminalinfobyzj: serverFunction(
      { in_salesman_id: 'int', in_py: 'varchar', in_flag: 'int' },
      ({ in_salesman_id, in_py }, firm) => unitsOf(firm, String(in_salesman_id), in_py),
    ),
    getcpindexbyzj_xs: serverFunction(
      {
        in_zj: 'varchar',
        in_accflag: 'varchar',
        in_flag: 'int',
        in_lx: 'varchar',
        in_unit_id: 'int',
        in_kf_id: 'int',
      },
      ({ in_zj }, { tables }) => productsBy(tables, in_zj),
    ),
    GetCPinfo: serverFunction({}, (_, { tables }) => tables.rows('xs_cp')),
  },
  legacyServices: {
    'Common/GetZDList': units,
    'Common/GetKBZDList': units,
    'Common/GetSalesmanTerminalInfoByZJ': service(
      object({ in_salesman_id: id, in_py: text }),
      ({ in_salesman_id, in_py }, call: LegacyCall) => unitsOf(call, String(in_salesman_id), in_py),
    ),
    'Common/GetZDCPList': products,
    'Common/HDChanpList': products,
    'Common/GetCPIndexByZJ': service(
      object({ in_zj: text, in_accflag: text, in_unit_id: id, in_lx: text, in_kf_id: id }),
      ({ in_zj }, { tables }: LegacyCall) => productsBy(tables, in_zj),
    ),
    'crmCommon/GetPrds': service(object({ in_dep_station_id: text }), (_, { tables }: LegacyCall) =>
      tables.rows('xs_cp'),
    ),
  },
  // The people must exist by now, because the units take their posts and departments from them.
  masterData: ({ tables, people }) => addSales(tables, people),
} satisfies Subject
