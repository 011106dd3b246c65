/*
 * Holds the filters behind customer, scan and sales lookups, and offers some of them as server
 * functions. A lookup first narrows a table to one post, then to the rows whose name contains the
 * given text. The older services, the customer count and the sales sheets use the same filters, so
 * a change here reaches them too.
 */
import { serverFunction, type ServerFunction } from '../../server/functions/function'
import type { Row, Tables } from '../../server/tables'

/**
 * Spaces around the search text are dropped, and an empty text matches every row; callers rely on
 * that to get all customers of a post.
 */
const named = (rows: Row[], column: string, part: string) =>
  rows.filter((row) => String(row[column]).includes(part.trim()))

/**
 * Strict equality: a station passed as text finds nothing, so callers must convert it to a number
 * first.
 */
const ofPost = (rows: Row[], station: number) =>
  rows.filter(({ dep_station_id }) => dep_station_id === station)

export const customersOf = (tables: Tables, station: number, name: string) =>
  named(ofPost(tables.rows('pub_client'), station), 'client_name', name)

/**
 * The unit must match exactly, and 0 does not stand for all units.
 */
export const customersAt = (tables: Tables, station: number, name: string, unit: number) =>
  customersOf(tables, station, name).filter(({ unit_id }) => unit_id === unit)

export const scansOf = (tables: Tables, station: number, unit: string) =>
  named(ofPost(tables.rows('oa_zdsm'), station), 'unit_name', unit)

/**
 * An empty month lets all months through; otherwise the text must equal the stored month_date in
 * full.
 */
export const reportsOf = (tables: Tables, station: number, unit: string, month: string) =>
  named(ofPost(tables.rows('oa_dxsb'), station), 'terminal_name', unit).filter(
    ({ month_date }) => !month || month_date === month,
  )

export const customerFunctions: Record<string, ServerFunction> = {
  GetClientSelectByDepStationID: serverFunction(
    { in_dep_station_id: 'int', in_client_name: 'varchar' },
    ({ in_dep_station_id, in_client_name }, { tables }) =>
      customersOf(tables, in_dep_station_id, in_client_name),
  ),
  getclientselectbydepstationid1: serverFunction(
    { in_dep_station_id: 'int', in_client_name: 'varchar', in_unit_id: 'int' },
    ({ in_dep_station_id, in_client_name, in_unit_id }, { tables }) =>
      customersAt(tables, in_dep_station_id, in_client_name, in_unit_id),
  ),
  getoamyzdsminfo: serverFunction(
    { in_unit_name: 'varchar', in_dep_station_id: 'int' },
    ({ in_unit_name, in_dep_station_id }, { tables }) => scansOf(tables, in_dep_station_id, in_unit_name),
  ),
}
