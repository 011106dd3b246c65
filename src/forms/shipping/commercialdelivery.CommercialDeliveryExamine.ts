/*
 * Builds the form in which approvers complete a delivery and the commerce section picks batches
 * for it. Changes of the batch lines or the discount pass through `derive`, which keeps the total
 * in step. Before a workflow action, `beforeStep` first makes sure that the shipment lines have
 * loaded and then checks the amounts, since the total can depend on those lines.
 */
import type { Row } from '../../core/api/answers'
import { legacyClasses } from '../../core/legacy/lookups'
import { auth, listAnswer } from '../../core/legacy/server'
import { acceptedRows } from '../../core/api/transport'
import { isSameValue, textOf } from '../../core/utils/values'
import { validationErrors, reportValidity } from '../../fields/checks'
import { alert } from '../../platform/dialogs'
import {
  blocked,
  choice,
  group,
  hiddenKey,
  number,
  rowList,
  checkRows,
  display,
  type FormState,
  type Form,
} from '../engine'
import { inRange } from './parts/amounts'
import { approvalForm, customerCode } from './parts/approvalForm'
import { ccdLines } from './parts/ccd'
import { orderLines, packing } from './parts/orderLines'
import { creditFigures } from './parts/record'
import { shipmentLines } from './parts/shipmentLines'
import { discountChanged, setLines, shipmentTotal, type Shipment } from './parts/shipmentTotal'

/** The request stores only the id of its payback agreement; the name comes from the dictionary. */
async function paybackAgreements({ record }: FormState) {
  const entries = await legacyClasses('XS|HKFS')
  // Sets the shown name as a side effect of loading the choices; an id that the dictionary lacks
  // gives an empty name.
  record.hlyd = entries.find(({ value }) => isSameValue(value, record.hk_addi_daynum))?.text ?? ''
  return entries
}

/** The customer's warehouses. Each item's value is the JSON of the fields that it sets. */
async function warehouses({ record }: FormState) {
  const request = { in_main_code: customerCode(record) ?? '' }
  const outcome = await auth('SendGoods/GetUnitCKAddressByMainCode', request, { accepts: listAnswer })
  const rows = acceptedRows(outcome)
  // An empty list is announced just for an accepted answer, so a failed request isn't reported as
  // a customer without warehouses.
  if (outcome.is === 'accepted' && !rows.length) void alert('无仓库地址数据！')
  return rows.map(({ tranposname, tranposid, contractman, telephone }) => ({
    text: textOf(tranposname),
    value: JSON.stringify({
      targetposid: tranposid,
      fh_lxr: contractman ?? '',
      fh_lxr_phone: telephone ?? '',
    }),
  }))
}

type Approval = Pick<Form<Shipment>, 'record' | 'formState' | 'tab'>

/**
 * Kept apart from the form because `checkAmounts` validates these two and `derive` clears their
 * errors.
 */
const amounts = { discountprice: number('折扣数量(元)（元）：'), fh_je: number('总数量(元)（元）：') }

const uncovered = '折扣从每行发货明细中各扣一次，已超过明细的金额，请修改！'

/**
 * Checks the two amounts and returns `blocked` if one is wrong, otherwise false, which lets the
 * action go on.
 */
async function checkAmounts({ record, formState, tab }: Approval) {
  const total = shipmentTotal(record)
  // A negative total replaces the range checks with one that fails in any case. One line of 10 at
  // 12.8 with a discount of 200 gives -72. An unreadable discount makes the total NaN, which isn't
  // below 0, so the range checks handle it.
  const checks = total < 0 ? [['discountprice', uncovered, () => true] as const] : inRange(amounts)
  // A stored discount that can't be read is wrong once the total depends on it.
  const isChanged = (name: string) => formState.isChanged(name) || (!!record.fahuoflag && Number.isNaN(total))
  const found = validationErrors(amounts, checks, { ...formState, isChanged }, undefined)
  // The amounts are on the main tab, which must be open for their messages to be seen.
  if (found.length) tab.value = 'main'
  return !(await reportValidity(formState, found)) && blocked
}

/** A workflow action saves the total, which is unknown until the shipment lines have loaded. */
const beforeStep = [checkRows('fahuolist', () => false), checkAmounts]

/** 商业发货审批: approvers complete the delivery, and the commerce section picks its batches. */
export default approvalForm({
  title: '商业发货审批',
  fields: {
    salesman_name: display('销售代表：'),
    unit_name: display('购货单位：', { saved: false, loaded: true }),
    businesstype_name: display('销售模式：'),
    ...creditFigures((label) => display(`${label}：`)),
    ...group('发货条件', {
      hlyd: choice('本次订货回笼约定：', {
        control: 'bchlzjPicker',
        items: paybackAgreements,
        storesText: true,
        saved: false,
        // The agreement is saved through this id, as a number; the text in `hlyd` is for display.
        toValues: ({ value }) => ({ hk_addi_daynum: Number(value) }),
      }),
      hk_addi_daynum: hiddenKey(0),
      ...amounts,
      fh_address: choice('仓库地址：', {
        control: 'ckdzpicker',
        items: warehouses,
        storesText: true,
        // Unpacks the JSON built by `warehouses`, so one choice sets the warehouse id, the
        // receiver and the phone together.
        toValues: ({ value }) => JSON.parse(String(value)) as Row,
      }),
      targetposid: hiddenKey(0),
      fh_lxr: display('收货人：'),
      fh_lxr_phone: display('收货人联系电话：'),
      fk_fs: choice('付款方式：', {
        control: 'fkfspicker',
        items: () => legacyClasses('CK|JS'),
        storesText: true,
      }),
    }),
  },
  lists: {
    dinghuolist: rowList({
      ...orderLines,
      fields: {
        t_cp_name: display('通用名'),
        ...packing,
        ht_dj: display('批发价'),
        fh_sq_num: display('订货数量'),
      },
      // No `add` or `remove` here: approvers see the ordered lines but don't change them.
      store: ({ record }) => ({ list: () => ccdLines('GetDingHuoDetails', record.sp_id) }),
    }),
    fahuolist: shipmentLines,
  },
  lock: {
    // Without `viewflag` the main fields are read-only, while files can still be added.
    record: ({ extras }) => !extras.viewflag,
    // Batch rows open up just for the step that has `fahuoflag`.
    rows: ({ record }) => !record.fahuoflag,
    files: 'never',
  },
  onChange: ({ record }) => (record.isEdited = true),
  // Recalculates after a change of the batch lines or the discount and ignores other fields.
  derive({ record, formState, lists }, name) {
    if (name === 'fahuolist') setLines(record, lists.fahuolist.items.value)
    else if (name === 'discountprice') discountChanged(record)
    else return
    // Both errors go, because a change of one amount can make the other valid again.
    for (const amount of Object.keys(amounts)) delete formState.validation.errors[amount]
  },
  before: { next: beforeStep, over: beforeStep },
  pages: { CommercialDeliveryExamine: {} },
})
