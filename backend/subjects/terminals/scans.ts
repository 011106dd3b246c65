/*
 * Records the codes scanned for a purchase and works out product, lot and box count from the code
 * text alone. The server function and the legacy controller both store codes through addCode, so
 * they share its checks; they differ in who supplies the detail key. Totals are not stored:
 * statistics counts them again from the detail rows each time they are asked for.
 */
import { serverFunction } from '../../server/functions/function'
import { listRows, load, removeRowByKey, rowsOf, updateRow } from '../../server/legacy/module'
import { recordController } from '../../server/legacy/records'
import { refuse } from '../../server/responses'
import { id, object, row, text } from '../../server/schema'
import type { Firm } from '../../server/service'
import { hashOf, type Row, type Tables, type Value } from '../../server/tables'

const codes = { table: 'oa_zdsm_dtl', key: 'oa_zdsm_dtl_id', parent: 'oa_zdsm_id' }

/** Any code will do: its first seven characters name the product; a last 1 is a single box, a last 0 a case, the rest packs of ten. */
export function goodsOf(tables: Tables, ecode: string) {
  const products = tables.rows('xs_cp')
  // Equal first seven characters give an equal hash, hence the same product and lot whatever
  // follows. A hash of 250 gives lot 260100 + 250 % 99 = 260152.
  const lotid = hashOf(ecode.slice(0, 7))
  // With no products the remainder is NaN and nothing is found, so the defaults apply instead of
  // an error.
  const { cp_jc = '', bz_dw = '', bz_size = 0, main_code = '' } = products[lotid % products.length] ?? {}
  return {
    goodsname: cp_jc,
    goods_unit: bz_dw,
    cp_main_code: main_code,
    lotid,
    lotno: String(260_100 + (lotid % 99)),
    num: ecode.endsWith('1') ? 1 : ecode.endsWith('0') ? bz_size : 10,
  }
}

function addCode(tables: Tables, oa_zdsm_dtl_id: number, scan: Value | undefined, ecode: string): Row {
  const { oa_zdsm_id = 0 } = tables.get('oa_zdsm', 'oa_zdsm_id', scan)
  // The detail key may come from the client, so zero and keys already in use are refused before
  // the row is built.
  if (!oa_zdsm_dtl_id || tables.find(codes.table, codes.key, oa_zdsm_dtl_id)) refuse('明细编号无效')
  if (!ecode) refuse('监管码不能为空')
  // The search covers the codes of all purchases, so a code scanned for one cannot be entered for
  // another.
  if (tables.find(codes.table, 'ecode', ecode)) refuse('此监管码已经扫过，不能重复录入')
  const added = { oa_zdsm_dtl_id, oa_zdsm_id, ecode, ...goodsOf(tables, ecode), kc_num: '', memo: '' }
  tables.rows(codes.table).push(added)
  return added
}

/**
 * For callers that bring no detail key: the next free one is taken, then the same checks run.
 */
const addNextCode = (tables: Tables, scan: Value | undefined, ecode: string) =>
  addCode(tables, tables.nextKey(codes.key), scan, ecode)

/** The codes and boxes of a purchase, by product and lot. */
function statistics(tables: Tables, scan: Value | undefined) {
  // A Map keeps the order of insertion, so lots are listed in the order their first code was
  // scanned.
  const lots = new Map<string, Row & { 扫码数: number; num: number }>()
  for (const { goodsname = '', lotno = '', num } of rowsOf(tables, codes, scan)) {
    const lot = lots.get(`${goodsname} ${lotno}`) ?? { goodsname, lotno, 扫码数: 0, num: 0 }
    // Every code adds one to 扫码数, but its own number of boxes to num.
    lots.set(`${goodsname} ${lotno}`, { ...lot, 扫码数: lot.扫码数 + 1, num: lot.num + Number(num) })
  }
  return [...lots.values()]
}

export const scanFunctions = {
  pro_oa_zdsm_add1: serverFunction(
    { in_oa_zdsm_dtl_id: 'int', in_oa_zdsm_id: 'int', in_ecode: 'varchar' },
    ({ in_oa_zdsm_dtl_id, in_oa_zdsm_id, in_ecode }, { tables }) => {
      addCode(tables, in_oa_zdsm_dtl_id, in_oa_zdsm_id, in_ecode)
      return { out_result: 1 }
    },
  ),
  GetOAZDSMTjInfoByZDSMID: serverFunction({ in_oa_zdsm_id: 'int' }, ({ in_oa_zdsm_id }, { tables }) =>
    statistics(tables, in_oa_zdsm_id),
  ),
}

export const scanController = recordController({
  controller: 'zdsm',
  title: '终端进货扫码',
  table: 'oa_zdsm',
  key: 'oa_zdsm_id',
  rows: { mxlist: codes },
  actions: {
    getdetail(body, call, module) {
      // The legacy detail page expects the totals inside the record, so they are added to a copy
      // and the stored row stays without them.
      const record = load(body, call, module) as Row
      return { ...record, tjlist: statistics(call.tables, record.oa_zdsm_id) }
    },
    GetMXList: listRows(codes),
    gettjList: (body, { tables }) => statistics(tables, object({ oa_zdsm_id: id })(body, '请求').oa_zdsm_id),
    addSubInfo(body, { tables }) {
      const { oa_zdsm_id, ecode } = row(body, '明细')
      return addNextCode(tables, oa_zdsm_id, text(ecode, 'ecode'))
    },
    updateSubInfo: updateRow(codes),
    delSubInfo: removeRowByKey(codes),
  },
})

/** The purchases of which a code has been scanned. */
export const scannedPurchases = ({ tables }: Firm) =>
  tables.rows('oa_zdsm').filter(({ oa_zdsm_id }) => rowsOf(tables, codes, oa_zdsm_id).length)

/** The first of the firm's purchases has its codes; the others are not scanned yet. */
export function addCodes({ tables }: Firm) {
  // The first two codes begin with 8101234 and end in neither 0 nor 1, so they add two codes and
  // twenty boxes to one lot. The third ends in 0 and counts as a case.
  for (const ecode of ['81012340000123456782', '81012340000123456793', '81056780000987654320'])
    addNextCode(tables, tables.rows('oa_zdsm')[0]?.oa_zdsm_id, ecode)
}
