import { day } from '../../core/utils/dates'
import { picker, joinTexts } from '../engine/definition'
import { fromLegacyServer, fromFunction } from '../engine/sources'
import { ofLegacyUser, ofUser } from '../engine/user'

/** The purchases of terminals that the user's post has scanned. */
export default picker({
  title: '选择进货扫码单据',
  rows: {
    qelselect: ofUser(({ employeeStationID }) =>
      fromFunction('funclistquery_url2', 'getoamyzdsminfo', ({ typed }) => [
        ['in_unit_name', 'varchar', typed.in_unit_name],
        ['in_dep_station_id', 'integer', employeeStationID],
      ]),
    ),
    select: ofLegacyUser(({ stationID }) =>
      fromLegacyServer('Common/GetMyZDSMInfo', ({ typed }) => ({
        in_dep_station_id: stationID,
        in_unit_name: typed.in_unit_name,
      })),
    ),
  },
  search: { in_unit_name: '终端名称' },
  text: ({ unit_name }) => joinTexts(unit_name),
  note: ({ jh_rq, cp_jc, jh_num }) => joinTexts(day(jh_rq), cp_jc, jh_num),
  required: '请选择终端进货扫码相关单据！',
  callback: 'mMyZDSMCallBack',
})
