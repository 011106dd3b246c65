/*
 * Seeds the performance indicators and then one goal sheet for each person, tied to a period of
 * the class 季度. The sheets get no goals here: the goals subject adds those afterwards, one for
 * each indicator, so the indicators must be in place by then. The five weights add up to 100.
 */
import { timeText } from '../../server/dates'
import { authorship, type Person } from '../../server/people'
import type { Tables } from '../../server/tables'

/** Name, standard, unit, weight and kind of each performance indicator. */
const items: [string, string, string, number, string][] = [
  ['销售额完成率', '当期销售额 ÷ 目标销售额', '%', 40, '财务'],
  ['回款率', '当期回款 ÷ 应收账款', '%', 20, '财务'],
  ['新开发终端数', '当期首次进货的终端', '家', 15, '业务'],
  ['客户拜访完成率', '有效拜访 ÷ 计划拜访', '%', 15, '业务'],
  ['培训课时', '参加公司培训的课时', '课时', 10, '成长'],
]

/** Fills the tables of indicators and of the employees' goals for this quarter. */
export function addGoals(tables: Tables, people: Person[]): void {
  // The position gives both the order and the code: the first indicator gets 1 and KH01, the fifth
  // 5 and KH05.
  items.forEach(([kh_item_name, kh_standard, kh_dw, item_qz, cw_flag], at) => {
    tables.insert('pub_kh_item_2022', 'kh_item_2022_id', {
      kh_item_name,
      kh_standard,
      kh_dw,
      item_order: at + 1,
      cw_flag,
      item_qz,
      station_lx: '',
      dep_ids: '',
      dep_names: '',
      add_station_ids: '',
      del_station_ids: '',
      status: 1,
      year: new Date().getFullYear(),
      add_station_names: '',
      del_station_names: '',
      item_code: `KH0${at + 1}`,
    })
  })
  const quarter = tables.find('pub_period', 'period_class', '季度')
  for (const person of people) {
    // Takes the first person of the same department whose station type contains 经理 or 主管, which
    // can be the employee themselves; without a match, `kh_man` stays empty.
    const assessor = people.find(
      ({ dep_id, station_lx }) => dep_id === person.dep_id && /经理|主管/.test(station_lx),
    )
    tables.insert('oa_hr_mbzl_2022', 'oa_hr_mbzl_id', {
      ...authorship(person),
      plan_period_id: quarter?.period_id ?? null,
      period_name: quarter?.period_name ?? null,
      plan_lx: '季度',
      kh_man: assessor?.employee_name ?? '',
      mb_class: '岗位目标',
      dep_station_id: person.station_id,
      dep_station_name: person.station_name,
      sum_fs: 0,
      kh_status: 0,
      make_date: timeText(new Date()),
    })
  }
}
