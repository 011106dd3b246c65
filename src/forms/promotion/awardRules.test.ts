/*
 * Checks the award rules at the edges of their limits, without opening a form. Each table row
 * holds the figures and the expected result, which is false when the rule is met and otherwise the
 * exact message.
 */
import { expect, test } from 'vitest'
import { growthOf } from '../parts/growth'
import {
  benchmarksFor,
  exceedsBenchmarks,
  exceedsCap,
  growsTooLittle,
  lastTrainingDay,
  mostlyFranchised,
} from './parts/awardRules'

// The limits are exclusive: 100 to 150 is exactly 50% and fails. The lower limit applies wherever
// the name contains 浙江二.
test.each([
  ['浙江省区', '100', '150', '环比增长率必须大于50%'],
  ['浙江省区', '100', '150.01', false],
  ['浙江二区', '100', '150', false],
  ['浙江二区', '100', '130', '环比增长率必须大于30%'],
  ['华东浙江二部', '100', '130.01', false],
  ['浙江省区', '', '', '环比增长率必须大于50%'],
  ['浙江二区', '', '', '环比增长率必须大于30%'],
  ['浙江省区', '0', '1', false],
])('%s growing from %j to %j: %j', (department, last, now, error) => {
  expect(growsTooLittle(growthOf(last, now), last, now, department)).toBe(error)
})

// Plain floating-point arithmetic makes 0.7 × 3 slightly less than 2.1, which would refuse an
// award of exactly 2.1.
test.each([
  ['330', '100', '200', false],
  ['330', '100', '200.01', '门店动销奖费用不能大于200'],
  ['330', '', '0.01', '门店动销奖费用不能大于0'],
  ['330,201', '100', '9000', false],
  ['372', '0.7', '2.1', false],
  [11, '0.7', '2.11', '门店动销奖费用不能大于2.1'],
  ['12', '100', '9000', false],
])('product %j with a target of %j and an award of %j: %j', (cp_id, mb_dxl, mddxj, error) => {
  expect(exceedsCap({ cp_id, mb_dxl, mddxj })).toBe(error)
})

test.each([
  ['40', '40', false],
  ['40', '41', '加盟门店数不能大于总门店数的一半!'],
  ['', '', false],
  ['10', '9', false],
])('%j own and %j franchised stores: %j', (zy_md, jm_md, error) => {
  expect(mostlyFranchised({ zy_md, jm_md })).toBe(error)
})

test.each([
  ['10385', 49, 3],
  ['10396', 50, 6],
  ['10401', 100, 6],
  ['10385', 101, 9],
  ['330', 49, 2],
  ['330', 50, 4],
  ['10385,10396', 100, 4],
  ['330', 101, 6],
])('product %s in %i stores has up to %i benchmark stores', (cp_id, stores, limit) => {
  // Both totals are split over two fields, so 49 stores become 40 and 9, and the rule has to add
  // them up.
  const judge = (benchmarks: number) =>
    exceedsBenchmarks(
      { zy_md: String(stores - 9), jm_md: '9', gzz_md: String(benchmarks - 1), gxs_md: '1' },
      benchmarksFor(cp_id),
    )
  expect([judge(limit), judge(limit + 1)]).toEqual([false, `标杆门店最多${limit}家(高销售+高增长)`])
})

// December must roll over into the next year, and January 31 must not skip February.
test.each([
  ['2026/05/20', '2026-06-07'],
  ['2026/01/31', '2026-02-07'],
  ['2026/12/03', '2027-01-07'],
])('on %s a training may end until %s', (now, last) => {
  expect(lastTrainingDay(new Date(now))).toBe(last)
})
