import { countLoss } from './networkErrors'
import { alert } from '../../platform/dialogs'
import { messageOf, type Row } from './answers'
import type { ApiClient, ApiUrl } from './apiClient'
import { tableQuery } from './queries'
import { acceptedRows } from './transport'
import { textOf } from '../utils/values'

/** One option of a drop-down list. */
export interface PickerItem {
  text: string
  value: string | number
}

type Parameter = { FieldName: string } | { getclassinfo: string }
type Lookup = {
  url: ApiUrl
  request: Record<string, unknown>
  item: (row: Row) => { text: unknown; value: unknown }
}

const item = (text: string, value: string) => (row: Row) => ({ text: row[text], value: row[value] })
const call = (FuncName: string, name?: Parameter, DBType = 'text', FieldValue?: unknown) => ({
  FuncName,
  FucParms: name ? [{ ...name, DBType, FieldValue }] : [],
})

/** A dictionary lookup. This one function expects its parameter name under `getclassinfo`, not `FieldName`. */
const classes = (flag: string, type = 'text'): Lookup => ({
  url: 'funclistquery_url',
  request: call('getclassinfo', { getclassinfo: 'in_flag' }, type, flag),
  item: item('class_name', 'class_id'),
})
const periods = (url: ApiUrl, request: Lookup['request']): Lookup => ({
  url,
  request,
  item: item('period_name', 'period_id'),
})

/** The value of a product also carries its specification and unit. */
export const productItem = ({ cp_jc, cp_id, cp_gg, bz_dw }: Row): PickerItem => ({
  text: textOf(cp_jc),
  value: [cp_id, cp_gg, bz_dw].join('|'),
})

const lookups = {
  /** Archive rooms. */
  GetDN: () => ({
    url: 'funclistquery_url',
    request: call('getarchinfo'),
    item: item('arch_name', 'arch_code'),
  }),
  /** Leave types. */
  GetXJLX: () => classes('OA|RESTLX'),
  /** Material kinds. */
  GetWZList: () => classes('XS|CLWZ'),
  /** Visit results. */
  GetBFJG: () => classes('CLIENT|BFJG', 'varchar'),
  /** Customer types. */
  GetKHLX: () => classes('XS|KHLX'),
  /** The products of a post. */
  GetCP: (station: unknown) => ({
    url: 'funclistquery_xspg_url',
    request: call('getcpbydepstationid_xs', { FieldName: 'in_dep_station_id' }, 'text', station ?? ''),
    item: productItem,
  }),
  /** Saved queries for the criteria of reports. */
  GetCPZ: () => ({
    url: 'funclistquery_url',
    request: call('getqueryinfo2022'),
    item: item('query_name', 'query_id'),
  }),
  /** The current weeks of the weekly plans. */
  GetZQ: () =>
    periods('funclistquery_url', call('GetCurPeriodInfoByClass', { FieldName: 'in_flag' }, 'text', '周')),
  /** Open finance periods. */
  GetCWZQ: () => ({
    url: 'listquery_url',
    request: tableQuery('cw_period', [['period_status', '=', '1', 'integer']]),
    item: item('period_name', 'cw_period_id'),
  }),
  /** Upload types. */
  GetSCLX: () => ({
    url: 'funclistquery_url2',
    request: call('gethrupclasscurinfo'),
    item: item('hr_up_class_name', 'hr_up_class_id'),
  }),
  /** Periods of the monthly meetings. */
  GetYHZQ: () => periods('funclistquery_url2', call('gethyjvperiodinfo')),
  /** Report periods of one kind. */
  GetBBZQ: (flag: unknown) =>
    periods('funclistquery_url2', call('getcurmbperiodinfo1', { FieldName: 'in_flag' }, 'text', flag)),
} satisfies Record<string, (argument: unknown) => Lookup>

/** Fetches the options of a lookup list; empty if the request fails. */
export async function fetchLookup(
  api: ApiClient,
  name: keyof typeof lookups,
  argument?: unknown,
): Promise<PickerItem[]> {
  const { url, request, item } = lookups[name](argument)
  const outcome = await api.newauth(url, request)
  if (outcome.is === 'refused') {
    if (name === 'GetDN' && api.profile.reportsArchiveErrors) void alert(messageOf(outcome.answer))
    // Without a word to the user the items are as unknown as after a lost request.
    else countLoss()
  }
  return acceptedRows(outcome).map((row) => item(row) as PickerItem)
}

/** The two half days of the vacation forms. */
export const GetSJLX: PickerItem[] = ['上午', '下午'].map((half) => ({ text: half, value: half }))
