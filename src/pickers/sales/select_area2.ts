import { pickerPage, joinTexts } from '../engine/definition'
import { fromTable } from '../engine/sources'

/** The districts and counties of the country. */
export default pickerPage({
  title: '选择地区',
  rows: {
    qelselect: fromTable('pub_area_admin', () => [['area_admin_level', '=', 3, 'int']]),
  },
  search: { area_all_name: '地区名称' },
  searchLocally: true,
  text: ({ area_all_name }) => joinTexts(area_all_name),
  required: '请选择地区！',
  callback: 'areaselCallBack',
})
