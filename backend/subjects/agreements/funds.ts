import { Big } from 'big.js'
import { serverFunction } from '../../server/functions/function'
import { withTypeAliases } from '../../server/functions/parameters'
import type { Person } from '../../server/people'
import { same, type Row, type Tables, type Value } from '../../server/tables'

/** The team-building fund of a sales area, and the quota of a post for expanding its market. */

const linesOf = (tables: Tables, table: string, parent: string, id: Value = null) =>
  tables.select(table, [{ FieldName: parent, OP: '=', Value: Number(id) }])

const total = (rows: Row[], column: string) =>
  rows.reduce((sum, row) => sum.plus(Number(row[column]) || 0), new Big(0)).toNumber()

const fundBalance = 3000

export function addFundBalance({ oa_fee_pqtj_id = null }: Row, tables: Tables) {
  tables.insert('oa_fee_pqtj_tj', 'oa_fee_pqtj_tj_id', {
    oa_fee_pqtj_id,
    use_memo: '可用余额',
    tj_je: fundBalance,
  })
}

export function validateFundUse(id: number, tables: Tables): string | undefined {
  tables.get('oa_fee_pqtj', 'oa_fee_pqtj_id', id)
  const used = total(linesOf(tables, 'oa_fee_pqtj_dtl', 'oa_fee_pqtj_id', id), 'tj_je')
  return used > fundBalance ? `使用金额${used}元超过了基金余额${fundBalance}元` : undefined
}

/** Every post has the same quota in the current period; those of later periods have not been released. */
const quotaIn = (tables: Tables, period: Value = null) =>
  same(period, Number(tables.rows('cw_period')[0]?.cw_period_id)) ? 5000 : null

export function noteQuota(request: Row, tables: Tables, { station_id }: Person) {
  Object.assign(request, { dep_station_id: station_id, fee_je: quotaIn(tables, request.period_id) })
}

const paddedInt = withTypeAliases('int', 'integer ', 'int ')

/** A post's quota in a period, and how much of it its other requests have used. */
export const marketingQuota = serverFunction(
  {
    in_dep_station_id: withTypeAliases('int', 'interger'),
    in_cw_period_id: paddedInt,
    in_oa_fee_marketing_id: paddedInt,
  },
  ({ in_dep_station_id, in_cw_period_id, in_oa_fee_marketing_id }, { tables }) => {
    const fee_je = quotaIn(tables, in_cw_period_id)
    const lines = tables
      .select('oa_fee_marketing', [
        { FieldName: 'dep_station_id', OP: '=', Value: in_dep_station_id },
        { FieldName: 'period_id', OP: '=', Value: in_cw_period_id },
        { FieldName: 'oa_fee_marketing_id', OP: '<>', Value: in_oa_fee_marketing_id },
      ])
      .flatMap(({ oa_fee_marketing_id: id }) =>
        linesOf(tables, 'oa_fee_marketing_dtl', 'oa_fee_marketing_id', id),
      )
    return fee_je
      ? [{ fee_je, apply_jee: total(lines, 'apply_fee'), sp_je: total(lines, 'approve_fee') }]
      : []
  },
)
