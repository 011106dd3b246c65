/*
 * Ranks sellers by the amount, progress or growth of their sales and offers the rankings as server
 * functions. One builder takes a number of months and the figure to rank by, and the four rankings
 * made with it are wrapped to answer either whole or by page. A request hands its criteria and the
 * firm's people down to sellers and salesOf, and inRanks gets the finished rows.
 */
import { serverFunction, type Functions } from '../../server/functions/function'
import type { Person } from '../../server/people'
import { inRanks, percent, salesOf, sellers } from './figures'

type Criteria = { in_period_id: number; in_lx: string; in_fl: string }
type Sales = ReturnType<typeof salesOf>
type Ranking = (criteria: Criteria, people: Person[]) => object[]

const ranking =
  (months: number, figure: (sales: Sales) => number) =>
  ({ in_period_id, in_lx, in_fl }: Criteria, people: Person[]) =>
    inRanks(
      sellers(in_fl, people).map((seller) => {
        const { object_name, dep_name, up_dep } = seller
        const sales = salesOf(seller, months, in_fl, in_period_id, in_lx)
        // A month's progress is a fraction, a quarter's is in percent.
        const jd = months === 1 ? Number((sales.je / sales.mb).toFixed(3)) : percent(sales.je, sales.mb)
        return Object.assign({ object_name, dep_name, up_dep, jd }, sales)
      }),
      figure,
    )

const byAmount = ranking(1, ({ je }) => je)
/**
 * The ratio is taken afresh from je and mb, not from the rounded jd, so 0.8534 and 0.8531 remain
 * different figures although both rows show 0.853.
 */
const byMonth = ranking(1, ({ je, mb }) => je / mb)
const byQuarter = ranking(3, ({ je, mb }) => je / mb)
const byGrowth = ranking(3, ({ add_je }) => add_je)

const ofLevel = { in_period_id: 'int', in_lx: 'varchar', in_fl: 'varchar' } as const
const aroundUser = { ...ofLevel, in_object_id: 'int' } as const

const whole = (rank: Ranking) => serverFunction(aroundUser, (criteria, { people }) => rank(criteria, people))

/**
 * Ranks first and cuts afterwards, so a page holds places from the whole ranking. Pages count from
 * 0: with a size of 10, index 1 keeps the rows at 10 to 19.
 */
const paged = (rank: Ranking) =>
  serverFunction({ ...aroundUser, in_pagesize: 'int', in_pageindex: 'int' }, (criteria, { people }) =>
    rank(criteria, people).filter((_, at) => Math.floor(at / criteria.in_pagesize) === criteria.in_pageindex),
  )

/**
 * The space that ends some of these names is part of the key.
 */
export const salesRankings: Functions = {
  getoaxsjeorderbypage2: paged(byAmount),
  getoaxsprogressmmorderbypage: paged(byMonth),
  getoaxsprogressjdorderbypage: paged(byQuarter),
  getoaxstqdborderbypage: paged(byGrowth),
  'GetOAXSJEOrder ': serverFunction(ofLevel, (criteria, { people }) =>
    byAmount(criteria, people).map(({ order_no, object_name, dep_name, up_dep, je }) => ({
      order_no,
      dep_name: object_name,
      up_dap: up_dep,
      cur_dep: dep_name,
      je,
    })),
  ),
  'GetOAXSProgressMMOrder ': whole(byMonth),
  'getoaxsprogressjdorder ': whole(byQuarter),
  getoaxstqdborder: whole(byGrowth),
}
