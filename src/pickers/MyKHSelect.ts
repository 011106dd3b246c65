import { picker } from './engine/definition'
import { fromFirstServer, fromFunction } from './engine/sources'
import { ofFirstUser, ofUser } from './engine/user'
import { customer } from './parts/customer'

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
    select: ofFirstUser(({ stationID }) =>
      fromFirstServer('Common/GetClientSelectByDepStationID', ({ typed }) => ({
        in_dep_station_id: stationID,
        in_client_name: typed.in_client_name,
      })),
    ),
  },
  callback: 'mMyKHCallBack',
})
