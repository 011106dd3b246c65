/*
 * Answers what the firm sells and to which units, with several paths sharing one service.
 */
import { productsBy, unitsOf } from '../functions/sales'
import { service } from '../service'
import { id, object, text } from '../shape'
import type { FirstCall, FirstService } from './call'

/**
 * The post comes as text, the form unitsOf takes; the salesman's path below gets a number and
 * converts it with String first.
 */
const units = service(object({ in_dep_station_id: text }), ({ in_dep_station_id }, call: FirstCall) =>
  unitsOf(call, in_dep_station_id),
)
/**
 * Ignores the body's fields and returns all rows of xs_cp, whichever post asks.
 */
const products = service(object({}), (_, { tables }: FirstCall) => tables.rows('xs_cp'))

/** What the firm sells, and to whom. */
export const salesServices: Record<string, FirstService> = {
  'Common/GetZDList': units,
  'Common/GetKBZDList': units,
  'Common/GetSalesmanTerminalInfoByZJ': service(
    object({ in_salesman_id: id, in_py: text }),
    ({ in_salesman_id, in_py }, call: FirstCall) => unitsOf(call, String(in_salesman_id), in_py),
  ),
  'Common/GetZDCPList': products,
  'Common/HDChanpList': products,
  'Common/GetCPIndexByZJ': service(
    object({ in_zj: text, in_accflag: text, in_unit_id: id, in_lx: text, in_kf_id: id }),
    ({ in_zj }, { tables }: FirstCall) => productsBy(tables, in_zj),
  ),
}
