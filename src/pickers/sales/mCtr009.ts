import { pickerPage, joinTexts } from '../engine/definition'
import { fromLegacyServer } from '../engine/sources'

/** The regions of a post, or all of them. */
export default pickerPage({
  title: '选择地区',
  rows: {
    select: fromLegacyServer('Common/GetDQList', ({ in_dep_station_id }) => ({ in_dep_station_id })),
  },
  text: ({ area_name }) => joinTexts(area_name),
  loadErrorMessage: '获取地区列表失败！',
  required: '请选择地区！',
  callback: 'mCtr009CallBack',
})
