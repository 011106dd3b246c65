/*
 * Answers the sales-data endpoint with units and products. The unit functions all end in unitsOf,
 * which first works out what the given posts cover and then narrows the units by a searched text;
 * products are narrowed by text alone or listed whole.
 */
import type { Person } from '../firm/people'
import type { Row, Tables } from '../tables'
import { serverFunction, type ServerFunction } from './function'

interface Firm {
  people: Person[]
  tables: Tables
}

/**
 * Only the searched text is trimmed and upper-cased, so " ab " finds a stored "ABC". An empty text
 * matches everything.
 */
const matches = (found: string, ...texts: unknown[]) => texts.join(' ').includes(found.trim().toUpperCase())

/** The units that some posts serve: representatives have their own, managers all of their department. */
export function unitsOf({ people, tables }: Firm, stations: string, found = ''): Row[] {
  // Ids are compared as texts: "12,15" gives the posts "12" and "15".
  const posts = new Set(stations.split(','))
  // Whoever holds one of the posts and is no representative counts as a manager.
  const managers = people.filter(
    ({ station_id, station_lx }) => posts.has(String(station_id)) && station_lx !== '销售代表',
  )
  const managed = new Set(managers.map(({ dep_id }) => dep_id))
  // One condition covers both ways to a unit, so a unit reached by its post and by its department
  // is still listed once.
  return tables
    .rows('xs_unit')
    .filter(({ station_id, dep_id }) => posts.has(String(station_id)) || managed.has(Number(dep_id)))
    .filter(({ unit_name, unit_py }) => matches(found, unit_name, unit_py))
}

export const productsBy = (tables: Tables, found: string): Row[] =>
  tables.rows('xs_cp').filter(({ cp_mc, cp_zj }) => matches(found, cp_mc, cp_zj))

/**
 * in_flag is declared because a call has to give it; the answer does not depend on it.
 */
const unitsOfPosts = serverFunction(
  { in_dep_station_id: 'varchar', in_py: 'varchar', in_flag: 'int' },
  ({ in_dep_station_id, in_py }, firm) => unitsOf(firm, in_dep_station_id, in_py),
)

/** The functions of the sales-data endpoint, which serves no others. */
export const salesFunctions: Record<string, ServerFunction> = {
  getcpbydepstationid_xs: serverFunction({ in_dep_station_id: 'varchar' }, (_, { tables }) =>
    tables.rows('xs_cp'),
  ),
  getunitbydepstationid_xs: unitsOfPosts,
  getbfunitbydepstationid_xs: unitsOfPosts,
  /** Trade companies belong to no post; they are asked for with the post 0. */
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
}
