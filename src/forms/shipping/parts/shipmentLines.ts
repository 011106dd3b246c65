/*
 * Lets the commerce section choose the batches to ship. Adding a line first hands the request over
 * to the ERP system and keeps the returned customer id in the request's record. The stock picker
 * uses that id, and the chosen stock row becomes the line that the store sends to the `ccd`
 * controller. At other steps the lines are loaded just for the total.
 */
import type { Row } from '../../../core/api/answers'
import { getMyInfo } from '../../../core/legacy/server'
import { acceptedOrAlert } from '../../../core/api/apiClient'
import { commonOpeners } from '../../../core/navigation/pickerOpeners'
import { alert, during } from '../../../platform/dialogs'
import { hidden, picker, rowList, display, valuesOf, type RowOwner } from '../../engine'
import { customerCode } from './approvalForm'
import { addLine, ccd, ccdLines, ccdRow } from './ccd'
import { packing } from './orderLines'
import { setLines } from './shipmentTotal'

const key = 'oa_fhd_fact_dtl_id'

/** Sends the request to the ERP system 英克, which returns the customer id needed for stock queries. */
async function handOver(request: Row) {
  const user = await getMyInfo()
  const order = user && {
    vsalesid: request.oa_fhd_id,
    vcustomerid: customerCode(request),
    vbusinesstype: request.businesstype,
    vhk_addi_daynum: request.hk_addi_daynum,
    vtargetposid: request.targetposid,
    vemployeeno: request.salesman_main_code,
    vinputemployeeno: user.userID,
    vdiscountprice: request.discountprice,
  }
  // Without a user nothing is sent. After a refusal `ykVcustomerid` keeps its former value, at
  // first undefined.
  const answer = order && (await ccdRow('SendGoodsApprove', order, 'result'))
  if (!answer) return
  // An empty string marks a handover that returned no id, so `onAdd` still opens the list for
  // editing; undefined would prevent it.
  request.ykVcustomerid = answer.ykVcustomerid ?? ''
  if (String(answer.result) === '-1') void alert('输入人未在英克系统配置，请联系系统管理员!')
}

/** The columns of a stock row that a line carries under the same names. */
const stockColumns =
  `goodstype packingsize goodsunit fact_num vgoodsname vlotno vbatchno vposno vdj vnum vstorageid
  vgoodsid vgoodsdtlid vgoodsunit vlotid vbatchid vposid vpackname vgoodsname_2`.split(/\s+/)

/**
 * Some values are carried twice: `vlotno` keeps its name and also becomes `lot_no`, which the form
 * displays.
 */
const lineOf = (stock: Row): Row => ({
  ...valuesOf(stock, stockColumns),
  goods_id: stock.goodsid,
  goodsname: stock.vgoodsname,
  lot_no: stock.vlotno,
  batch_no: stock.vbatchno,
  pos_no: stock.vposno,
  fact_fh_dj: stock.vdj,
  t_kxkc: stock.vnum,
  // The typo is the ERP system's.
  vgoodsstatusid: stock.vgoodastatusid,
})

const store = ({ record }: RowOwner) => ({
  async list() {
    const lines = await ccdLines('GetOAFhdFactMdInfoByID', record.sp_id)
    // A failed load is passed on as undefined and leaves the total untouched. `fahuoflag` must be
    // set by now, as it decides who gets the lines.
    if (!lines || record.fahuoflag) return lines
    // Only the commerce section sees the lines, but they count for the total at every step.
    setLines(record, lines)
    // An empty list, since undefined would stand for a failed load.
    return []
  },
  add(line: Row) {
    const { oa_fhd_id, unit_id: vcustomid, unit_name: vcustomname } = record
    const sent = { ...line, oa_fhd_id, vsalesid: oa_fhd_id, vcustomid, vcustomname }
    return addLine('FactFaHuoDetailsAdd', sent, key)
  },
  async remove(line: Row) {
    const keys = { in_oa_fhd_id: record.oa_fhd_id, in_oa_fhd_fact_dtl_id: line[key] }
    return acceptedOrAlert(await ccd('FactFaHuoDetailsDel', keys))
  },
})

/** The batches that are actually shipped, each picked from the saleable stock. */
export const shipmentLines = rowList({
  title: '发货',
  table: 'oa_fhd_fact_dtl',
  fields: {
    goodsname: picker(
      '通用名',
      {
        opener: commonOpeners.openmCtr007,
        args: (_, { owner }) => [owner.sp_id, owner.ykVcustomerid, 'cptym'],
        toValues: ([stock]) => lineOf(stock),
      },
      { control: 'cptym', required: '请选择发货明细！' },
    ),
    ...packing,
    lot_no: display('批号'),
    fact_fh_dj: display('批发价'),
    fact_num: display('订货数量'),
    goodsdtlid: hidden(0),
    lot_id: hidden(0),
    batch_id: hidden(0),
    posid: hidden(''),
  },
  labels: { add: '添加', none: '发货明细在商务科审批时填写和查看' },
  async onAdd({ record, lists }) {
    await during('', () => handOver(record))
    // The handover has to be finished here, because the picker's arguments include the customer
    // id.
    if (record.ykVcustomerid !== undefined) lists.fahuolist?.edit()
  },
  store,
})
