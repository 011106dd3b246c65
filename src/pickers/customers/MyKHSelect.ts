import { picker } from '../engine/definition'
import { fromLegacyServer, fromFunction } from '../engine/sources'
import { ofLegacyUser, ofUser } from '../engine/user'
import { customer } from '../parts/customer'

/** The customers of the user's own post. */
export default picker({
  ...customer,
  rows: {
    qelselect: ofUser(({ employeeStationID }) =>
      fromFunction('funclistquery_url2', 'GetClientSelectByDepStationID', ({ typed }) => [
        ['in_dep_station_id', 'integer', employeeStationID],
        ['in_client_name', 'varchar', typed.in_client_name],
      ]),
    ),
    select: ofLegacyUser(({ stationID }) =>
      fromLegacyServer('Common/GetClientSelectByDepStationID', ({ typed }) => ({
        in_dep_station_id: stationID,
        in_client_name: typed.in_client_name,
      })),
    ),
  },
  callback: 'mMyKHCallBack',
})
