/*
 * Configures the purchase form for the legacy server by combining the shared purchase parts with
 * calls to one controller. Scanned codes are sent one at a time and the rows that come back are
 * appended to the detail list, while updates, removals and statistics go through the controller's
 * own members. User data supplies the post and department of a new purchase and fills in a missing
 * post on an old one.
 */
import { legacyFiles } from '../../attachments/stores'
import type { Row } from '../../core/api/answers'
import { acceptedRow } from '../../core/api/transport'
import { legacyProducts } from '../../core/legacy/lookups'
import { callController, getMyInfo } from '../../core/legacy/server'
import { byController, controllerRows, recordForm, valuesOf } from '../engine'
import { purchase, title } from './parts/purchase'

/**
 * Serves both as the defaults of a new row and as the list of columns that are kept, so a column
 * added here is also sent with updates.
 */
const blank = {
  oa_zdsm_dtl_id: 0,
  oa_zdsm_id: 0,
  ecode: '',
  goodsname: '',
  lotno: '',
  num: '',
  kc_num: '',
  memo: '',
}

/** Drops the extra details that the controller returns about a code. */
const rowColumnsOf = (row: Row) => valuesOf({ ...blank, ...row }, Object.keys(blank))

const ofRecord = (oa_zdsm_id: unknown) => ({ oa_zdsm_id })

/** 终端进货扫码 (purchase scanning) on the legacy server, whose controller returns a row for each code. */
export default recordForm({
  ...purchase({
    legacy: true,
    products: legacyProducts,
    productKey: (value) => value,
    rows: controllerRows('zdsm', {
      embedded: 'mxlist',
      list: ['GetMXList', ofRecord],
      update: ['updateSubInfo', rowColumnsOf],
      remove: ['delSubInfo', ['oa_zdsm_dtl_id']],
    }),
    // The key goes out as 0, and the accepted answer is laid over the sent values. The row is
    // listed only if it then has a positive key; the outcome is returned either way, so that the
    // caller can judge it.
    async store(ecode, { key }, { mxlist }) {
      const sent = { ...blank, oa_zdsm_id: key(), ecode }
      const outcome = await callController('zdsm', 'addSubInfo', sent)
      const row = rowColumnsOf({ ...sent, ...acceptedRow(outcome) })
      if (Number(row.oa_zdsm_dtl_id) > 0) mxlist.change((rows) => [...rows, row])
      return outcome
    },
    statistics: (form) =>
      controllerRows('zdsm', { embedded: 'tjlist', list: ['gettjList', ofRecord] })(form, {
        fields: {},
      }).list(),
    deletes: '您确定是否要删除当前客户信息，如果确认，数据将清除并不可恢复，请确认！',
  }),
  recordApi: byController('zdsm', 'Common/GetMyZDSMInfo', (sent) => ({
    in_dep_station_id: sent.dep_station_id,
    in_unit_name: sent.unit_name,
  })),
  async loadInitial() {
    const user = await getMyInfo()
    return (
      user && {
        in_dep_station_id: user.stationString,
        dep_station_id: user.stationID,
        dep_station_name: user.stationName,
        dep_id: user.deptID,
        dep_code: user.deptID,
        dep_name: user.deptName,
        employee_no: user.userID,
        employee_name: user.userChnName,
      }
    )
  },
  // A purchase without a post is assigned to that of the user who edits it.
  async onLoad({ record }) {
    // An id of 0, null or an empty text counts as no post. With a real id the user isn't fetched
    // at all.
    const user = !Number(record.dep_station_id) && (await getMyInfo())
    if (user) Object.assign(record, { dep_station_id: user.stationID, dep_station_name: user.stationName })
  },
  files: (key) => legacyFiles(key, title, { removesFiles: 'Common/DelFile', removesAll: true }),
})
