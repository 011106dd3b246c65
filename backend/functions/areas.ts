import type { Person } from '../firm/people'
import type { Row, Tables } from '../tables'
import { serverFunction, type ServerFunction } from './function'

interface Firm {
  people: Person[]
  tables: Tables
}

/** The cities of a post's province; all cities for a post that works for the whole firm, and for none. */
export function areasOf({ people, tables }: Firm, station?: number): Row[] {
  const department = people.find(({ station_id }) => station_id === station)?.dep_name ?? ''
  const cities = tables.rows('pub_area_admin').filter(({ area_admin_level }) => area_admin_level === 2)
  const own = cities.filter(({ area_all_name }) => department.startsWith(String(area_all_name).slice(0, 2)))
  return (own.length ? own : cities).map(({ area_no = '', area_admin_name = '' }) => ({
    area_no,
    area_name: area_admin_name,
  }))
}

export const areaFunctions: Record<string, ServerFunction> = {
  GetAreaByDepStationID: serverFunction({ in_dep_station_id: 'int' }, ({ in_dep_station_id }, firm) =>
    areasOf(firm, in_dep_station_id),
  ),
}
