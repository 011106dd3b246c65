import { pickerPage } from '../engine/definition'
import { fromLegacyServer, fromFunction } from '../engine/sources'
import { withLegacyUser, withUser } from '../engine/user'
import { customer } from '../parts/customer'

/** The customers of the user's own post. */
export default pickerPage({
  ...customer,
  rows: {
    qelselect: withUser(({ employeeStationID }) =>
      fromFunction('funclistquery_url2', 'GetClientSelectByDepStationID', ({ inputs }) => [
        ['in_dep_station_id', 'integer', employeeStationID],
        ['in_client_name', 'varchar', inputs.in_client_name],
      ]),
    ),
    select: withLegacyUser(({ stationID }) =>
      fromLegacyServer('Common/GetClientSelectByDepStationID', ({ inputs }) => ({
        in_dep_station_id: stationID,
        in_client_name: inputs.in_client_name,
      })),
    ),
  },
  callback: 'mMyKHCallBack',
})
