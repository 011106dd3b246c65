import type { LegacyCall } from '../server/legacy/call'
import { id, object, scalar } from '../server/schema'
import { service } from '../server/service'
import type { Subject } from '../server/subject'

/** The stock in the ERP system: two batches of each product, the second nearly sold out. */
export default {
  legacyServices: {
    'ccd/GetDingHuoDetails4Approve': service(
      object({ sp_id: id, ykVcustomerid: scalar }),
      (_, { tables }: LegacyCall) =>
        tables.rows('xs_cp').flatMap((product, at) =>
          [800, 60].map((vnum, batch) => ({
            goodsid: product.cp_id,
            goodstype: product.cp_gg,
            packingsize: product.bz_size,
            goodsunit: product.bz_dw,
            fact_num: 100,
            vgoodsname: product.cp_mc,
            vlotno: `26${String(at + 1).padStart(2, '0')}0${batch + 1}`,
            vbatchno: `PC${1001 + at * 2 + batch}`,
            vposno: `A-${at + 1}-${batch + 1}`,
            vdj: product.t_pfj,
            vnum,
            vstorageid: 1,
            vgoodsid: 5001 + at,
            vgoodsdtlid: 6001 + at * 2 + batch,
            vgoodsunit: product.bz_dw,
            vlotid: 7001 + at * 2 + batch,
            vbatchid: 8001 + at * 2 + batch,
            vposid: 9001 + at * 2 + batch,
            vpackname: product.cp_gg,
            vgoodastatusid: 1,
            vgoodsname_2: product.cp_jc,
          })),
        ),
    ),
  },
} satisfies Subject
