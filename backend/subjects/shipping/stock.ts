/*
 * Works out which batches can be shipped for a request. The customer's id selects one warehouse,
 * and each order line whose product is known yields one row for each batch there. Nothing is
 * stored: ids, numbers and shelves are computed from positions, so the same data gives the same
 * batches on each call.
 */
import type { LegacyCall } from '../../server/legacy/call'
import { rowsOf } from '../../server/legacy/module'
import { id, object, scalar } from '../../server/schema'
import { service } from '../../server/service'
import { same } from '../../server/tables'
import { customerCode, key, orderLines, requestOf } from './record'

/** Each warehouse has two batches of every product. */
const warehouses = [
  { vstorageid: 1, shelf: 'A', stock: [800, 60] },
  { vstorageid: 2, shelf: 'B', stock: [90, 450] },
]

/** The batches of the ordered goods, from the warehouse that supplies the customer. */
export const saleableStock = service(
  object({ sp_id: id, ykVcustomerid: scalar }),
  ({ sp_id, ykVcustomerid }, { tables }: LegacyCall) => {
    const lines = rowsOf(tables, orderLines, requestOf(tables, sp_id)[key])
    const customer = tables.rows('xs_unit').find(({ unit_id }) => customerCode(unit_id) === ykVcustomerid)
    if (!customer) return []
    // Even unit ids are served by the first warehouse and odd ones by the second: 7 % 2 is 1,
    // which is shelf B.
    const at = Number(customer.unit_id) % warehouses.length
    const { vstorageid, shelf, stock } = warehouses[at]!
    const products = tables.rows('xs_cp')
    return lines.flatMap(({ goodsid = null, fh_sq_num }) => {
      const index = products.findIndex(({ cp_id = null }) => same(cp_id, String(goodsid)))
      const product = products[index]
      // For an unknown product the index is -1 and the product undefined; the empty list makes
      // flatMap drop the line.
      if (!product) return []
      return stock.map((vnum, batch) => {
        // Lots are counted across the warehouses: 1 and 2 in the first, 3 and 4 in the second.
        // This needs stock lists of equal length.
        const lot = at * stock.length + batch + 1
        // Leaves ten numbers for each product, so ids don't overlap while lots stay below 10. The
        // fifth product (index 4) with lot 3 gives 43, hence vlotid 7043 and vlotno 260503.
        const number = index * 10 + lot
        return {
          goodsid,
          goodstype: product.cp_gg,
          packingsize: product.bz_size,
          goodsunit: product.bz_dw,
          fact_num: fh_sq_num,
          vgoodsname: product.cp_mc,
          vlotno: `26${String(index + 1).padStart(2, '0')}0${lot}`,
          vbatchno: `PC${1000 + number}`,
          vposno: `${shelf}-${index + 1}-${batch + 1}`,
          vdj: product.t_pfj,
          vnum,
          vstorageid,
          vgoodsid: 5001 + index,
          vgoodsdtlid: 6000 + number,
          vgoodsunit: product.bz_dw,
          vlotid: 7000 + number,
          vbatchid: 8000 + number,
          vposid: 9000 + number,
          vpackname: product.cp_gg,
          vgoodastatusid: 1,
          vgoodsname_2: product.cp_jc,
        }
      })
    })
  },
)
