/*
 * Builds a four-level tree of areas as master data and answers which cities a post may choose
 * from. Both the function and the legacy service go through the same lookup, which reads the
 * cities back from the table, so the tree must have been written first. The link between a post
 * and its province is the beginning of its department's name.
 */
import { serverFunction } from '../server/functions/function'
import type { LegacyCall } from '../server/legacy/call'
import { id, object, optional } from '../server/schema'
import { service, type Firm } from '../server/service'
import type { Subject } from '../server/subject'
import type { Row, Tables } from '../server/tables'

/** Districts and counties by province and city, each province with the number that begins its codes. */
const provinces: [string, string, Record<string, string>][] = [
  [
    '33',
    '浙江省',
    {
      杭州市: '上城区 拱墅区 西湖区 滨江区 萧山区 余杭区 富阳区 桐庐县 淳安县 建德市',
      宁波市: '海曙区 江北区 镇海区 北仑区 鄞州区 奉化区 余姚市 慈溪市 宁海县',
      温州市: '鹿城区 龙湾区 瓯海区 永嘉县 平阳县 瑞安市 乐清市',
      嘉兴市: '南湖区 秀洲区 嘉善县 海宁市 平湖市 桐乡市',
      绍兴市: '越城区 柯桥区 上虞区 新昌县 诸暨市 嵊州市',
      金华市: '婺城区 金东区 义乌市 东阳市 永康市',
      台州市: '椒江区 黄岩区 路桥区 温岭市 临海市',
    },
  ],
  [
    '32',
    '江苏省',
    {
      南京市: '玄武区 秦淮区 建邺区 鼓楼区 栖霞区 江宁区 浦口区',
      无锡市: '锡山区 惠山区 滨湖区 梁溪区 江阴市 宜兴市',
      苏州市: '姑苏区 虎丘区 吴中区 相城区 吴江区 常熟市 昆山市 太仓市',
      常州市: '天宁区 钟楼区 新北区 武进区 溧阳市',
    },
  ],
  ['31', '上海市', { 上海市: '黄浦区 徐汇区 长宁区 静安区 普陀区 虹口区 杨浦区 浦东新区' }],
]

/** Every district has the same streets. */
const streets = ['城东街道', '城西街道']

/**
 * Turns a position counted from 0 into two digits after the parent's code: '33' at position 0
 * gives '3301'. The fixed width holds for up to 99 children.
 */
const numbered = (code: string, at: number) => code + String(at + 1).padStart(2, '0')

/** Writes the administrative areas, each under its parent. */
function addAreas(tables: Tables): void {
  // Returns the inserted row, because the next level needs its id as `parent_id` and its full name
  // as a prefix. A province has no parent and gets 0.
  const add = (level: number, code: string, name: string, above?: Row): Row =>
    tables.insert('pub_area_admin', 'area_admin_id', {
      area_admin_level: level,
      area_admin_code: code,
      area_no: code,
      area_admin_name: name,
      area_all_name: `${above?.area_all_name ?? ''}${name}`,
      parent_id: above?.area_admin_id ?? 0,
    })
  // Codes follow the order of the lists, so a city or district inserted in the middle shifts the
  // codes of those after it; append new ones at the end.
  for (const [code, name, cities] of provinces) {
    const province = add(1, code, name)
    Object.entries(cities).forEach(([cityName, districts], cityAt) => {
      const city = add(2, numbered(code, cityAt), cityName, province)
      districts.split(' ').forEach((district, at) => {
        // This `code` hides the province's code. 西湖区 stands third under 杭州市 (3301), so it becomes
        // 330103.
        const code = numbered(String(city.area_admin_code), at)
        const above = add(3, code, district, city)
        // The inner `at` counts streets, not districts: 330103 gets 33010301 and 33010302.
        streets.forEach((street, at) => add(4, numbered(code, at), street, above))
      })
    })
  }
}

/** The cities of a post's province; all cities for a post that works for the whole firm, and for none. */
function areasOf({ people, tables }: Pick<Firm, 'people' | 'tables'>, station?: number): Row[] {
  // An unknown or absent post gives an empty name, which matches no province below.
  const department = people.find(({ station_id }) => station_id === station)?.dep_name ?? ''
  const cities = tables.rows('pub_area_admin').filter(({ area_admin_level }) => area_admin_level === 2)
  // The first two characters of a city's full name are those of its province: 浙江省杭州市 gives 浙江,
  // which a department name must begin with.
  const own = cities.filter(({ area_all_name }) => department.startsWith(String(area_all_name).slice(0, 2)))
  // No match means the post isn't tied to a listed province, so it gets the full list instead of
  // an empty one.
  return (own.length ? own : cities).map(({ area_no = '', area_admin_name = '' }) => ({
    area_no,
    area_name: area_admin_name,
  }))
}

/** Provinces, cities, districts and streets. */
export default {
  functions: {
    GetAreaByDepStationID: serverFunction({ in_dep_station_id: 'int' }, ({ in_dep_station_id }, firm) =>
      areasOf(firm, in_dep_station_id),
    ),
  },
  legacyServices: {
    'Common/GetDQList': service(
      object({ in_dep_station_id: optional(id) }),
      ({ in_dep_station_id }, call: LegacyCall) => areasOf(call, in_dep_station_id),
    ),
  },
  masterData: ({ tables }) => addAreas(tables),
} satisfies Subject
