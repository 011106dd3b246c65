import { pickerPage } from '../engine/definition'
import { fromLegacyServer, fromFunction } from '../engine/sources'
import { withLegacyUser } from '../engine/user'
import { customer } from '../parts/customer'

/** The customers of one terminal, for the record of a visit. */
export default pickerPage({
  ...customer,
  rows: {
    qelselect: fromFunction(
      'funclistquery_url',
      'getclientselectbydepstationid1',
      ({ extras: { station = 0, unitid = 0 }, inputs }) => [
        ['in_dep_station_id', 'integer', station],
        ['in_client_name', 'text', inputs.in_client_name],
        ['in_unit_id', 'integer', unitid],
      ],
    ),
    select: withLegacyUser(({ stationID }) =>
      fromLegacyServer('Common/GetClientSelectByDepStationID1', ({ extras: { unitid = 0 }, inputs }) => ({
        in_dep_station_id: stationID,
        in_client_name: inputs.in_client_name,
        in_unit_id: unitid,
      })),
    ),
  },
  callback: 'mMyBFKHCallBack',
})
