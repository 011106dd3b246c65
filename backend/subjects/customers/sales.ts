/*
 * Keeps sales sheets, each for one post, period and product, with a row of counts per customer.
 * Saving a new sheet writes the header first and then creates its rows from the post's customers,
 * because the rows need the header's key. The list of sheets adds up the counts on each request,
 * so no stored total can go stale. Sample sheets skip the save procedure but fill their rows
 * through the same helper.
 */
import { timeText } from '../../server/dates'
import { serverFunction, type Functions } from '../../server/functions/function'
import { tableProcedure, tableRows } from '../../server/functions/tables'
import type { Person } from '../../server/people'
import { select, type Row, type Tables } from '../../server/tables'
import { customersOf } from './queries'

const countsOf = (tables: Tables, sheet: Row) =>
  tables
    .rows('oa_client_sell_dtl')
    .filter(({ oa_client_sell_id }) => oa_client_sell_id === sheet.oa_client_sell_id)

const months = (tables: Tables) =>
  tables.rows('pub_period').filter(({ period_class }) => period_class === '月')

/** The customer columns of a sheet's row. */
const described = ({
  client_id = 0,
  client_name = '',
  unit_id = 0,
  unit_name = '',
  client_dep = '',
  client_level = '',
}: Row) => ({
  client_id,
  client_name,
  unit_id,
  unit_name,
  client_dep,
  client_level,
})

/** A new sheet has a row for each of its post's customers of the first grade. */
function addCounts(tables: Tables, { oa_client_sell_id = 0, dep_station_id }: Row): Row[] {
  // The customer columns are copied, so a row keeps the name and grade from the time the sheet was
  // made.
  return customersOf(tables, Number(dep_station_id), '')
    .filter(({ client_level }) => client_level === 'A级')
    .map((customer) =>
      tables.insert('oa_client_sell_dtl', 'oa_client_sell_dtl_id', {
        oa_client_sell_id,
        ...described(customer),
        sell_num: 0,
      }),
    )
}

const writeSheet = tableProcedure('oa_client_sell', {
  in_oa_client_sell_id: 'int',
  in_dep_station_id: 'int',
  in_dep_station_name: 'varchar',
  in_dep_id: 'int',
  in_dep_name: 'varchar',
  in_employee_id: 'int',
  in_employee_name: 'varchar',
  in_employee_no: 'varchar',
  in_period_id: 'int',
  in_period_name: 'varchar',
  in_cp_id: 'int',
  in_cp_jc: 'varchar',
})

export const salesSheets: Functions = {
  GetClientSellPubPeriodInfo: serverFunction({}, (_, { tables }) => months(tables)),
  GetClientSellCPInfo: tableRows('xs_cp', {}),
  GetOAClientSellInfo: serverFunction(
    { in_dep_station_id: 'int', in_period_id: 'int', in_cp_id: 'int' },
    ({ in_dep_station_id, in_period_id, in_cp_id }, { tables }) =>
      tables
        .rows('oa_client_sell')
        .filter(({ dep_station_id }) => dep_station_id === in_dep_station_id)
        .filter(
          ({ period_id, cp_id }) => [0, period_id].includes(in_period_id) && [0, cp_id].includes(in_cp_id),
        )
        .map((sheet) => ({
          ...select([sheet], 'oa_client_sell_id cp_jc period_name employee_name make_date')[0],
          sell_num: countsOf(tables, sheet).reduce((sum, { sell_num }) => sum + Number(sell_num), 0),
        }))
        .toReversed(),
  ),
  pro_oa_client_sell_edit: serverFunction(writeSheet.parameters, (values, call) => {
    // The header's procedure answers with the key under its long name; callers of this one get it
    // as out_id.
    const { out_oa_client_sell_id: out_id } = writeSheet.answer(values, call) as Row
    // Only a sheet sent without a key is new. Adding rows on an edit as well would list each
    // customer twice.
    if (!values.in_oa_client_sell_id)
      addCounts(call.tables, call.tables.get('oa_client_sell', 'oa_client_sell_id', out_id))
    return { out_id }
  }),
  pro_oa_client_sell_dtl_edit: tableProcedure(
    'oa_client_sell_dtl',
    { in_oa_client_sell_dtl_id: 'int', in_oa_client_sell_id: 'int', in_client_id: 'int', in_sell_num: 'int' },
    {
      // The call brings only the customer's key and the count, so the descriptive columns are
      // filled in from the customer's file after the write, and are refreshed at each save.
      afterWrite(row, { tables }) {
        Object.assign(row, described(tables.get('pub_client', 'client_id', row.client_id)))
        return { out_id: row.oa_client_sell_dtl_id ?? 0 }
      },
    },
  ),
}

/** Two sheets of this month. */
export function addSalesSheets(tables: Tables, person: Person): void {
  const { employee_id, employee_no, employee_name, dep_id, dep_name, station_id, station_name } = person
  // Without any monthly period the sheets are still written, with period 0 and an empty name.
  const { period_id = 0, period_name = '' } = months(tables)[0] ?? {}
  tables
    .rows('xs_cp')
    .slice(0, 2)
    .forEach(({ cp_id = 0, cp_jc = '' }, at) => {
      const sheet = tables.insert('oa_client_sell', 'oa_client_sell_id', {
        dep_station_id: station_id,
        dep_station_name: station_name,
        dep_id,
        dep_name,
        employee_id,
        employee_no,
        employee_name,
        period_id,
        period_name,
        cp_id,
        cp_jc,
        make_date: timeText(new Date()),
      })
      // Changes the rows just inserted: the first sheet counts 120, 135, 150 and so on, the second
      // 75, 90, 105.
      addCounts(tables, sheet).forEach((row, place) => (row.sell_num = 120 - 45 * at + 15 * place))
    })
}
