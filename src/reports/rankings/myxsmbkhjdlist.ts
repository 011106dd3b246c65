import { quantity } from '../engine'
import { progress } from '../parts/rankings'
import { ofPeriod, result, salesReport, salesSearch, withStars } from '../parts/sales'

/** The breakdown of a post's score; by default the user's own. */
export default salesReport({
  title: '绩效明细',
  reportSet: 12,
  criteria: salesSearch('myxspkjeSearch', ''),
  query: [
    'getoaxsmbkhjdmmbydepstationid',
    {
      in_dep_station_id: ['integer', ({ stationid, in_dep_station_id }) => stationid || in_dep_station_id],
      ...ofPeriod,
    },
  ],
  parse: withStars,
  columns: {
    kh_name: '考核项',
    object_name: '考核对象',
    period_name: '周期',
    mb: quantity('目标'),
    num: quantity('完成'),
    jd1: progress,
    df: quantity('得分'),
    result,
  },
})
