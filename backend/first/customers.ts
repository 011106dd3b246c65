/*
 * Maps request paths to queries on a post's customers, scans, sales reports and cities. Each
 * service describes the body it expects and hands the checked fields to a shared function, apart
 * from the list of months, which is gathered here from the report rows. The post is required
 * except for the cities, where leaving it out yields all of them.
 */
import { areasOf } from '../functions/areas'
import { customersAt, customersOf, reportsOf, scansOf } from '../functions/customers'
import { service } from '../service'
import { id, object, optional, text } from '../shape'
import { type FirstCall, type FirstService } from './call'

/** The customers of a post, what they have bought and sold, and where they are. */
export const customerServices: Record<string, FirstService> = {
  'Common/GetDQList': service(
    object({ in_dep_station_id: optional(id) }),
    ({ in_dep_station_id }, call: FirstCall) => areasOf(call, in_dep_station_id),
  ),
  'Common/GetClientSelectByDepStationID': service(
    object({ in_dep_station_id: id, in_client_name: text }),
    ({ in_dep_station_id, in_client_name }, { tables }: FirstCall) =>
      customersOf(tables, in_dep_station_id, in_client_name),
  ),
  'Common/GetClientSelectByDepStationID1': service(
    object({ in_dep_station_id: id, in_client_name: text, in_unit_id: id }),
    ({ in_dep_station_id, in_client_name, in_unit_id }, { tables }: FirstCall) =>
      customersAt(tables, in_dep_station_id, in_client_name, in_unit_id),
  ),
  'Common/GetMyZDSMInfo': service(
    object({ in_dep_station_id: id, in_unit_name: text }),
    ({ in_dep_station_id, in_unit_name }, { tables }: FirstCall) =>
      scansOf(tables, in_dep_station_id, in_unit_name),
  ),
  'dxsb/GetCurMonthRelationInfo': service(object({}), (_, { tables }: FirstCall) => {
    const months = tables
      .rows('oa_dxsb')
      .map(({ month_date, month_text }) => [month_date, month_text] as const)
    // The Map keeps one entry for each month_date, in the order of first appearance and with the
    // text of the last row. Rows for months A, B and A thus give A and B.
    return [...new Map(months)].map(([month_date, month_text]) => ({ month_date, month_text }))
  }),
  'dxsb/GetOADXSBInfo': service(
    object({ in_dep_station_id: id, in_sell_month: text, in_terminal_name: text }),
    ({ in_dep_station_id, in_sell_month, in_terminal_name }, { tables }: FirstCall) =>
      reportsOf(tables, in_dep_station_id, in_terminal_name, in_sell_month),
  ),
}
