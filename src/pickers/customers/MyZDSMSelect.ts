/*
 * Builds a picker whose two row sources send the same two values, the user's post and the typed
 * terminal name, to different servers. Each source is wrapped so that the user is known first: one
 * reads the post as `employeeStationID`, the other as `stationID`.
 */
import { day } from '../../core/utils/dates'
import { pickerPage, joinTexts } from '../engine/definition'
import { fromLegacyServer, fromFunction } from '../engine/sources'
import { withLegacyUser, withUser } from '../engine/user'

/** Terminal purchases that the user's post has scanned (终端扫码). */
export default pickerPage({
  title: '选择进货扫码单据',
  rows: {
    qelselect: withUser(
      fromFunction('funclistquery_url2', 'getoamyzdsminfo', {
        in_unit_name: 'varchar',
        in_dep_station_id: ['integer', 'employeeStationID'],
      }),
    ),
    select: withLegacyUser(
      fromLegacyServer('Common/GetMyZDSMInfo', ({ stationID, in_unit_name }) => ({
        in_dep_station_id: stationID,
        in_unit_name,
      })),
    ),
  },
  search: { in_unit_name: '终端名称' },
  text: ({ unit_name }) => joinTexts(unit_name),
  note: ({ jh_rq, cp_jc, jh_num }) => joinTexts(day(jh_rq), cp_jc, jh_num),
  required: '请选择终端进货扫码相关单据！',
  callback: 'mMyZDSMCallBack',
})
