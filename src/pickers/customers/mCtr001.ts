import { pickerPage } from '../engine/definition'
import { fromLegacyServer } from '../engine/sources'
import { tradingUnit } from '../parts/units'

/** The units that buy from a post (购货单位). */
export default pickerPage({
  ...tradingUnit,
  title: '选择购货单位',
  rows: {
    ...tradingUnit.rows,
    select: fromLegacyServer('Common/GetSalesmanTerminalInfoByZJ', ({ gwid, in_unit_zjm }) => ({
      in_salesman_id: gwid,
      in_py: in_unit_zjm,
    })),
  },
  loadErrorMessage: '获取购货单位失败！',
  required: '请选择购货单位！',
})
