/*
 * Fills the customer tables with sample people, scanned purchases and monthly sales for the units
 * that have a post. Each such unit gets two people with posts that fit its kind, and units not
 * recognised as hospitals also get one scan and three monthly reports. The unit's position in the
 * list drives products, dates and amounts, so the data differ from shop to shop. Units, products
 * and employees must be in place beforehand.
 */
import { dayText, inDays, timeText } from '../../server/dates'
import type { Person } from '../../server/people'
import type { Row, Tables } from '../../server/tables'

const names = [
  '林志远 何美玲 马俊峰 胡婷婷 郭建平 谢雨晴 唐国强 宋慧敏 邱少华 叶晓丹 潘文杰 方雅琪 石磊 汪静怡 田春生',
  '姜海燕 范明辉 龚丽娜 丁一凡 魏红梅 余宏伟 夏晓芸 贺子轩 陆佩珍 卢志强 戴欣怡 邵国栋 章美兰 葛俊 毛雪芬',
]
  .join(' ')
  .split(' ')

const posts = {
  hospital: [
    ['药剂科', '药剂科主任'],
    ['内科', '内科医生'],
  ],
  shop: [
    ['', '店长'],
    ['', '营业员'],
  ],
}

/** The people at the units that the representatives serve, and what these units have bought and sold. */
export function addCustomers(tables: Tables, people: Person[]): void {
  // Runs on across all units, so names repeat only after the thirtieth person.
  let next = 0
  const served = tables.rows('xs_unit').filter(({ station_id }) => station_id)
  served.forEach((unit, at) => {
    const { unit_id = 0, unit_name = '', station_id: dep_station_id = 0 } = unit
    const isHospital = /医院|卫生/.test(String(unit_name))
    for (const [client_dep = '', client_station = ''] of isHospital ? posts.hospital : posts.shop) {
      // The name is read before the counter moves and the grade after it: the first person gets
      // B级, the second C级 and the third A级.
      tables.insert('pub_client', 'client_id', {
        client_name: names[next++ % names.length] ?? '',
        client_dep,
        client_station,
        client_level: ['A级', 'B级', 'C级'][next % 3] ?? '',
        unit_id,
        unit_name,
        dep_station_id,
      })
    }
    // Leaves only this unit's callback; the loop goes on with the next unit.
    if (isHospital) return
    addScan(tables, unit, people, at)
    // For the unit at position 1 the totals are 1910, 1760 and 1610, going back one to three
    // months.
    for (const ago of [1, 2, 3]) addReport(tables, unit, ago, 1800 + at * 260 - ago * 150)
  })
}

/** A purchase of which the representative has scanned the packages. */
function addScan(tables: Tables, unit: Row, people: Person[], at: number): void {
  const { unit_id = 0, unit_name = '', station_id = 0 } = unit
  const scanner = people.find((person) => person.station_id === station_id)
  // The remainder starts the product list again when there are more units than products.
  const product = tables.rows('xs_cp')[at % tables.rows('xs_cp').length]
  tables.insert('oa_zdsm', 'oa_zdsm_id', {
    dep_station_id: station_id,
    dep_station_name: scanner?.station_name ?? '',
    dep_id: scanner?.dep_id ?? 0,
    dep_name: scanner?.dep_name ?? '',
    employee_no: scanner?.employee_no ?? '',
    employee_name: scanner?.employee_name ?? '',
    unit_id,
    unit_name,
    jh_rq: dayText(inDays(-3 - at * 2)),
    jh_trade: '浙江华康医药有限公司',
    jh_num: 10 + at * 5,
    cp_id: product?.cp_id ?? 0,
    cp_jc: product?.cp_jc ?? '',
    zdsm_memo: '',
    make_date: timeText(inDays(-3 - at * 2, 15, 30)),
  })
}

/** A shop's sales in a month. */
function addReport(tables: Tables, unit: Row, ago: number, sum_je: number): void {
  const today = new Date()
  // Starting from day 1 avoids an overflow such as 31 March less one month landing back in March.
  const month = new Date(today.getFullYear(), today.getMonth() - ago, 1)
  tables.insert('oa_dxsb', 'oa_dxsb_id', {
    dep_station_id: unit.station_id ?? 0,
    terminal_name: unit.unit_name ?? '',
    month_date: dayText(month),
    month_text: `${month.getFullYear()}年${month.getMonth() + 1}月`,
    sum_je,
  })
}
