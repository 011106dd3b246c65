import type { Row } from '../../../core/api/answers'
import { day } from '../../../core/utils/dates'
import { auth } from '../../../core/legacy/server'
import { ignoreLost } from '../../../core/api/networkErrors'
import { acceptedRow } from '../../../core/api/transport'
import { textOf } from '../../../core/utils/values'
import { assertSaved } from '../../../fields/assertions'
import { alert } from '../../../platform/dialogs'
import { display } from '../../engine'
import { createFormFactory } from '../../engine/definition'
import { useLegacyFlow } from '../../engine/legacyFlow'
import { legacyLabels } from '../../engine/legacyRequest'
import type { FormContext, FormAdapter } from '../../engine/adapter'
import { ccd, ccdRow, has, unusedColumns } from './ccd'
import { shippingFlow } from './record'
import { shippingFiles } from './shippingFiles'
import type { Shipment } from './shipmentTotal'

type Key = string | number

const blank = () => ({
  /** The id of the approval document, used to load and forward the request. */
  sp_id: 0 as Key,
  oa_fhd_id: 0 as Key,
  /** Whether the user handles the commerce section's step, at which the batches are chosen. */
  fahuoflag: false,
  /** The customer's id in the ERP system; unknown until the request was handed over. */
  ykVcustomerid: undefined as unknown,
  shipped: undefined as Shipment['shipped'],
  deducted: undefined as Shipment['deducted'],
  /** Whether there are edits, which only a workflow action saves. */
  isEdited: false,
})

const header = {
  in_office_name: display('申请部门：'),
  in_makeman_name: display('申请人：'),
  applyTime: display('申请时间：'),
  fhd_no: display('请示编号：'),
  in_arch_code: display('档案编号：'),
  dep_station_name: display('申请人岗位：'),
  sp_caption: display('请示标题：'),
  in_arch_name: display('档案室：'),
}

/** The ERP system identifies a unit by its main-data code, or by its id if it has none. */
export const customerCode = ({ unit_main_code, unit_id }: Row) => unit_main_code || unit_id

/** The columns that are sent with the prefix `in_`. */
const prefixed = `sp_id oa_fhd_id fhd_no dep_station_id dep_station_name salesman_id salesman_main_code
  salesman_name businesstype businesstype_name hk_addi_daynum targetposid discountprice fh_status_name fh_memo
  input_man_id fh_status zxxh sum_ysk ht_hkts cht_ysk c60_ysk c90_ysk`.split(/\s+/)

const savemodel = (request: Row, in_flaw_id: Key) => ({
  ...unusedColumns,
  ...Object.fromEntries(prefixed.map((name) => [`in_${name}`, request[name] ?? null])),
  in_flaw_id,
  in_makeman_id: request.in_makeman_id ?? null,
  in_makeman_name: request.in_makeman_name,
  in_office_no: request.in_office_no ?? null,
  in_office_code: request.in_office_no ?? null,
  in_office_name: request.in_office_name,
  in_sp_caption: request.fhd_no,
  in_apply_je: request.fh_je,
  in_memo: request.fh_memo ?? null,
  in_arch_code: request.in_arch_code,
  in_arch_name: request.in_arch_name,
  fileid: request.oa_fhd_id,
  in_unit_main_code: customerCode(request) ?? null,
  in_fk_fs: request.fk_fs ?? '',
  in_fh_address: request.fh_address ?? '',
  in_fh_lxr: request.fh_lxr ?? '',
  in_fh_lxr_phone: request.fh_lxr_phone ?? '',
  in_fee: '',
  in_unit_id: '',
  in_unit_name: '',
})

/** The columns of the request that a save sends. */
const sentColumns = new Set<string>()
savemodel(new Proxy({}, { get: (_, column: string) => void sentColumns.add(column) }), 0)

function createAdapter(_: object, context: FormContext<ReturnType<typeof blank>>): FormAdapter {
  const { record } = context
  assertSaved(context.fields, [...sentColumns])
  const { appO_Id = 0, viewflag } = context.page.extras
  record.sp_id = appO_Id as Key
  const { flow, model, readFlow, readLog } = useLegacyFlow(
    { ...shippingFlow, approves: true, buttons: ['next', 'over'], hidesAgreement: true },
    context,
    {
      key: () => appO_Id as Key,
      requestId: () => record.sp_id,
      title: () => textOf(record.sp_caption),
      save,
    },
  )

  async function save(): Promise<boolean> {
    const outcome = await ignoreLost(() =>
      ccd('SendGoodsApply', savemodel(context.values(), model.appID), 'sp_id'),
    )
    const saved = acceptedRow(outcome)
    if (!saved) {
      void alert('保存主单信息失败')
      return false
    }
    context.assign(saved, ['sp_id', 'oa_fhd_id'])
    record.isEdited = false
    return true
  }

  async function readRequest(): Promise<boolean> {
    const request = await ccdRow('GetFHDInfoByID', { sp_id: record.sp_id }, 'oa_fhd_id')
    if (!request) return false
    context.assign({ ...request, sp_id: record.sp_id }, Object.keys(request))
    record.deducted = record.discountprice
    void readLog(record.oa_fhd_id)
    return true
  }

  /** A lost response fails the load: taken for another node, it would let the approver forward without batches. */
  async function readNode(): Promise<boolean> {
    if (!viewflag || !model.appDId) return true
    const outcome = await auth(
      'WorkFlow/GetWorkflowNodeInfo',
      { NodeId: model.appDId },
      { method: 'GET', accepts: ({ executedModel }) => has('nodeName')(executedModel) },
    )
    record.fahuoflag = acceptedRow(outcome)?.nodeName === '商务科审批'
    return outcome.is !== 'lost'
  }

  return {
    labels: legacyLabels,
    files: shippingFiles(() => record.oa_fhd_id, { keepsOthers: !viewflag }),
    record: {
      key: () => record.oa_fhd_id,
      isNew: () => false,
      isDirty: () => record.isEdited,
      read: async () =>
        (await Promise.all([readRequest(), readFlow().then((isLoaded) => isLoaded && readNode())])).every(
          Boolean,
        ),
    },
    flow: {
      ...flow,
      // The definition's lock leaves the files open to readers.
      isReader: undefined,
      header,
      sendsHeader: () => false,
      applicant: () => ({
        name: textOf(record.in_makeman_name),
        place: `${textOf(record.in_office_name)} ${textOf(record.dep_station_name)}`,
        date: day(record.applyTime),
      }),
    },
  }
}

/** The approval page for requests of the `ccd` controller. It has no save button: each workflow action saves. */
export const approvalForm = createFormFactory({ blank, createAdapter })
