import { pickerPage, joinTexts } from '../engine/definition'
import { fromFunction } from '../engine/sources'

/** The areas of a post, for the start and the end of a trip. */
export default pickerPage({
  title: '选择地区',
  rows: {
    qelselect: fromFunction('funclistquery_url', 'GetAreaByDepStationID', {
      in_dep_station_id: ['integer', 'stationid'],
    }),
  },
  search: { area_name: '地区名称' },
  searchLocally: true,
  text: ({ area_name }) => joinTexts(area_name),
  required: '请选择地区！',
  callback: 'areaselCallBack',
})
