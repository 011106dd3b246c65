/*
 * Answers requests about assessments, contests between representatives, and progress with product
 * groups and yearly agreements. Figures mostly come from between, which gets two limits and the
 * keys that a figure belongs to, such as post, period and item. Two functions share assessment:
 * one adds up its points to rank sellers, the other lists its rows, so both must hand it equal
 * keys. Contests take their amounts from salesOf, like the sales rankings.
 */
import { serverFunction, type Functions } from '../../server/functions/function'
import { optionalParameter } from '../../server/functions/parameters'
import type { Person } from '../../server/people'
import type { Call } from '../../server/service'
import { between, inRanks, percent, periods, salesOf, sellers } from './figures'

/**
 * One decimal is shown even for whole numbers, so 85 reads 85.0%.
 */
const progress = (done: number, target: number) => `${percent(done, target).toFixed(1)}%`

/** What is assessed, with its target and its points. */
const items = [
  ['销售额(元)', 90_000, 60],
  ['客户拜访(次)', 80, 25],
  ['新开终端(家)', 6, 15],
] as const

const assessment = (object: number, period: number) =>
  items.map(([kh_name, mb, points]) => {
    // The limits are half the target and 1.3 times the target, so a target of 80 visits asks for a
    // number between 40 and 104.
    const num = between(mb * 0.5, mb * 1.3, object, period, kh_name)
    // Points follow the share of the target that was reached and are not capped: 81,000 of 90,000
    // yuan earns 54 of the 60 points, and 108,000 earns 72.
    const df = Math.round((num / mb) * points)
    return { kh_name, mb, num, jd1: progress(num, mb), df, result: num >= mb ? '胜利' : '未达标' }
  })

/** The representatives' progress with one product group, or with each. */
const groupProgress = (
  month: string,
  group: number,
  { tables, people }: Call,
  isMeant: (person: Person) => boolean,
) =>
  people
    .filter((person) => person.station_lx === '销售代表' && isMeant(person))
    .flatMap(({ employee_name, station_id }) =>
      tables
        .rows('pub_query')
        .filter(({ query_id, query_name }) => (group ? query_id === group : query_name !== '全部产品'))
        .map(({ query_name }) => {
          const mb = between(30, 50, station_id, query_name) * 1000
          // The amount has the month among its keys, the target above does not. Just the first
          // seven characters, year and month, are used, so two days of one month ask for the same
          // figure.
          const je = between(mb * 0.4, mb * 1.2, station_id, query_name, month.slice(0, 7))
          return { employee_name, cp_group_name: query_name, mb, je, jd1: progress(je, mb) }
        }),
    )

/**
 * Called once from each side with the amounts swapped, so a win for one is a loss for the other,
 * and equal amounts are a draw for both.
 */
const outcome = (own: number, other: number) => (own > other ? '胜利' : own < other ? '失败' : '平局')

export const targets: Functions = {
  'getoaxsmbkhjdmmorder ': serverFunction(
    { in_dep_id: 'int', in_period_id: 'varchar', in_lx: 'varchar', in_fl: 'varchar', in_object_id: 'int' },
    ({ in_dep_id, in_period_id, in_fl }, { people }) => {
      // A department that nobody belongs to gives no name, and then no seller is filtered out.
      // Otherwise the name may stand in any field of a seller, be it its own name, its department
      // or the one above.
      const within = people.find(({ dep_id }) => dep_id === in_dep_id)?.dep_name
      const scored = sellers(in_fl, people)
        .filter((seller) => !within || Object.values(seller).includes(within))
        .map((seller) => {
          // The period arrives as text here but as a number in the next function. Converting it
          // gives assessment the same key in both, which the total and the detailed rows need to
          // agree.
          const scores = assessment(seller.object_id, Number(in_period_id))
          return Object.assign(seller, { df: scores.reduce((sum, { df }) => sum + df, 0) })
        })
      return inRanks(scored, ({ df }) => df)
    },
  ),
  getoaxsmbkhjdmmbydepstationid: serverFunction(
    { in_dep_station_id: 'int', in_period_id: 'int' },
    ({ in_dep_station_id, in_period_id }, { people }) => {
      // The levels are tried from representative up to province, and the first object with this
      // key wins. If none has it, the name stays undefined.
      const { object_name } =
        ['代表', '片区', '省区']
          .flatMap((level) => sellers(level, people))
          .find(({ object_id }) => object_id === in_dep_station_id) ?? {}
      const { period_name } = periods().find(({ period_id }) => period_id === in_period_id) ?? {}
      // An unknown object gives an empty list, while an unknown period still gives rows, without a
      // period name.
      const rows = object_name ? assessment(in_dep_station_id, in_period_id) : []
      return rows.map((row) => Object.assign(row, { object_name, period_name }))
    },
  ),
  getoaxspkmminfobyperiod: serverFunction({ in_period_id: 'int' }, ({ in_period_id }, { people }) => {
    const all = sellers('代表', people)
    return all.flatMap((one, at) => {
      const other = all[at + 1]
      // Neighbours compete: 0 with 1, 2 with 3. Odd positions were already met as opponents, and
      // the last of an odd number has nobody to meet, so five representatives make two contests.
      if (at % 2 || !other) return []
      const [je = 0, pk_je = 0] = [one, other].map(
        (seller) => salesOf(seller, 1, '代表', in_period_id, 'otc分销').je,
      )
      return {
        pk_name: `${one.object_name} VS ${other.object_name}`,
        employee_name: one.object_name,
        pk_employee_name: other.object_name,
        je,
        pk_je,
        result: outcome(je, pk_je),
        pk_result: outcome(pk_je, je),
      }
    })
  }),
  getoaxsunitperfrominfo: serverFunction(
    {
      in_period_id: 'int',
      in_dep_station_id: 'int',
      in_unit_name: optionalParameter('varchar'),
      in_cp_name: optionalParameter('varchar'),
    },
    ({ in_period_id, in_dep_station_id, in_unit_name, in_cp_name }, { tables }) => {
      // The list is cut to three before the name is looked for, so the search covers those three
      // products alone.
      const products = tables
        .rows('xs_cp')
        .slice(0, 3)
        .filter(({ cp_jc }) => String(cp_jc).includes(in_cp_name))
      return tables
        .rows('xs_unit')
        .filter(
          ({ station_id, unit_name }) =>
            station_id === in_dep_station_id && String(unit_name).includes(in_unit_name),
        )
        .flatMap(({ unit_name }) =>
          products.map(({ cp_jc }) => {
            // The limits make a target of 300 to 2,000. The period is a key of the number below
            // but not of this target; for a target of 1,000 that number is asked for between 0 and
            // 1,200.
            const mb = between(3, 20, unit_name, cp_jc) * 100
            const num = between(0, mb * 1.2, unit_name, cp_jc, in_period_id)
            const agreed = { unit_name, trade_name: '浙江康宁医药', tj_cp_name: cp_jc, qy_lx: '年度协议' }
            return Object.assign(agreed, { mb, num, jd: progress(num, mb) })
          }),
        )
    },
  ),
  getmonthxsjdbymancpz: [
    serverFunction({ in_month: 'varchar', in_dep_station_id: 'int', in_cp_group_id: 'int' }, (asked, call) =>
      groupProgress(
        asked.in_month,
        asked.in_cp_group_id,
        call,
        ({ station_id }) => station_id === asked.in_dep_station_id,
      ),
    ),
    serverFunction({ in_month: 'varchar', in_dep_id: 'int', in_cp_group_id: 'int' }, (asked, call) =>
      groupProgress(asked.in_month, asked.in_cp_group_id, call, ({ dep_id }) => dep_id === asked.in_dep_id),
    ),
  ],
}
