/*
 * Saves and deletes the lines of fee and trip forms while keeping the budget in step with them.
 * One factory builds both procedures for a table: a save gives back what the stored row had
 * claimed and deducts the new claim, and a delete gives the claim back. Thus a budget line's
 * balance reflects the rows that currently claim from it. Department activities are first traced
 * to their fee application and then take the same path.
 */
import { serverFunction, type Functions, type ServerFunction } from '../../server/functions/function'
import { fractionalInt } from '../../server/functions/parameters'
import { columnsOf } from '../../server/functions/tables'
import { refuse } from '../../server/responses'
import { same, type Row, type Tables } from '../../server/tables'

const lineOf = (tables: Tables, { cw_budget_dtl_id }: Row) =>
  tables.find('cw_budget_dtl', 'cw_budget_dtl_id', Number(cw_budget_dtl_id))

/** Deducts an amount from a budget line's available balance; a negative amount is a refund. */
function charge(line: Row | undefined, yuan: number): void {
  if (!line) return
  const moved = (column: string, by: number) => Math.round((Number(line[column]) + by) * 100) / 100
  Object.assign(line, {
    can_apply_je: moved('can_apply_je', -yuan),
    apply_no_use_je: moved('apply_no_use_je', yuan),
  })
}

/** The procedures that maintain the rows of a table, each of which takes its amount from a budget line. */
function chargedRows(
  table: string,
  amount: string,
  parameters: ServerFunction['parameters'],
): Record<string, ServerFunction> {
  const key = `${table}_id`
  // A row that doesn't exist yet claims 0, so new and stored rows can share the same steps.
  const claimOf = (row: Row | undefined) => Number(row?.[amount] ?? 0)
  return {
    [`pro_${table}_edit`]: serverFunction(parameters, (values, { tables }) => {
      const row = columnsOf(values)
      // New rows need a key as well, since it is the caller who supplies it.
      if (!row[key]) refuse(`${key} 没有值`)
      const [line, saved] = [lineOf(tables, row), tables.find(table, key, Number(row[key]))]
      // The line that the stored row was charged to, which differs from the new one when the user
      // has picked another budget line.
      const before = saved && lineOf(tables, saved)
      // On an unchanged budget line the row's earlier claim counts as free again. With 200 left
      // and 300 already claimed, 500 is free, so raising the claim to 450 passes and leaves 50.
      const free = Number(line?.can_apply_je) + (before === line ? claimOf(saved) : 0)
      // Must come before both charges, so that a refused save leaves the balances and the row as
      // they were.
      if (!line || free < claimOf(row)) return { out_result: 0 }
      // The refund has to read the old amount before the stored row is overwritten below.
      charge(before, -claimOf(saved))
      charge(line, claimOf(row))
      // The subject's name is taken from the budget line, so it agrees with the line that is
      // charged.
      row.km_name = line.km_name ?? null
      if (saved) Object.assign(saved, row)
      else tables.rows(table).push(row)
      return { out_result: 1 }
    }),
    [`pro_${table}_del`]: serverFunction({ [`in_${key}`]: 'int' }, (values, { tables }) => {
      const row = tables.get(table, key, values[`in_${key}`])
      // The refund comes first, while the row still tells which budget line and amount it held.
      charge(lineOf(tables, row), -claimOf(row))
      tables.remove(table, key, Number(row[key]))
      return { out_result: 1 }
    }),
  }
}

const amounts = {
  in_oa_fee_apply_id: 'int',
  in_oa_fee_apply_dtl_id: 'int',
  in_cw_budget_dtl_id: 'int',
  in_apply_num: fractionalInt,
  in_apply_dj: fractionalInt,
  in_apply_je: fractionalInt,
  in_sp_je: fractionalInt,
  in_km_je: fractionalInt,
  in_mx_memo: 'varchar',
} as const

/** The customer, service and product that a line's money is spent on. */
const purpose = {
  in_khdw: 'varchar',
  in_khdwlx: 'varchar',
  in_fwdx: 'varchar',
  in_fwnr: 'varchar',
  in_cpid: 'int',
  in_cpmc: 'varchar',
} as const

const applicationLines = chargedRows('oa_fee_apply_dtl', 'apply_je', {
  ...amounts,
  ...purpose,
})
/**
 * The factory builds this name from the table name, so the entry is there as long as both spell
 * the table alike.
 */
const editApplicationLine = applicationLines.pro_oa_fee_apply_dtl_edit!

/** A department activity sends the amounts alone, under its own key in place of that of its fee application. */
const editActivityLine = serverFunction(amounts, (values, call) => {
  // Here in_oa_fee_apply_id carries the activity's key. It is swapped for the key of the linked
  // application before the ordinary save runs, budget check included.
  const { oa_fee_apply_id } = call.tables.get('oa_crm_active', 'crm_active_id', values.in_oa_fee_apply_id)
  // A missing link converts to 0 or NaN, both of which lead to the refusal.
  const in_oa_fee_apply_id = Number(oa_fee_apply_id) || refuse('此活动还没有确定预算')
  return editApplicationLine.answer({ ...values, in_oa_fee_apply_id }, call)
})

/** The procedures of the fee and trip forms, and the balance of a budget subject. */
export const feeFunctions: Functions = {
  ...applicationLines,
  pro_oa_fee_apply_dtl_edit: [editApplicationLine, editActivityLine],
  ...chargedRows('oa_fee_ft_dtl', 'fee_ft_je', {
    in_oa_fee_ft_dtl_id: 'int',
    in_oa_fee_ft_id: 'int',
    in_cw_budget_dtl_id: 'int',
    in_fee_dep_id: 'int',
    in_fee_dep_code: 'varchar',
    in_fee_dep_name: 'varchar',
    in_ft_zy: 'varchar',
    in_fee_ft_je: fractionalInt,
    in_can_use_je: fractionalInt,
    in_km_je: fractionalInt,
    in_apply_no_use_je: fractionalInt,
    in_fact_use_je: fractionalInt,
    in_cw_budget_dtl_name: 'varchar',
    ...purpose,
  }),
  ...chargedRows('oa_fee_trip_dtl', 'dtl_wipe_fee', {
    in_cw_budget_dtl_id: 'int',
    in_oa_fee_trip_dtl_id: 'int',
    in_oa_fee_trip_id: 'int',
    in_start_area_no: 'varchar',
    in_start_area_name: 'varchar',
    in_end_area_no: 'varchar',
    in_end_area_name: 'varchar',
    in_start_date: 'datetime',
    in_end_date: 'datetime',
    in_trip_day_num: fractionalInt,
    in_stay_num: fractionalInt,
    in_stay_fee: 'decimal',
    in_trip_fee: 'decimal',
    in_addi_fee: 'decimal',
    in_dtl_wipe_fee: 'decimal',
    in_dtl_zy: 'varchar',
  }),
  getcanapplyjebyid: serverFunction(
    { in_cw_budget_dtl_id: 'int', in_cw_budget_id: 'int', in_cw_period_id: 'int' },
    (line, { tables }) => {
      const { cw_budget_id, can_apply_je = 0 } = tables.get(
        'cw_budget_dtl',
        'cw_budget_dtl_id',
        line.in_cw_budget_dtl_id,
      )
      // The balance is given only if the line belongs to the budget asked about; for another
      // budget the answer is 0.
      const isAsked = same(cw_budget_id ?? null, line.in_cw_budget_id)
      return [{ the_can_apply_je: isAsked ? can_apply_je : 0 }]
    },
  ),
}
