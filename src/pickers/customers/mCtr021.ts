import { pickerPage } from '../engine/definition'
import { tradingUnit } from '../parts/units'

/** The trade companies through which terminals order (商业单位). */
export default pickerPage(
  {
    ...tradingUnit,
    title: '选择商业单位',
    lazy: true,
    loadErrorMessage: '获取商业单位失败！',
    required: '请选择商业单位！',
  },
  ['views'],
)
