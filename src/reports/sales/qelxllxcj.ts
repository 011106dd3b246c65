/*
 * Builds two linked pages: Apply lists the distributors of a post, and its log button opens
 * Examine with a distributor's name, by which the log is read. Both take their 补采 button from
 * recollection, which sends the request, tells the user and reloads the page it was pressed on.
 */
import type { Row } from '../../core/api/answers'
import { acceptedOrAlert } from '../../core/api/apiClient'
import { functionCall } from '../../core/api/procedures'
import { isEmptyOrZero, textOf } from '../../core/utils/values'
import { inSets, ofFolder } from '../../pages/family'
import { alert, during, toast } from '../../platform/dialogs'
import { flag, fromFunction, withUser, reportPage, time, type OpenReport } from '../engine'

const status = flag('状态', '结束', '未结束')

/** 补采 asks the server to collect a distributor's sales flow data again. */
function recollection({ unit_id }: Row) {
  async function run({ api, refresh }: OpenReport) {
    const call = functionCall('pro_trade_dtsp_again_set', [['in_trade_id', 'int', unit_id]])
    // Without acceptance the run ends here, so neither the notice nor the reload follows.
    if (!(await acceptedOrAlert(await during('', () => api.newauth('funclistquery_xspg_url', call))))) return
    // Not awaited, so the reload does not wait for the notice to be closed.
    void alert('等待补采中')
    await refresh()
  }
  // Spreading undefined adds nothing, so a row with an empty or zero unit_id simply has no such
  // button.
  return isEmptyOrZero(unit_id) ? undefined : { delbtn: { label: '补采', run } }
}

const Apply = reportPage(
  {
    title: '销售流向采集情况',
    columns: { dtsp_unit_name: '商业公司', last_time: time('最近采集'), status },
    emptyText: '本岗位没有需要采集的商业公司',
    rowButtons: (row) => ({
      ...recollection(row),
      cancelbtn: {
        label: '查看日志',
        run({ page }) {
          toast('查看最近五十条日志')
          page.open('Examine', { unit_name: textOf(row.dtsp_unit_name) })
        },
      },
    }),
  },
  withUser(
    fromFunction('funclistquery_xspg_url', 'gettradenoopeninfobystationid', {
      in_dep_station_id: ['int', 'employeeStationID'],
    }),
  ),
)

const Examine = reportPage(
  {
    title: '采集日志',
    // The name comes from the opening page, so it is shown even when the log has no lines.
    caption: ({ unit_name }) => textOf(unit_name),
    // The distributor is named once, above its lines.
    columns: {
      log_time: time('时间'),
      log_memo: '内容',
      status,
      dtsp_unit_name: { label: '', format: () => '' },
    },
    emptyText: '还没有日志',
    // The button depends on the unit_id of the log line itself, as the opening page passes just
    // the name.
    rowButtons: (row) => ({ ...recollection(row) }),
  },
  withUser(
    fromFunction('funclistquery_xspg_url', 'gettradedtsplog50info', {
      in_dtsp_unit_name: ['text', ({ unit_name }) => textOf(unit_name)],
    }),
  ),
)

/** How the sales flows of a post's distributors are being collected, and the log of one of them. */
export default inSets(() => ofFolder({ Apply, Examine }), ['views'])
