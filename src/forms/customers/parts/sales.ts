/*
 * Builds choices whose items come from a server list, with 所有 as value 0 in front, and returns a
 * function that binds them to a field name.
 */
import { rowsFrom } from '../../../core/api/queries'
import { textOf } from '../../../core/utils/values'
import { choice } from '../../../fields'

/** The month and product fields, shared by the sales sheet and its search page. */

const serverChoice =
  (label: string, control: string, list: string, [text, value]: readonly [string, string]) =>
  <Key extends string>(key: Key) =>
    choice<Key>(label, {
      control,
      storesText: true,
      async items({ api }) {
        const rows = await rowsFrom(api, 'funclistquery_url2', list, [])
        const items = rows?.map((row) => ({ text: textOf(row[text]), value: row[value] as number }))
        // Without an answer there are no items at all, not even 所有; an empty list still offers it.
        return items ? [{ text: '所有', value: 0 }, ...items] : []
      },
      toValues: (row) => ({ [key]: row.value }) as Record<Key, unknown>,
    })

export const salesMonth = serverChoice('销售月份', 'monthpicker', 'GetClientSellPubPeriodInfo', [
  'period_name',
  'period_id',
])
export const soldProduct = serverChoice('销售产品', 'cpselect', 'GetClientSellCPInfo', ['cp_jc', 'cp_id'])
