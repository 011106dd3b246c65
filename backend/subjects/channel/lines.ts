/*
 * Generates edit and delete procedures for any table that follows the naming scheme of a record
 * with `_dtl` lines. Names of tables, keys and parameters all derive from the one table name.
 */
import { serverFunction, type Functions, type Parameters } from '../../server/functions/function'
import { tableProcedure } from '../../server/functions/tables'
import { refuse } from '../../server/responses'
import { same, type Row, type Tables } from '../../server/tables'

/** The procedures that write and delete the lines under a record of `table`, and delete the record itself. */
export function lineProcedures(
  table: string,
  columns: Parameters,
  isNeeded?: (record: Row, tables: Tables) => boolean,
): Functions {
  // For `oa_xs_clientpurchase` the lines are in `oa_xs_clientpurchase_dtl`, with the key
  // `oa_xs_clientpurchase_dtl_id`.
  const [key, lines, lineKey] = [`${table}_id`, `${table}_dtl`, `${table}_dtl_id`]
  const keys = { [`in_${lineKey}`]: 'int', [`in_${key}`]: 'int' } as const
  const write = tableProcedure(lines, { ...keys, ...columns })
  return {
    [`pro_${lines}_edit`]: serverFunction(write.parameters, (values, call) => {
      call.tables.get(table, key, values[`in_${key}`])
      write.answer(values, call)
      return {}
    }),
    [`pro_${lines}_del`]: serverFunction(keys, (values, { tables }) => {
      const line = tables.get(lines, lineKey, values[`in_${lineKey}`])
      // The line must belong to the record named in the request; otherwise a mismatched pair of
      // ids would delete another record's line.
      if (!same(line[key] ?? null, values[`in_${key}`] ?? '')) refuse('明细不属于此申请')
      tables.remove(lines, lineKey, Number(line[lineKey]))
      return {}
    }),
    [`pro_${table}_del`]: serverFunction({ [`in_${key}`]: 'int' }, (values, { tables, user }) => {
      const id = Number(values[`in_${key}`])
      const record = tables.find(table, key, id)
      // A record that is missing, belongs to someone else or is still needed gives 0 and nothing
      // is deleted.
      if (record?.employee_id !== user.employee_id || isNeeded?.(record, tables)) return { out_result: 0 }
      // Lines carry the record's key too, so one condition clears both tables, lines first.
      for (const from of [lines, table]) tables.remove(from, key, id)
      return { out_result: 1 }
    }),
  }
}
