/*
 * Makes up repeatable sales figures for the ranking reports. The level decides whether sellers are
 * provinces, areas or posts, and each seller's id then seeds the numbers, so the same question
 * gets the same answer every time. Periods are counted back from today, and a last helper sorts
 * any rows by a figure and numbers them.
 */
import type { Person } from '../../server/people'
import { hashOf } from '../../server/tables'

/**
 * The id is the year times 100 plus a number: March 2025 is 202503, its first quarter 202521 and
 * the whole year 202500, so the kinds never share an id.
 */
const period = (kind: string, day: Date, number: number, name: string) => ({
  kind,
  period_id: day.getFullYear() * 100 + number,
  period_name: `${day.getFullYear()}年${name}`,
})
/**
 * Months count from 0, so May is 4 and falls in quarter 2.
 */
const quarter = (day: Date) => Math.floor(day.getMonth() / 3) + 1

/** The periods of the reports, the newest of each kind first. */
export function periods() {
  const today = new Date()
  // Starting from the first of the month avoids spilling over from the 31st into a wrong month. A
  // negative month rolls back into the previous year.
  const ago = (months: number) => new Date(today.getFullYear(), today.getMonth() - months, 1)
  return [
    ...[0, 1, 2].map(ago).map((day) => period('月度', day, day.getMonth() + 1, `${day.getMonth() + 1}月`)),
    ...[0, 3].map(ago).map((day) => period('季度', day, 20 + quarter(day), `第${quarter(day)}季度`)),
    period('年度', today, 0, ''),
  ]
}

/** A deterministic pseudo-random number between two bounds. */
export const between = (least: number, most: number, ...about: unknown[]) =>
  Math.round(least + (most - least) * Math.abs((Math.sin(hashOf(about.join())) * 10_000) % 1))

/**
 * Rounds to one decimal: 1 of 3 gives 33.3. The whole must not be zero.
 */
export const percent = (part: number, whole: number) => Math.round((part / whole) * 1000) / 10

/** A post, an area or a province. */
export type Seller = { object_id: number; object_name: string; dep_name: string; up_dep: string }

const provinces = {
  浙江省区: ['杭州', '宁波', '温州'],
  江苏省区: ['南京', '苏州', '无锡'],
  安徽省区: ['合肥', '芜湖'],
  福建省区: ['福州', '厦门'],
  山东省区: ['济南', '青岛'],
}
/**
 * One name for each of the twelve cities above, matched by position; a city beyond the list would
 * get an empty name.
 */
const names = '林峰 黄丽娟 徐涛 马晓东 胡静 郭子豪 梁红 宋佳 唐伟明 谢芳 袁凯 潘婷'.split(' ')

/** The firm's own representatives and provinces, among enough others for a ranking of several pages. */
export function sellers(level: string, people: Person[]): Seller[] {
  const areas = Object.entries(provinces).flatMap(([province, cities]) =>
    cities.map((city) => ({ province, city })),
  )
  // A province takes the dep_id of the first person working there, or else a number from 1900 up.
  if (level === '省区') {
    return Object.keys(provinces).map((object_name, at) => ({
      object_id: people.find(({ dep_name }) => dep_name === object_name)?.dep_id ?? 1900 + at,
      object_name,
      dep_name: '销售部',
      up_dep: '营销中心',
    }))
  }
  return areas.flatMap(({ province, city }, at) => {
    const area = `${city}片区`
    if (level === '片区')
      return { object_id: 1800 + at, object_name: area, dep_name: province, up_dep: '销售部' }
    // Real representatives are matched by the exact post, such as 杭州销售代表, and one invented
    // colleague per city follows them.
    const own = people.filter(({ station_name }) => station_name === `${city}销售代表`)
    return [...own, { station_id: 3900 + at, employee_name: names[at] ?? '' }].map((person) => ({
      object_id: person.station_id,
      object_name: person.employee_name,
      dep_name: area,
      up_dep: province,
    }))
  })
}

/**
 * Levels not listed here, such as single posts, count as size 1.
 */
const sizes: Record<string, number> = { 片区: 2, 省区: 5 }

/** A seller's target and sales in the months of a period. */
export function salesOf({ object_id }: Seller, months: number, level: string, ...about: unknown[]) {
  const size = sizes[level] ?? 1
  const sold = (month: number) => between(40_000 * size, 130_000 * size, object_id, month, ...about)
  // Months outside the period stay 0, so a single month fills m1 only.
  const [m1 = 0, m2 = 0, m3 = 0] = [1, 2, 3].slice(0, months).map(sold)
  // The target depends on the seller but not on the extra arguments. A draw of 90 for an area over
  // 3 months gives 90 × 1000 × 2 × 3 = 540,000.
  const [mb, je] = [between(70, 110, object_id) * 1000 * size * months, m1 + m2 + m3]
  return {
    mb,
    m1,
    m2,
    m3,
    je,
    cur_day: Math.round(m1 / 22),
    add_je: je - mb,
    jd1: `${percent(je, mb).toFixed(1)}%`,
  }
}

/**
 * Sorts a copy, highest figure first, and leaves the given rows untouched. Equal figures keep
 * their order and still get consecutive numbers.
 */
export const inRanks = <Ranked>(rows: Ranked[], figure: (row: Ranked) => number) =>
  rows.toSorted((a, b) => figure(b) - figure(a)).map((row, at) => Object.assign({ order_no: at + 1 }, row))
