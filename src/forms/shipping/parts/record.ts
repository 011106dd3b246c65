import type { Row } from '../../../core/api/answers'
import { commonOpeners, newcommonOpeners } from '../../../core/navigation/pickerOpeners'
import { textarea, group, hiddenKey, number, rowPicker, text, type Field } from '../../engine'

/** Shared by all pages of the shipping request (发货单, table oa_fhd). */

export const shippingFlow = { flow: 'QEL_TESBO_YX_FHSQV2', log: 'bdlx_yx_fhsq_logBuztype' } as const

/** The customer's credit figures as entered by the applicant; they are neither fetched nor calculated. */
export const creditFigures = <F extends Field>(figure: (label: string) => F) =>
  group('资信情况', {
    zxxh: figure('合同资信限额'),
    sum_ysk: figure('应收帐款总额'),
    ht_hkts: figure('合同回笼天数'),
    cht_ysk: figure('超合同应收款'),
    c60_ysk: figure('超60天应收款'),
    c90_ysk: figure('超90天应收款'),
  })

/** Clears what belongs to the former unit: its code in the ERP system, and its warehouse with the consignee. */
const resetsForUnit = ({ targetposid }: Row): Row => ({
  unit_main_code: '',
  // Without a chosen warehouse, the address and the consignee were typed.
  ...(Number(targetposid) && { targetposid: 0, fh_address: '', fh_lxr: '', fh_lxr_phone: '' }),
})

/** A unit that the applicant's post serves. */
export const buyingUnit = (label: string, { legacy = false } = {}) =>
  rowPicker(
    label,
    { unit_name: 'unit_name', unit_id: 'unit_id' },
    {
      opener: (legacy ? commonOpeners : newcommonOpeners).openmCtr001,
      args: (record) => ['ghdw', legacy ? record.in_dep_station_id : record.employeeStationID, 0],
    },
    { control: 'ghdw', resets: resetsForUnit, noKey: 0 },
  )

/** Set by the server or an approver; the applicant's pages send them back unchanged. */
export const passedOn = {
  hk_addi_daynum: hiddenKey(0),
  targetposid: hiddenKey(0),
  discountprice: hiddenKey(),
  fh_status_name: hiddenKey(),
  input_man_id: hiddenKey(),
  fh_status: hiddenKey(),
}

/** The fields of the forms that save the request under its own column names. */
export const requestFields = ({ legacy = false } = {}) => ({
  ...buyingUnit('购货单位', { legacy }),
  unit_main_code: hiddenKey(),
  fhd_no: text('合同编号'),
  fh_address: textarea(legacy ? '仓库地址' : '收货地址'),
  fh_lxr: text('收货人'),
  fh_lxr_phone: text('联系电话', { keyboard: 'tel' }),
  ...creditFigures(number),
  ...group('回笼', { fh_memo: textarea('应收账款回笼计划'), fk_fs: textarea('本次发货回笼约定') }),
  ...passedOn,
})

/** The first checks of every page, given its field names for archive room, title and address. */
export const basicChecks = <const Name extends string>(
  [archive, title, address]: readonly [Name, Name, Name],
  noAddress = '收货地址不能为空！',
) =>
  [
    [archive, '档案编号不能为空！'],
    [title, '请示标题不能为空！'],
    ['unit_name', '购货单位不能为空！'],
    [address, noAddress],
    ['fhd_no', '合同编号不能为空！'],
  ] as const

/** 0 counts as filled in. */
export const creditChecks = [
  ['c60_ysk', '超60天应收款不能为空！'],
  ['c90_ysk', '超90天应收款不能为空！'],
  ['fh_memo', '应收账款回笼计划不能为空！'],
  ['fk_fs', '本次发货回笼约定不能为空！'],
  ['cht_ysk', '超合同应收款不能为空！'],
  ['sum_ysk', '应收账款总额不能为空！'],
  ['zxxh', '合同资信限额不能为空！'],
] as const
