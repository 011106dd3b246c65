/*
 * Loads the collection rows of the user's post and lets the remark and status of a row be edited;
 * saving sends both to pro_trade_cj_update under the row's comp_id.
 */
import { textOf } from '../../core/utils/values'
import { callProcedure } from '../../core/api/queries'
import { textarea, choice } from '../../fields'
import { fromFunction, withUser, report } from '../engine'
import { collectionColumns } from '../parts/collection'

/** The distributors whose flow data a post collects, with a remark on each. */
export default report({
  title: '商业流向采集报表',
  rows: {
    qelreport: withUser(
      fromFunction('funclistquery_url2', 'gettradcjinfobydepstationid', {
        in_dep_station_id: ['integer', 'employeeStationID'],
      }),
    ),
  },
  columns: collectionColumns,
  editing: {
    key: 'comp_id',
    fields: {
      beizhu: textarea('备注'),
      is_complete: choice('状态', {
        items: [
          { text: '未结束', value: '0' },
          { text: '结束', value: '1' },
        ],
      }),
    },
    // The key goes out as it was loaded, while the other two pass through textOf to match their
    // declared type, so a status is sent as '0' or '1'.
    save: ({ comp_id, beizhu, is_complete }, { api }) =>
      callProcedure(api, 'pro_trade_cj_update', [
        ['in_comp_id', 'integer', comp_id],
        ['in_beizhu', 'text', textOf(beizhu)],
        ['in_is_complete', 'text', textOf(is_complete)],
      ]),
  },
})
