/*
 * Plays the part of the ERP system for a shipping request: it takes over the customer, offers
 * warehouses and stock, and keeps the shipment lines. The calls depend on an order. The hand-over
 * writes erp_customer_id on the request, and a shipment line is refused until that is there. The
 * customer id that the hand-over returns is also what the stock list is asked with.
 */
import type { LegacyCall, LegacyService } from '../../server/legacy/call'
import { employeeOf } from '../../server/people'
import { refuse } from '../../server/responses'
import { id, object, text } from '../../server/schema'
import { service } from '../../server/service'
import { addLine, columns, customerCode, removeLine, requestOf, shipmentLines, unitOf } from './record'
import { saleableStock } from './stock'

/** Has no account in the ERP system. */
const unknownClerk = '韦国栋'

const handOver = service(
  columns(`vsalesid vcustomerid vbusinesstype vhk_addi_daynum vtargetposid vemployeeno vinputemployeeno
    vdiscountprice`),
  ({ vsalesid, vcustomerid, vinputemployeeno }, { tables, people }: LegacyCall) => {
    const request = requestOf(tables, vsalesid)
    // The page may send the unit's code or its bare id: KH12 and 12 both give YK12.
    const ykVcustomerid = customerCode(unitOf(tables, vcustomerid).unit_id)
    const isKnown = employeeOf(people, Number(vinputemployeeno)).employee_name !== unknownClerk
    // For the clerk without an account the request stays unmarked and the result is -1, though the
    // customer id is returned all the same.
    if (isKnown) request.erp_customer_id = ykVcustomerid
    return { result: isKnown ? '1' : '-1', ykVcustomerid }
  },
)

const addShipmentLine = service(
  columns(`oa_fhd_fact_dtl_id oa_fhd_id goods_id goodsdtlid goodsname goodstype packingsize goodsunit lot_id
    lot_no batch_id batch_no posid pos_no fact_num fact_fh_dj t_kxkc vsalesid vcustomid vcustomname vstorageid
    vgoodsid vgoodsdtlid vgoodsunit vgoodsname vgoodsstatusid vlotid vlotno vbatchid vbatchno vposid vposno vnum
    vdj vpackname vgoodsname_2`),
  (line, { tables }: LegacyCall) => {
    if (!requestOf(tables, line.vsalesid).erp_customer_id) refuse('申请还没有传入英克系统')
    if (!line.vbatchid) refuse('请选择发货明细！')
    // The whole batch may be shipped: with vnum 60, a fact_num of 60 passes and 61 is refused.
    if (Number(line.fact_num) > Number(line.vnum)) refuse('订货数量<=可销库存!')
    // The detail id is taken from the chosen batch and replaces the goodsdtlid that was sent, with
    // null if the batch has none.
    return addLine(tables, shipmentLines, { ...line, goodsdtlid: line.vgoodsdtlid ?? null, fact_mx_memo: '' })
  },
)

/** Every unit has two warehouses. */
const warehouses = service(object({ in_main_code: text }), ({ in_main_code }, { tables }: LegacyCall) => {
  // An empty code gets an empty list without a lookup of the unit. Otherwise the ids derive from
  // the unit's id, so unit 12 has the warehouses 121 and 122.
  if (!in_main_code) return []
  const { unit_id, unit_name } = unitOf(tables, in_main_code)
  return [
    ['总仓', '刘大伟', '13900001001'],
    ['冷链仓', '马小兰', '13900001002'],
  ].map(([name, contractman, telephone], at) => ({
    tranposid: Number(unit_id) * 10 + at + 1,
    tranposname: `${unit_name}${name}`,
    contractman,
    telephone,
  }))
})

/** What the ERP system 英克 does for a shipping request. */
export const erpServices: Record<string, LegacyService> = {
  'SendGoods/GetUnitCKAddressByMainCode': warehouses,
  'ccd/SendGoodsApprove': handOver,
  'ccd/GetDingHuoDetails4Approve': saleableStock,
  'ccd/FactFaHuoDetailsAdd': addShipmentLine,
  'ccd/FactFaHuoDetailsDel': service(
    object({ in_oa_fhd_id: id, in_oa_fhd_fact_dtl_id: id }),
    ({ in_oa_fhd_id, in_oa_fhd_fact_dtl_id }, { tables }: LegacyCall) =>
      removeLine(tables, shipmentLines, in_oa_fhd_id, in_oa_fhd_fact_dtl_id),
  ),
}
