import { pickerPage } from '../engine/definition'
import { fromLegacyServer, fromFunction } from '../engine/sources'
import { withLegacyUser, withUser } from '../engine/user'
import { customer } from '../parts/customer'

/** The customers of the user's own post. */
export default pickerPage({
  ...customer,
  rows: {
    qelselect: withUser(
      fromFunction('funclistquery_url2', 'GetClientSelectByDepStationID', {
        in_dep_station_id: ['integer', 'employeeStationID'],
        in_client_name: 'varchar',
      }),
    ),
    select: withLegacyUser(
      fromLegacyServer('Common/GetClientSelectByDepStationID', ({ stationID, in_client_name }) => ({
        in_dep_station_id: stationID,
        in_client_name,
      })),
    ),
  },
  callback: 'mMyKHCallBack',
})
