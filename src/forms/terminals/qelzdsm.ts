/*
 * Completes the shared purchase form for the record service. `loadInitial` fills a new record from
 * the signed-in user, and `products` is later asked with the post set there. A scanned code
 * becomes a row in two calls: `store` fetches a row key, then hands it to a procedure with the
 * record's key and the code. The page's lists are then reloaded from the server.
 */
import { serviceFiles } from '../../attachments/stores'
import { rowsOf } from '../../core/api/answers'
import { signedInUser } from '../../core/api/baseInfo'
import { GetPKID } from '../../core/api/keys'
import { fetchLookup } from '../../core/api/lookups'
import { fetchRows, callProcedure, tableQuery } from '../../core/api/queries'
import { alert } from '../../platform/dialogs'
import { inTable, recordForm, recordRows } from '../engine'
import { purchase, title } from './parts/purchase'

const table = inTable('oa_zdsm', {
  keyless: true,
  identifyBy: { dep_station_id: 'int', unit_name: 'varchar' },
})

/** 终端进货扫码: a terminal's purchase and its codes, stored through the record service. */
export default recordForm({
  ...purchase({
    products: (post, api) => fetchLookup(api, 'GetCP', post),
    // The id is the part before the first bar, still as text: `17|4g*12袋|盒` gives `17`.
    productKey: (value) => value.split('|')[0],
    // Listing and removing go by the parent's key, updating through a keyless store. There is no
    // `add` here, because new rows come from the procedure in `store`.
    rows(owner, list) {
      const { list: listed, remove } = recordRows({ parent: 'oa_zdsm_id' })(owner, list)
      // An update carries no keys.
      const { update } = recordRows({ keyless: true })(owner, list)
      return { list: listed, remove, update }
    },
    async store(ecode, { api, key }, { mxlist, tjlist }) {
      const rowKey = await GetPKID(api, 'oa_zdsm_dtl_id')
      // Returns undefined, on which `useScanning` stops its loop before releasing the code, so
      // this code and those after it stay unsent and can be retried.
      if (!rowKey) return void alert('没有取得明细编号，请稍后继续上传')
      const outcome = await callProcedure(api, 'pro_oa_zdsm_add1', [
        ['in_oa_zdsm_dtl_id', 'integer', rowKey],
        ['in_oa_zdsm_id', 'integer', key()],
        ['in_ecode', 'varchar', ecode],
      ])
      // Neither reload is awaited, so the outcome returns at once. They also run after a refused
      // or lost answer: a code that did arrive then shows among the rows and is released.
      void mxlist.load()
      void tjlist.load()
      return outcome
    },
    async statistics({ api, key }) {
      return fetchRows(api, 'funclistquery_url2', 'GetOAZDSMTjInfoByZDSMID', [
        ['in_oa_zdsm_id', 'integer', key()],
      ])
    },
  }),
  omit: ['dep_code'],
  columns: [
    'dep_station_id',
    'dep_station_name',
    'unit_id',
    'unit_name',
    'dep_id',
    'dep_name',
    'employee_no',
    'employee_name',
    'gps_address',
    'gps_jd',
    'gps_wd',
    'zdsm_memo',
    'jh_rq',
    'jh_trade',
    'jh_num',
    'cp_id',
    'cp_jc',
  ],
  // `fetchRecord` must come after the spread to replace the one from `table`. If no row matches,
  // `executedModel` is undefined.
  recordApi: (context, keyName) => ({
    ...table(context, keyName),
    // The record is read as a list of one.
    async fetchRecord(key) {
      const query = tableQuery('oa_zdsm', [[keyName, '=', key, 'integer']])
      const outcome = await context.api.newauth('listquery_url', query)
      if (outcome.is !== 'accepted') return outcome
      return { ...outcome, answer: { executedModel: rowsOf(outcome.answer)[0] } }
    },
  }),
  // Without a user the falsy value itself is returned and no field is filled. Both post fields
  // start equal, but `in_dep_station_id` is not saved; it selects the terminals and products on
  // offer.
  async loadInitial({ api }) {
    const user = await signedInUser(api)
    return (
      user && {
        in_dep_station_id: user.employeeStationID,
        dep_station_id: user.employeeStationID,
        dep_station_name: user.employeeStationName,
        dep_id: user.employeeDeptID,
        dep_name: user.employeeDeptName,
        employee_no: user.employeeNO,
        employee_name: user.employeeName,
      }
    )
  },
  // `title` is also the `form_type` sent for the attachments, so rewording the heading changes
  // that too.
  files: (key, { api }) => serviceFiles(api, () => ({ form_id: key(), form_type: title, save_type: 1 })),
})
