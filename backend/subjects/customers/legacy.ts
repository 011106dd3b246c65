/*
 * Answers the older service addresses for customers, scans and shop sales. Each service checks its
 * input against a schema and hands it to the shared queries, so these addresses filter just as the
 * newer functions do. Only the list of months is worked out here, from the sales reports
 * themselves.
 */
import type { LegacyCall, LegacyService } from '../../server/legacy/call'
import { id, object, text } from '../../server/schema'
import { service } from '../../server/service'
import { customersAt, customersOf, reportsOf, scansOf } from './queries'

/** The customers of a post, and what they have bought and sold. */
export const customerServices: Record<string, LegacyService> = {
  'Common/GetClientSelectByDepStationID': service(
    object({ in_dep_station_id: id, in_client_name: text }),
    ({ in_dep_station_id, in_client_name }, { tables }: LegacyCall) =>
      customersOf(tables, in_dep_station_id, in_client_name),
  ),
  'Common/GetClientSelectByDepStationID1': service(
    object({ in_dep_station_id: id, in_client_name: text, in_unit_id: id }),
    ({ in_dep_station_id, in_client_name, in_unit_id }, { tables }: LegacyCall) =>
      customersAt(tables, in_dep_station_id, in_client_name, in_unit_id),
  ),
  'Common/GetMyZDSMInfo': service(
    object({ in_dep_station_id: id, in_unit_name: text }),
    ({ in_dep_station_id, in_unit_name }, { tables }: LegacyCall) =>
      scansOf(tables, in_dep_station_id, in_unit_name),
  ),
  'dxsb/GetCurMonthRelationInfo': service(object({}), (_, { tables }: LegacyCall) => {
    // Fixed pairs of date and text, the form in which a Map takes its entries.
    const months = tables
      .rows('oa_dxsb')
      .map(({ month_date, month_text }) => [month_date, month_text] as const)
    // The Map keeps one entry for each date, in order of first appearance: two shops reporting the
    // same three months give three rows, not six. Without reports the list is empty.
    return [...new Map(months)].map(([month_date, month_text]) => ({ month_date, month_text }))
  }),
  'dxsb/GetOADXSBInfo': service(
    object({ in_dep_station_id: id, in_sell_month: text, in_terminal_name: text }),
    ({ in_dep_station_id, in_sell_month, in_terminal_name }, { tables }: LegacyCall) =>
      reportsOf(tables, in_dep_station_id, in_terminal_name, in_sell_month),
  ),
}
