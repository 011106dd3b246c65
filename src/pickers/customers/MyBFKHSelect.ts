import { pickerPage } from '../engine/definition'
import { fromLegacyServer, fromFunction } from '../engine/sources'
import { withLegacyUser } from '../engine/user'
import { customer } from '../parts/customer'

/** The customers of one terminal, for the record of a visit. */
export default pickerPage({
  ...customer,
  rows: {
    qelselect: fromFunction('funclistquery_url', 'getclientselectbydepstationid1', {
      in_dep_station_id: ['integer', ({ station = 0 }) => station],
      in_client_name: 'text',
      in_unit_id: ['integer', ({ unitid = 0 }) => unitid],
    }),
    select: withLegacyUser(
      fromLegacyServer(
        'Common/GetClientSelectByDepStationID1',
        ({ stationID, in_client_name, unitid = 0 }) => ({
          in_dep_station_id: stationID,
          in_client_name,
          in_unit_id: unitid,
        }),
      ),
    ),
  },
  callback: 'mMyBFKHCallBack',
})
