/*
 * Serves the calls of the controller ccd on one shipping request: saving it, reading its header
 * and lines, and adding or removing order lines. Both kinds of save arrive at SendGoodsApply,
 * which hands the body to one of two functions, logs the save and answers with the ids and the
 * unit. The request has to be stored first, because the later calls find it by the id that this
 * answer carries. The sent names differ from the stored ones, so much of the work is renaming
 * between the two.
 */
import { timeText } from '../../server/dates'
import { writeLog } from '../../server/legacy/auditLog'
import type { LegacyCall, LegacyService } from '../../server/legacy/call'
import { rowsOf, type RowList } from '../../server/legacy/module'
import { authorship } from '../../server/people'
import { refuse } from '../../server/responses'
import { id, object, row } from '../../server/schema'
import { service } from '../../server/service'
import type { Row } from '../../server/tables'
import {
  addLine,
  appTID,
  columns,
  key,
  orderLines,
  removeLine,
  requestOf,
  shipmentLines,
  table,
  unitCode,
} from './record'

const documentColumns = `in_sp_id in_flaw_id in_makeman_id in_makeman_name in_office_no in_office_code
  in_office_name in_dep_station_id in_sp_caption in_arch_code in_arch_name in_flaw_add_lx_id in_assistant_lx
  in_apply_je In_sp_file_id in_sp_file_lx in_file_no in_select_employeeid in_select_employee in_memo
  In_urgent_flag in_secret_flag fileid`

const recordColumns = `oa_fhd_id fhd_no unit_id unit_name unit_main_code businesstype businesstype_name fk_fs
  hk_addi_daynum targetposid fh_address fh_lxr fh_lxr_phone discountprice fh_status_name fh_memo input_man_id
  fh_status zxxh sum_ysk ht_hkts cht_ysk c60_ysk c90_ysk`

const application = columns(
  `${documentColumns} ${recordColumns} t_gw make_date t_document_area unit_address in_fh_lxr_phone t_bcfhhlyd`,
)

/**
 * Approvers send the record's columns with a prefix: the replace turns oa_fhd_id into in_oa_fhd_id
 * and fk_fs into in_fk_fs. A column added to recordColumns is therefore expected in both kinds of
 * save.
 */
const approval =
  columns(`${documentColumns} ${recordColumns.replace(/\w+/g, 'in_$&')} in_dep_station_name in_fee
  in_salesman_id in_salesman_main_code in_salesman_name`)

/** Stores the applicant's save under the names that the controller xsfh reads too. */
function saveApplication(body: unknown, { tables, user }: LegacyCall): Row {
  const { in_sp_id, oa_fhd_id, t_gw, make_date, unit_address, in_fh_lxr_phone, ...sent } = application(
    body,
    '请求',
  )
  // Both names stand for one number. The comparison is strict, so 12 and "12" don't match, while
  // two nulls do and lead to a new request.
  if (in_sp_id !== oa_fhd_id) refuse('in_sp_id 与 oa_fhd_id 不符')
  const { unit_name } = tables.get('xs_unit', 'unit_id', sent.unit_id)
  // An empty in_sp_id creates the request, and any other value changes the stored one. The author
  // and make_date are set on creation only, so later saves leave them alone.
  const record = in_sp_id
    ? requestOf(tables, in_sp_id)
    : tables.insert(table, key, { ...authorship(user), make_date: timeText(new Date()), in_sp_man: '' })
  // The order of the sources matters: the last object overrides what was sent, so the unit's name
  // comes from xs_unit and its code from its id, such as KH12 for unit 12. The address and the
  // phone come from unit_address and in_fh_lxr_phone. The record's key can be copied to in_sp_id
  // only here, as a new request has none before the insert. A sent make_date of 2030/1/5 is kept
  // as applyTime 2030-1-5.
  return Object.assign(record, sent, {
    in_sp_id: record[key],
    in_dep_station_name: t_gw,
    applyTime: String(make_date).replaceAll('/', '-'),
    unit_name,
    unit_main_code: unitCode(sent.unit_id),
    fh_address: unit_address,
    fh_lxr_phone: in_fh_lxr_phone,
  })
}

/** Stores what approvers may change; the rest of their save only repeats the record. */
function saveApproval(body: unknown, { tables }: LegacyCall): Row {
  const sent = approval(body, '请求')
  const record = requestOf(tables, sent.in_sp_id)
  if (record[key] !== sent.in_oa_fhd_id) refuse('in_sp_id 与 in_oa_fhd_id 不符')
  const changed = 'fk_fs hk_addi_daynum targetposid fh_address fh_lxr fh_lxr_phone discountprice'.split(' ')
  // The value of in_fk_fs goes to fk_fs, and so on for the seven names; a missing value is stored
  // as null.
  for (const name of changed) record[name] = sent[`in_${name}`] ?? null
  return Object.assign(record, { fh_je: sent.in_apply_je })
}

const SendGoodsApply: LegacyService = (body, call) => {
  const sent = row(body, '请求')
  // Only the approvers' form has in_oa_fhd_id, so the presence of that name, even with a null
  // value, selects the approval save.
  const record = ('in_oa_fhd_id' in sent ? saveApproval : saveApplication)(body, call)
  const { oa_fhd_id = null, unit_id, unit_name, unit_main_code: unit_code } = record
  // The sent id tells a change from a new request. The record can't, since it has an id by now in
  // both cases.
  writeLog(call, appTID, oa_fhd_id, sent.in_sp_id ? '修改' : '新增')
  return { sp_id: oa_fhd_id, oa_fhd_id, unit_id, unit_name, unit_code }
}

/** The applicant is the unit's representative. */
const header = service(object({ sp_id: id }), ({ sp_id }, { tables, people }: LegacyCall) => {
  const record = requestOf(tables, sp_id)
  const salesman = people.find(({ employee_id }) => employee_id === record.employee_id)
  const mode = tables.rows('pub_class').find(({ flag }) => flag === 'XS|YWLX')
  // The null comes before the record, so a stored fh_je replaces it. The fields after the record
  // override stored ones: the business type is that of the first matching class, whatever the
  // request holds.
  return {
    fh_je: null,
    ...record,
    sp_caption: record.in_sp_caption,
    dep_station_id: record.in_dep_station_id,
    dep_station_name: record.in_dep_station_name,
    salesman_id: salesman?.employee_id,
    salesman_main_code: salesman?.employee_no,
    salesman_name: salesman?.employee_name,
    businesstype: mode?.class_id,
    businesstype_name: mode?.class_name,
  }
})

const lines = (list: RowList) =>
  service(object({ in_sp_id: id }), ({ in_sp_id }, { tables }: LegacyCall) =>
    rowsOf(tables, list, requestOf(tables, in_sp_id)[key]),
  )

const orderLine =
  columns(`oa_fhd_dtl_id oa_fhd_id goodsid t_cp_name goodstype packingsize goodsunit ht_dj sum_sl
  in_cp_main_code fh_sq_num zkh_dj ht_je cp_main_code`)

/** The request and its lines behind the controller ccd, which responds without an envelope. */
export const deliveryServices: Record<string, LegacyService> = {
  'ccd/SendGoodsApply': SendGoodsApply,
  'ccd/GetFHDInfoByID': header,
  'ccd/GetDingHuoDetails': lines(orderLines),
  'ccd/GetOAFhdFactMdInfoByID': lines(shipmentLines),
  'ccd/DingHuoDetailsEdit': service(
    orderLine,
    ({ in_cp_main_code = null, ...line }, { tables }: LegacyCall) =>
      addLine(tables, orderLines, { ...line, cp_main_code: in_cp_main_code }),
  ),
  'ccd/DingHuoDetailsDel': service(
    object({ oa_fhd_id: id, oa_fhd_dtl_id: id, goodsid: id }),
    ({ oa_fhd_id, oa_fhd_dtl_id }, { tables }: LegacyCall) =>
      removeLine(tables, orderLines, oa_fhd_id, oa_fhd_dtl_id),
  ),
}
